import type { PartialDictionary } from '../types';

export default {
  ui: {
    stepOf: 'Paso {{current}} de {{total}}',
    exit: 'Salir',
    back: 'Atrás',
    next: 'Siguiente',
    finish: 'Finalizar',
    tryIt: '¡Pruébalo!',
    done: '¡Listo!',
    closeAria: 'Cerrar Entrenamiento Guiado',
    interactiveTag: 'Simulador',
    liveActionTag: 'Toque en Vivo',
    quizTag: 'Prueba Rápida',
    celebrationTitleModule: '¡Módulo Completado!',
    celebrationScore: '{{done}} de {{total}} Módulos Dominados',
    backToSettings: 'Volver a Ajustes',
  },
  hub: {
    title: 'Academia de Entrenamiento POS',
    fullCta: 'Iniciar Entrenamiento Completo (6 Módulos)',
    resumeCta: 'Continuar Entrenamiento Completo',
    progressLabel: 'Progreso del Entrenamiento',
    resetBtn: 'Reiniciar Progreso',
    moduleCompleted: 'Dominado',
    startModule: 'Iniciar',
    stepsCount: '{{count}} pasos',
  },
  modules: {
    ordersCreate: {
      title: '1. Crear Pedidos',
      shortTitle: 'Crear',
      duration: '2 min',
    },
    payments: {
      title: '2. Pagos y Divididos',
      shortTitle: 'Pagos',
      duration: '2 min',
    },
    ordersUpdate: {
      title: '3. Editar y Estados',
      shortTitle: 'Editar',
      duration: '2 min',
    },
    cancelRefund: {
      title: '4. Cancelar y Reembolsar',
      shortTitle: 'Reembolsos',
      duration: '1 min',
    },
    dispatch: {
      title: '5. Despacho de Reparto',
      shortTitle: 'Despacho',
      duration: '2 min',
    },
    closeShift: {
      title: '6. Cerrar Turno y Salida',
      shortTitle: 'Cierre',
      duration: '2 min',
    },
  },
  steps: {
    create1Type: {
      badge: 'Crear Pedidos',
    },
    create2Browse: {
      badge: 'Práctica en Vivo',
    },
    create3Modifiers: {
      badge: 'Personalización',
    },
    create4Finish: {
      badge: 'Dos Caminos',
    },
    pay1Methods: {
      badge: 'Métodos de Cobro',
    },
    pay2Split: {
      badge: 'Simulador Práctico',
    },
    pay3Collect: {
      badge: 'Cuentas Pendientes',
    },
    update1Saved: {
      badge: 'Cola de Borradores',
    },
    update2Rules: {
      badge: 'Práctica en Vivo',
    },
    update3Status: {
      badge: 'Ciclo de Cocina',
    },
    update4Quiz: {
      badge: 'Prueba Rápida',
    },
    refund1Auth: {
      badge: 'Control de Gerente',
    },
    refund2Outcomes: {
      badge: 'Explorador de Casos',
    },
    dispatch1Gate: {
      badge: 'Filtro de Cocina',
    },
    dispatch2Assign: {
      badge: 'Práctica en Vivo',
    },
    dispatch3Manage: {
      badge: 'Flota en Vivo',
    },
    dispatch4Cash: {
      badge: 'Efectivo y COD',
    },
    shift1Reports: {
      badge: 'Práctica en Vivo',
    },
    shift2Close: {
      badge: 'Protecciones',
    },
    shift3Clockout: {
      badge: 'Fin de Turno',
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
      processBtn: 'Procesar Pago',
    },
    updateQuiz: {
      canEditBtn: 'Se Puede Editar',
      lockedBtn: 'Bloqueado',
    },
    cancelRefund: {
      tabCapturedCard: 'Tarjeta Capturada',
      tabKeyedInHold: 'Retención Manual',
      tabUnpaid: 'Sin Pagar',
      capturedCardStatus: 'Reembolsado',
      keyedInHoldStatus: 'Cancelado',
      paidCashStatus: 'Cancelado',
      unpaidStatus: 'Cancelado',
    },
    dispatchGate: {
      ticketLabel: 'Delivery #4031 · 742 Oak St · $38.40',
      statusInProcess: 'En Proceso',
      statusReady: 'Listo',
      lockedBtn: 'Despacho Bloqueado (Cocina Pendiente)',
    },
    closeShiftGuards: {
      chipUncapturedHold: 'Retención Activa',
      badgeArchived: 'Archivado',
      badgeAutoProtected: 'Auto-Protegido',
      badgeSettleDispatch: 'Liquidar en Despacho',
    },
  },
} satisfies PartialDictionary['tour'];
