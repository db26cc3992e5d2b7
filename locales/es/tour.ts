import type { LocaleDictionary } from '../types';
import common from './common';
import dispatch from './dispatch';
import nav from './nav';
import orders from './orders';
import payments from './payments';
import pos from './pos';
import reports from './reports';
import settings from './settings';

// Lessons take the names of buttons, tabs and statuses from where these have them.
const { tabs } = nav;
const { dineIn, delivery } = common.fulfillment;
const { statuses } = common;
const { completeOrder } = orders.detail.actions;
const { driverShiftsAndCash, printDriverRapport } = dispatch.actions;
const { today, yesterday, last7, from, to } = reports.datePresets;
const { closeShift } = reports.sales;
const { clockOut, sectionTitle: workHours } = settings.workHours;
const charge = pos.cart.charge.replace(' {{amount}}', '');

export default {
  ui: {
    stepOf: 'Paso {{current}} de {{total}}',
    moduleOf: 'Módulo {{current}} de {{total}}',
    exit: 'Salir',
    back: 'Atrás',
    next: 'Siguiente',
    finish: 'Finalizar',
    tryIt: '¡Pruébalo!',
    done: '¡Listo!',
    actionCompleted: '¡Muy bien! Avanzando...',
    closeAria: 'Cerrar Entrenamiento Guiado',
    masteredBadge: 'Dominado',
    interactiveTag: 'Simulador',
    liveActionTag: 'Toque en Vivo',
    quizTag: 'Prueba Rápida',
    celebrationTitleFull: '¡Entrenamiento POS Dominado!',
    celebrationTitleModule: '¡Módulo Completado!',
    celebrationSubtitleFull:
      'Dominas los 6 flujos del POS: desde tomar un pedido hasta cerrar bien el turno.',
    celebrationSubtitleModule: 'Dominas {{module}}. Abre cualquier otro módulo cuando quieras desde Ajustes.',
    celebrationScore: '{{done}} de {{total}} Módulos Dominados',
    backToSettings: 'Volver a Ajustes',
    goToPosMenu: 'Ir al Menú POS',
  },
  hub: {
    title: 'Academia de Entrenamiento POS',
    subtitle: 'Guías en pantalla y simuladores breves para cada tarea real del POS.',
    fullCta: 'Iniciar Entrenamiento Completo (6 Módulos)',
    resumeCta: 'Continuar Entrenamiento Completo',
    replayFullCta: 'Repetir Entrenamiento Completo',
    progressLabel: 'Progreso del Entrenamiento',
    masteredCount: '{{done}}/{{total}} Módulos Dominados',
    resetBtn: 'Reiniciar Progreso',
    resetToastTitle: 'Progreso Reiniciado',
    resetToastMsg: 'Los 6 módulos de entrenamiento están listos para empezar de nuevo.',
    moduleCompleted: 'Dominado',
    startModule: 'Iniciar',
    replayModule: 'Repetir',
    stepsCount: '{{count}} pasos',
  },
  modules: {
    ordersCreate: {
      title: '1. Crear Pedidos',
      shortTitle: 'Crear',
      description:
        'Elige el tipo de pedido y el cliente, recorre el menú, ajusta los toppings y guarda o cobra el pedido.',
      duration: '2 min',
    },
    payments: {
      title: '2. Pagos y Divididos',
      shortTitle: 'Pagos',
      description:
        'Cobra en efectivo y con tarjeta, divide una cuenta, envía un pedido sin pagar y cóbralo después.',
      duration: '2 min',
    },
    ordersUpdate: {
      title: '3. Editar y Estados',
      shortTitle: 'Editar',
      description:
        'Reanuda pedidos guardados, filtra por estado, sigue a la cocina y aprende cuándo se puede editar.',
      duration: '2 min',
    },
    cancelRefund: {
      title: '4. Cancelar y Reembolsar',
      shortTitle: 'Reembolsos',
      description:
        'Pasa el control con la contraseña de administrador y mira qué hace cancelar o reembolsar con cada pago.',
      duration: '1 min',
    },
    dispatch: {
      title: '5. Despacho de Reparto',
      shortTitle: 'Despacho',
      description:
        'Espera a la cocina, asigna repartidores, maneja cambios y regresos, y liquida el efectivo.',
      duration: '2 min',
    },
    closeShift: {
      title: '6. Cerrar Turno y Salida',
      shortTitle: 'Cierre',
      description:
        'Lee las tres secciones de reportes, cierra los pedidos de días previos y registra tu salida.',
      duration: '2 min',
    },
  },
  steps: {
    create1Type: {
      badge: 'Crear Pedidos',
      title: 'Empieza con el Tipo y el Cliente',
      content: `Elige el tipo de pedido antes de agregar artículos. El tipo ${dineIn} pide un número de mesa; ${delivery}, un cliente.`,
      h1: `${dineIn}: hace falta el número de mesa para cobrar`,
      h2: `${delivery}: hace falta un cliente con teléfono y dirección`,
      h3: 'Escribe 3+ letras para encontrar un cliente',
    },
    create2Browse: {
      badge: 'Práctica en Vivo',
      title: 'Encuentra Artículos por Categoría',
      content: 'Elige una categoría arriba del menú para ver solo sus artículos.',
      actionPrompt: 'Toca la barra de categorías y elige una.',
      h1: `Elige '${common.all}' para ver otra vez el menú completo`,
      h2: 'Busca por nombre o toca una dieta para acortar la lista',
    },
    create3Modifiers: {
      badge: 'Personalización',
      title: 'Prepara Cada Artículo al Gusto del Cliente',
      content:
        'Toca un artículo con opciones para elegir tamaño y toppings, agregar una nota para la cocina y fijar la cantidad.',
      h1: 'Elige cada opción obligatoria para agregar el artículo',
      h2: 'La cocina ve tus instrucciones especiales',
      h3: 'Toca el lápiz de una línea para cambiar sus opciones',
    },
    create4Finish: {
      badge: 'Dos Caminos',
      title: 'Cobra Ahora o Guarda para Después',
      content: `${charge} abre el pago. ${common.save} deja el pedido en ${tabs.saved}, para que atiendas primero al siguiente cliente.`,
      h1: 'Un pedido guardado sigue sin pagar hasta que lo cobres',
      h2: `${common.save} funciona sin conexión: se envía al volver la red`,
      h3: `${common.cancel} vacía el carrito después de confirmar`,
    },
    pay1Methods: {
      badge: 'Métodos de Cobro',
      title: 'Conoce los Métodos de Pago',
      content:
        'Zorvanik POS acepta efectivo, tarjetas en el lector y tarjeta manual, una sola forma o varias juntas.',
      h1: 'El efectivo funciona sin conexión: se envía al volver la red',
      h2: 'Los dos pagos con tarjeta necesitan conexión',
      h3: 'El efectivo no se ofrece en pedidos a domicilio',
    },
    pay2Split: {
      badge: 'Simulador Práctico',
      title: 'Divide la Cuenta o Cobra Después',
      content: 'Cobra este ticket de práctica con efectivo y tarjeta, o envíalo a la cocina sin pagar.',
      h1: 'Un pago dividido se completa cuando ya no falta nada',
      h2: `El botón ${payments.payLater} solo aparece antes del primer pago`,
    },
    pay3Collect: {
      badge: 'Cuentas Pendientes',
      title: 'Cobra los Pedidos sin Pagar',
      content: `Los pedidos sin pagar muestran un botón de cobro en ${tabs.orders}. Tócalo cuando el cliente pague.`,
      h1: 'Cobrar un pedido pendiente necesita conexión',
      h2: 'La tarjeta manual queda retenida hasta completar el pedido',
      h3: 'Entonces puedes agregar propina: 10%, 15%, 20% u otra',
    },
    update1Saved: {
      badge: 'Cola de Borradores',
      title: 'Reanuda Pedidos Guardados',
      content: `La pestaña ${tabs.saved} lista los pedidos que dejaste en espera, primero el más nuevo. El botón verde lleva uno al carrito, listo para cambiar y cobrar.`,
      h1: 'Están sin pagar y aún no llegan a la cocina',
      h2: 'Encuéntralos por número, nombre o teléfono del cliente',
      h3: 'El pedido reanudado reemplaza el carrito: termínalo o guárdalo antes',
    },
    update2Rules: {
      badge: 'Práctica en Vivo',
      title: '¿Este Pedido Aún se Puede Cambiar?',
      content:
        'Las pestañas de estado filtran la lista. Un pedido abierto se puede editar mientras no esté pagado; después, sus artículos quedan bloqueados.',
      actionPrompt: 'Toca una pestaña de estado para filtrar los pedidos.',
      h1: 'Devuelve un pedido sin pagar al carrito para editarlo',
      h2: 'Los completados no se editan, pero sí se reembolsan',
    },
    update3Status: {
      badge: 'Ciclo de Cocina',
      title: 'Lleva los Pedidos por la Cocina',
      content: 'Abre un pedido y elige su siguiente estado a medida que la cocina avanza.',
      h1: `${statuses.pending} -> ${statuses.inProcess} -> ${statuses.ready} -> ${statuses.done}`,
      h2: `El botón ${completeOrder} lo cierra y captura la tarjeta retenida`,
      h3: `Si la captura falla, el pedido vuelve a ${statuses.ready}`,
    },
    update4Quiz: {
      badge: 'Prueba Rápida',
      title: '¿Editable o Bloqueado?',
      content: 'Tres tickets, una pregunta: ¿todavía puedes editar el pedido?',
    },
    refund1Auth: {
      badge: 'Control de Gerente',
      title: 'Desbloquea Cancelar y Reembolsar',
      content:
        'Cancelar o reembolsar pide la contraseña de administrador de la sucursal. Abre el pedido, elige la acción e ingrésala.',
      h1: 'Una contraseña incorrecta no cambia nada',
      h2: 'La auditoría muestra el pago y los dos estados',
      h3: 'También dice cuánto efectivo devolver de la caja',
    },
    refund2Outcomes: {
      badge: 'Explorador de Casos',
      title: 'Mira Adónde Va el Dinero',
      content:
        'Lo que hace cancelar o reembolsar depende de cómo se pagó el pedido. Toca un tipo de pago para ver el resultado.',
    },
    dispatch1Gate: {
      badge: 'Filtro de Cocina',
      title: 'Primero Empieza la Cocina',
      content:
        'Un pedido a domicilio solo sale con un repartidor cuando la cocina ya lo empezó. Elige la etapa de cocina e intenta despachar.',
    },
    dispatch2Assign: {
      badge: 'Práctica en Vivo',
      title: 'Elige Pedidos y Luego Repartidor',
      content:
        'Selecciona uno o más pedidos a la izquierda y toca un repartidor a la derecha para asignarlos.',
      actionPrompt: 'Toca una pestaña de flota para filtrar los repartidores.',
      h1: 'Los internos reparten solo para ti; los compartidos, también para otros',
      h2: 'Los desconectados no pueden recibir pedidos',
    },
    dispatch3Manage: {
      badge: 'Flota en Vivo',
      title: 'Reasigna, Desasigna, Registra Regresos',
      content: 'Pasa un pedido a otro repartidor, quítaselo al suyo o marca que un repartidor regresó.',
      h1: 'Para reasignar, toca al nuevo repartidor a la derecha',
      h2: `Un pedido desasignado vuelve a ${dispatch.orderStatus.pending} en el tablero`,
      h3: `El botón ${dispatch.driverCard.returned} marca como entregados sus pedidos`,
    },
    dispatch4Cash: {
      badge: 'Efectivo y COD',
      title: 'Liquida el Efectivo de Repartidores',
      content: `La ventana ${driverShiftsAndCash} compara el efectivo que tiene cada uno con lo que ganó y muestra quién le debe a quién.`,
      h1: 'Primero completa o desasigna todas las entregas',
      h2: 'El fondo inicial y los retiros ya están incluidos',
      h3: `El botón ${printDriverRapport} pone el turno en papel de 80mm`,
    },
    shift1Reports: {
      badge: 'Práctica en Vivo',
      title: 'Explora las Tres Vistas de Reportes',
      content: 'Mira ventas, repartidores y la auditoría de entregas del período que elijas.',
      actionPrompt: 'Toca una sección de reportes para abrirla.',
      h1: `${today}, ${yesterday} y ${last7} están a un toque`,
      h2: `Usa ${from} y ${to} para cualquier otro período`,
    },
    shift2Close: {
      badge: 'Protecciones',
      title: 'Cierra el Turno con Seguridad',
      content: `El botón ${closeShift} archiva los pedidos que quedaron abiertos de días previos. Protege los pagos y las entregas sin terminar, como muestran estos casos:`,
    },
    shift3Clockout: {
      badge: 'Fin de Turno',
      title: 'Revisa tus Horas y Registra tu Salida',
      content: `La sección ${workHours}, en ${tabs.settings}, muestra tus horas de hoy y de la semana. Toca el botón ${clockOut} al terminar tu turno.`,
      h1: 'Más de 40 horas por semana cuentan como horas extra',
      h2: `El botón ${clockOut} cierra lo terminado y muestra el reporte`,
      h3: 'Registra tu entrada a menos de 100 m del restaurante',
    },
  },
  interactives: {
    splitPayment: {
      ticketLabel: 'Ticket #1042',
      totalLabel: 'Total',
      dueLabel: 'Saldo Pendiente',
      splitTab: 'Pago Dividido',
      payLaterTab: 'Pagar Después',
      addCash: '+$10.00 Efectivo',
      addCard: '+$14.50 Tarjeta',
      cashChip: '$10.00 Efectivo',
      cardChip: '$14.50 Tarjeta',
      intentReleasedNote: 'El pago de la tarjeta que quitaste nunca se cobró y se canceló solo.',
      processBtn: 'Procesar Pago',
      processLockedHint: 'Agrega pagos hasta que el saldo sea $0.00',
      paidSuccess: 'Pagado: se imprimió el recibo de 80mm. El cajón no se abre.',
      tryAgain: 'Reiniciar',
      payLaterTitle: 'Enviar a Cocina sin Pagar',
      payLaterBody: `El mismo ticket de $24.50 va directo a las pantallas de cocina y queda sin pagar en ${tabs.orders}, para cobrarlo al recoger o entregar.`,
      payLaterBtn: 'Confirmar Pagar Después ($24.50)',
      payLaterSuccess: 'Enviado a la cocina y marcado sin pagar para cobrarlo después.',
    },
    updateQuiz: {
      masteryLabel: '{{score}}/3 Dominados',
      masteredAll: '¡3/3 Dominados!',
      canEditBtn: 'Se Puede Editar',
      lockedBtn: 'Bloqueado',
      correctTag: '¡Exacto!',
      wrongTag: 'Casi',
      nextTicket: 'Siguiente Ticket',
      replayQuiz: 'Repetir Prueba',
      q1Title: 'Pedido #4018 · Borrador Guardado',
      q1Meta: 'De paso · Guardados · Sin pagar',
      q1Explain: `Los pedidos en ${tabs.saved} están sin pagar y no son definitivos. Al reanudarlos vuelven al carrito, donde puedes cambiarlos libremente.`,
      q2Title: 'Pedido #4022 · A Domicilio, por Pagar',
      q2Meta: 'En proceso · Pedidos · Sin pagar',
      q2Explain:
        'Un pedido por pagar que no esté completado, cancelado ni reembolsado puede volver al carrito para editarlo y cobrarlo.',
      q3Title: 'Pedido #4025 · Para Recoger, Pagado',
      q3Meta: 'Listo · Pedidos · Pagado (Stripe M2)',
      q3Explain:
        'Los artículos de un pedido pagado quedan bloqueados para proteger el pago y la contabilidad. Para rehacerlo, reembólsalo y cancélalo con la contraseña de administrador.',
    },
    cancelRefund: {
      statusLabel: 'Estado Final',
      moneyLabel: 'Dinero / Stripe',
      noteLabel: 'Caja y Repartidor',
      tabCapturedCard: 'Tarjeta Capturada',
      tabKeyedInHold: 'Retención Manual',
      tabPaidCash: 'Efectivo Pagado',
      tabUnpaid: 'Sin Pagar',
      capturedCardStatus: 'Reembolsado',
      capturedCardMoney: 'El reembolso completo sale solo por la cuenta de pagos conectada del negocio.',
      capturedCardNote: 'No sale efectivo de la caja, y la asignación activa del repartidor se cancela sola.',
      keyedInHoldStatus: 'Cancelado',
      keyedInHoldMoney: 'La retención de la tarjeta se libera (anula) de inmediato.',
      keyedInHoldNote:
        'El pago nunca se cobró: no sale efectivo de la caja y el repartidor queda libre solo.',
      paidCashStatus: 'Cancelado',
      paidCashMoney: 'Devuelves el efectivo exacto de la caja.',
      paidCashNote:
        'Un pedido ya completado se marca como devuelto, y el ajuste de caja queda en la auditoría.',
      unpaidStatus: 'Cancelado',
      unpaidMoney: 'Se mueven $0.00: no hay reembolso a la tarjeta ni sale efectivo de la caja.',
      unpaidNote: 'El ticket se cierra y sale de los tableros de cocina y despacho.',
    },
    dispatchGate: {
      ticketLabel: 'Delivery #4031 · 742 Oak St · $38.40',
      kitchenStatusLabel: 'Toca la Etapa de Cocina:',
      statusPending: 'Pendiente',
      statusInProcess: 'En Proceso',
      statusReady: 'Listo',
      lockedBtn: 'Despacho Bloqueado (Cocina Pendiente)',
      unlockedBtn: 'Despachar a Repartidor Disponible',
      dispatchedBtn: '¡Despachado! Repartidor en Camino',
      lockedReason: 'La cocina aún no ha empezado este pedido: primero pásalo a En Proceso o Listo.',
      unlockedHint: 'La cocina ya lo está preparando: puedes tocar el botón azul de despacho.',
      dispatchedSuccess: 'El pedido se asignó cuando la cocina ya lo había empezado.',
    },
    closeShiftGuards: {
      promptLabel: `Toca un caso para ver qué hace ${closeShift} con él:`,
      chipPriorDone: 'Completado de Ayer',
      chipUncapturedHold: 'Retención Activa',
      chipActiveDelivery: 'Entrega Activa',
      chipOpenDriver: 'Turno de Repartidor',
      badgeArchived: 'Archivado',
      badgeAutoProtected: 'Auto-Protegido',
      badgeSettleDispatch: 'Liquidar en Despacho',
      priorDoneTitle: 'Pedidos de Días Previos por Cerrar',
      priorDoneBody: `Cada uno tiene su casilla; ${common.selectAll} no incluye los que están sin pagar. El cierre archiva los elegidos y no toca los pedidos activos de hoy.`,
      uncapturedHoldTitle: 'Tarjeta Manual por Capturar',
      uncapturedHoldBody: `${closeShift} omite estos pedidos, así que nunca se pierden la retención de la tarjeta ni su propina pendiente.`,
      activeDeliveryTitle: 'Entrega Asignada o en Camino',
      activeDeliveryBody: `El pedido sigue abierto hasta que el repartidor lo entregue o vuelva a la cola en ${tabs.dispatch}.`,
      openDriverTitle: 'Caja de Repartidor sin Liquidar',
      openDriverBody: `${closeShift} solo archiva pedidos anteriores. Avisa de los turnos de repartidor abiertos con un enlace a ${reports.tabs.drivers}; su efectivo (COD) se liquida en ${tabs.dispatch}.`,
    },
  },
} satisfies LocaleDictionary['tour'];
