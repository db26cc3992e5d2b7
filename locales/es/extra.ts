/*
 * Holds the longer Spanish messages for cases where an order, payment, shift or sign-out does not
 * go straight through, along with labels for settings, card readers and the sidebar. The object is
 * checked against `ExtraTexts`, a type of its own, and is not among the sections that `index.ts`
 * joins into the main dictionary. Many texts tell staff what is certain, what is still unknown and
 * what to do next, so a translation change must keep that distinction. Values such as order codes,
 * amounts and lists of payments come in through `{{name}}` placeholders.
 */
import type { ExtraTexts } from '../types';

/**
 * In `${{amount}}`, `${{owed}}` and `${{taken}}` the dollar sign is plain text, so these take bare
 * numbers: 12.50 reads "$12.50". Keep the ordinary quotes, since in backticks `${` would start an
 * expression. `fleet.amountTooHigh` adds no sign, so its amount must bring one. `{{selectAll}}`
 * and `{{action}}` stand in quotation marks for the wording of a control, so pass the label shown
 * on screen. In `outbox`, `{{code}}` is the original order and `{{apart}}` the new one: swapping
 * them sends staff to the wrong order. The three attempts in `failedOrdersBody` are fixed text and
 * do not follow a retry setting.
 */
export default {
  failure: {
    offline: 'no hay conexión',
    unanswered: 'no hubo respuesta',
  },
  outbox: {
    notStored:
      'No se pudo guardar el pedido en este dispositivo. El carrito y los pagos ingresados no cambiaron.',
    unreadable:
      'No se pudieron leer los pedidos en espera en este dispositivo. Se conserva una copia en el dispositivo.',
    mergedOrder:
      'El pedido {{code}} también se cambió en otra caja. Ahora tiene los artículos de ambas: revísalo.',
    tooLate: 'El pedido {{code}} ya estaba pagado. Lo que se cambió aquí llegó demasiado tarde: {{changes}}.',
    placedApart:
      'El pedido {{code}} se pagó o se canceló en otra caja. Los artículos que ya no se le pudieron añadir son ahora el pedido {{apart}}.',
    soldApart:
      'El pedido {{code}} se cambió en otra caja. Lo que se pagó aquí en efectivo es ahora el pedido {{apart}}. Puede que los mismos artículos sigan en el pedido {{code}}: revísalo.',
  },
  checkout: {
    notCaptured: 'El pago con tarjeta aún no se ha capturado. Se intentará de nuevo automáticamente.',
  },
  payment: {
    backspace: 'Borrar el último dígito',
    feesMissing: 'Esperando los cargos por tarjeta',
    releasing: 'Liberando pagos con tarjeta...',
    removeTender: 'Quitar ${{amount}} {{method}}',
    notReleased: 'Aún sin liberar',
    notReleasedTitle: 'Pago con tarjeta sin liberar',
    notReleasedText: 'Es posible que el cargo siga en la tarjeta. Inténtalo de nuevo.',
    calledOff: 'Este pedido ya está pagado o cancelado. No cobres nada más.',
    begunHeld: 'Un pago con tarjeta cancelado de {{payment}} aún no se ha liberado.',
    tooMuchText:
      'Ahora se deben ${{owed}}, pero se cobraron ${{taken}}. Quita un pago y cobra el nuevo importe.',
    cardFirstTitle: 'Quita primero el pago con tarjeta',
    cardFirstText: 'Solo así se sabe con certeza que este pedido no está pagado.',
    leftHeldText:
      'Sigue en la tarjeta: {{payments}}. Se liberará automáticamente en cuanto la conexión lo permita.',
    mayBePaidText:
      'Es posible que este pedido ya esté pagado: revisa los pedidos antes de volver a cobrarlo.',
    alreadyPaidTitle: 'Ya está pagado',
    alreadyPaidText:
      'Estos pagos con tarjeta pertenecen a un pedido registrado y pagado. Búscalo en los pedidos antes de volver a cobrar.',
    giveBackTitle: '¿Reembolsar al cliente?',
    giveBackText:
      'Ya cobrado: {{payments}}. Si lo reembolsas, el dinero vuelve a la tarjeta y el pedido queda sin pagar.',
    giveBackOnlyText: 'Ya cobrado: {{payments}}. Si lo reembolsas, el dinero vuelve a la tarjeta.',
    giveBack: 'Reembolsar',
    keep: 'Conservar el pago',
    cartPaidText:
      'El pedido del carrito se registró y se pagó con tarjeta antes de la interrupción. El carrito ya está vacío.',
    cashPaidText:
      'El pedido {{code}} sí quedó pagado en efectivo. Recibido: {{received}}. Cambio a devolver: {{change}}.',
    maybeRecorded:
      'Aún no se sabe si este pago quedó registrado. Toca "{{action}}" otra vez antes de devolver dinero.',
    settling: 'Verificando un pago con tarjeta...',
    notSettledTitle: 'Pago con tarjeta por verificar',
    notSettledText:
      'Es posible que el cliente ya haya pagado este pedido con tarjeta. Solo se puede verificar con conexión: inténtalo de nuevo en cuanto vuelva.',
    givenBackTitle: 'Pago con tarjeta reembolsado',
    givenBackText:
      'Reembolsado a la tarjeta: {{payments}}. No se registró ningún pedido para este pago. Si el cliente ya tiene la comida, revisa que se haya pagado de otra forma.',
  },
  cart: {
    timeRequired: 'Elige una hora o deja que el pedido se prepare ahora.',
    timeOver: 'La hora elegida ya pasó. Elige otra o deja que el pedido se prepare ahora.',
    paidStays: 'Este pedido ya está pagado, así que se conserva. Solo se vació el carrito.',
    notCancelledTitle: 'Pedido no cancelado',
    notCancelledText: 'El pedido {{code}} sigue activo y la cocina quizá lo esté preparando: {{error}}',
    emptyCartOnly: 'Solo vaciar el carrito',
    replaceTitle: '¿Reemplazar el carrito?',
    replaceText: 'Se perderán artículos del carrito si este pedido los reemplaza.',
    replace: 'Reemplazar',
  },
  customers: {
    remove: 'Quitar el cliente del pedido',
    notOnMenuTitle: 'Ya no está en el menú',
    notOnMenu: 'No se añadió al pedido: {{dishes}}',
    notSaved: 'Cliente no guardado',
    addressNotSaved: 'Dirección no guardada',
  },
  report: {
    noPayments: 'No se pudieron cargar los pagos del día.',
    noDriver: 'Sin asignar',
    allDeliveries: 'Todas',
    unpaidLeftOut_one:
      '{{count}} pedido no está pagado. "{{selectAll}}" no lo incluye; márcalo para cerrarlo de todos modos.',
    unpaidLeftOut_other:
      '{{count}} pedidos no están pagados. "{{selectAll}}" no los incluye; marca uno para cerrarlo de todos modos.',
  },
  signIn: {
    noBusinesses: '{{email}} no tiene acceso a ningún negocio en el POS. Consulta a tu gerente.',
    noMail: 'El servidor de correo no envía nada a esta dirección. Contacta a tu administrador.',
    codeStillGood: 'El último código que recibiste sigue siendo válido. Ingrésalo o pide otro más tarde.',
    businessesFailed: 'No se pudieron cargar tus negocios.',
    deviceFull:
      'El almacenamiento de este dispositivo está lleno y el POS no puede recordar quién trabaja dónde. Libera espacio y vuelve a iniciar sesión.',
  },
  fleet: {
    alreadySettled: 'Este turno ya está liquidado. No queda nada por pagar ni cobrar.',
    amountTooHigh: 'El importe máximo es {{amount}}.',
    givenMeanwhile: 'Este pedido ya se asignó a {{driver}}.',
    noProfile:
      'El repartidor seleccionado aún no tiene un perfil de repartidor activo. Configúralo antes de despachar.',
    notKnownSettled:
      'No hubo respuesta y aún no se sabe si el turno quedó liquidado. Confirma otra vez para averiguarlo.',
    driversNotLoaded: 'No se pudieron cargar los repartidores.',
    shiftsNotLoaded: 'No se pudieron cargar los turnos de los repartidores. Aparecerán solos.',
    stillOut: '{{driver}} todavía tiene una entrega en curso.',
    cardsHeld:
      'Completa antes: {{codes}}. El cobro a la tarjeta sigue pendiente, y una propina añadida después no entra en esta liquidación.',
    tipByHandTitle: 'Entrega la propina en mano',
    tipByHand:
      'El turno de {{driver}} ya está liquidado. Entrégale en mano la propina del pedido {{code}}: {{amount}}.',
  },
  vehicles: {
    car: 'Auto',
    bicycle: 'Bicicleta',
    bike: 'Bicicleta',
    scooter: 'Motoneta',
    motorcycle: 'Moto',
    van: 'Camioneta',
  },
  printJob: {
    hiddenBytes: '+{{count}} bytes',
  },
  orderList: {
    changedTitle: 'El pedido cambió',
    statusNow: 'Estado actual del pedido {{code}}: {{status}}.',
    alreadyPaid: 'El pedido {{code}} ya está pagado.',
    otherDishes:
      'Otra persona cambió el pedido {{code}}. Sus artículos y los tuyos están ahora en el carrito: revísalos y continúa.',
    otherHandover: 'Otra persona cambió el pedido {{code}}: {{changes}}. Revisa el carrito y continúa.',
    restApart:
      'El pedido {{code}} ya está pagado. Los artículos que ya no se le pudieron añadir siguen en el carrito, como pedido nuevo.',
    cancelledApart:
      'El pedido {{code}} se canceló en otra caja. Lo que había en el carrito es ahora un pedido nuevo.',
    notLoaded: 'No se pudieron cargar los pedidos',
    partGivenBack: 'Reembolsado a la tarjeta: {{payments}}. Los demás pagos de este pedido siguen vigentes.',
    noAnswerTitle: 'Aún sin respuesta',
    maybeCompleted:
      'No hubo respuesta, así que aún no se sabe si el pedido {{code}} se completó. La lista lo mostrará en cuanto haya conexión.',
    notCancelledYet:
      'No hubo respuesta, así que aún no se sabe si el pedido se canceló. Confirma de nuevo para saberlo.',
  },
  settingsTab: {
    channels: { production: 'producción' },
    portRefused: 'El puerto debe ser un número del 1 al 65535.',
    noPackage: 'No hay una dirección de descarga configurada.',
    releaseHostRefused: 'El servidor de versiones no quiso responder ({{status}}).',
    onlyManagers: 'Solo un gerente puede cambiar el modo de pago.',
    leaveOrders: '"{{action}}" los deja abiertos para tus compañeros.',
    ordersStayOpen_one: '{{count}} pedido sigue abierto',
    ordersStayOpen_other: '{{count}} pedidos siguen abiertos',
    whyOrdersStay: 'Aún no están pagados, van en camino, son para más tarde o acaban de entrar.',
    cardsHeld: 'Tarjetas aún sin cobrar: {{codes}}. El dinero llega al completar cada uno de estos pedidos.',
    whyOthersStay: 'Los demás aún no están pagados, van en camino, son para más tarde o acaban de entrar.',
    clockedOut: '¡Salida registrada!',
    ordersNotClosed: 'Pedidos sin cerrar',
    checkOrders: 'Tu salida está registrada. Revisa en los pedidos lo que sigue abierto.',
    hoursNotLoaded: 'No se pudieron cargar tus horas de trabajo.',
    modeNotChanged: 'Modo de pago sin cambios',
    notDownloaded: 'La descarga no empezó',
    switching: 'Cambiando de sucursal...',
    scanningBluetooth: 'Buscando por Bluetooth...',
    scanningUsb: 'Buscando por USB...',
    discovering: 'Buscando...',
    pairing: 'Emparejando...',
    pairingReader: 'Emparejando el lector de Stripe Terminal...',
    pairingHint:
      'Mantén el lector encendido y acepta la solicitud de emparejamiento por Bluetooth. La primera vez puede tardar hasta 15 segundos.',
    simulationNeedsTest: 'Activa primero el Modo Pruebas de Stripe para usar lectores simulados.',
  },
  cardReader: {
    locationNeeded: 'Falta el permiso de ubicación',
    allowLocation:
      'Los lectores de tarjetas solo funcionan si la app puede usar la ubicación de la tableta. Permítelo en los ajustes de la app y vuelve a buscar.',
    turnOnLocation:
      'Los lectores de tarjetas solo funcionan con la ubicación de la tableta activada. Actívala en los ajustes de la tableta y vuelve a buscar.',
    openSettings: 'Abrir los ajustes',
  },
  signOut: {
    savedOrder: 'Guardado',
    waitingTitle: 'Aún sin enviar',
    waiting:
      '{{list}}\n\nEsto se queda en este dispositivo hasta que alguien del mismo negocio vuelva a iniciar sesión aquí. ¿Cerrar sesión de todos modos?',
    moreOrders_one: 'y {{count}} pedido más',
    moreOrders_other: 'y {{count}} pedidos más',
    cards_one: '{{count}} pago con tarjeta por verificar',
    cards_other: '{{count}} pagos con tarjeta por verificar',
  },
  shell: {
    collapseSidebar: 'Contraer la barra lateral',
    expandSidebar: 'Expandir la barra lateral',
    failedOrdersBadge_one: '{{count}} pedido sin enviar',
    failedOrdersBadge_other: '{{count}} pedidos sin enviar',
    failedOrdersTitle: 'Pedidos sin enviar',
    failedOrdersBody:
      '{{count}} pedido(s) sin conexión no se pudieron enviar tras 3 intentos y necesitan la revisión de un gerente:\n\n{{details}}',
    cashPaidItem: 'Pedido {{key}} ({{amount}}, pagado en efectivo): {{reason}}',
  },
} satisfies ExtraTexts;
