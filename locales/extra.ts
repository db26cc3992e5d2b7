// Texts beside the dictionaries, whose keys are fixed. `translate` looks here for a key that they lack.
const en = {
  backend: {
    noAnswer: 'There is no answer. Please try again.',
  },
  outbox: {
    notStored:
      'The order could not be stored on this device. The cart and the payments entered are unchanged.',
    unreadable: 'Orders waiting on this device could not be read. A copy is kept on the device.',
  },
  checkout: {
    notCaptured: 'The card payment is not captured yet. It will be tried again automatically.',
  },
  payment: {
    feesMissing: 'Waiting for the card fees',
    releasing: 'Releasing card payments...',
    removeTender: 'Remove ${{amount}} {{method}}',
    notReleased: 'Not released yet',
    notReleasedTitle: 'Card Payment Not Released',
    notReleasedText: 'The card may still be charged. Please try again.',
    begunHeld: 'A cancelled card payment of {{payment}} is not released yet.',
    cardFirstTitle: 'Remove the Card Payment First',
    cardFirstText: 'Only then is it certain that this order is not paid yet.',
    leftHeldText:
      'Still on the card: {{payments}}. It will be released automatically as soon as the connection allows.',
    mayBePaidText: 'This order may already be paid: check the orders before you charge it again.',
    alreadyPaidTitle: 'Already Paid',
    alreadyPaidText:
      'These card payments belong to an order that is recorded and paid. Look for it in the orders before you charge again.',
    giveBackTitle: 'Give the Money Back?',
    giveBackText:
      'Already charged: {{payments}}. The money goes back to the card, and the order is not paid.',
    giveBack: 'Give Back',
    keep: 'Keep Payment',
    cartPaidText:
      'The order in the cart was recorded and paid by card before the register was interrupted. The cart is empty now.',
    settling: 'Checking a card payment...',
    notSettledTitle: 'Card Payment Not Settled',
    notSettledText:
      'The guest may already have paid this order by card. That can only be checked with a connection: try again as soon as there is one.',
    givenBackTitle: 'Card Payment Given Back',
    givenBackText:
      'Back on the card: {{payments}}. No order was recorded for it. If the guest has the food, it is not paid.',
  },
  cart: {
    alreadyPaid: 'Order {{code}} is already paid.',
    timeRequired: 'Choose a time, or let the order be made right away.',
    paidStays: 'This order is already paid, so it stays. Only the cart was emptied.',
    notCancelledTitle: 'Order Not Cancelled',
    notCancelledText: 'Order {{code}} still stands and the kitchen may be cooking it: {{error}}',
    emptyCartOnly: 'Empty Cart Only',
    noAnswer: 'there is no answer',
    noConnection: 'there is no connection',
  },
  customers: {
    remove: 'Remove the customer from the order',
  },
  menu: {
    offline: 'The menu could not be loaded: there is no connection. Check the network and try again.',
  },
  report: {
    offline: 'The reports could not be loaded: there is no connection.',
    noPayments: "The day's payments could not be loaded.",
    noDriver: 'Unassigned',
  },
  signIn: {
    noBusinesses: 'There is no business that {{email}} may open at the register. Ask your manager.',
    businessesFailed: 'Your businesses could not be loaded.',
  },
  fleet: {
    givenMeanwhile: '{{driver}} has got this order meanwhile.',
    noProfile:
      'Selected driver does not have an active Driver Profile yet. Please configure their Driver Profile before dispatching.',
    stillOut: '{{driver}} still has a delivery under way.',
  },
  orderList: {
    changedTitle: 'Order Has Changed',
    statusNow: 'Order {{code}} is now: {{status}}.',
    alreadyPaid: 'Order {{code}} is already paid.',
    otherDishes:
      'Somebody else has changed the dishes of order {{code}}. Take it back from the list again to see them.',
    notLoaded: 'Orders Could Not Be Loaded',
    offline: 'There is no connection. The orders appear by themselves once it is back.',
    notCancelledYet:
      'There was no answer, so nobody knows yet whether the order was cancelled. Confirm again to find out.',
  },
  settingsTab: {
    noPackage: 'It is not known where the app can be downloaded.',
    onlyManagers: 'Only a manager can change the payment mode.',
    leaveOrders: '"{{action}}" leaves them open for your colleagues.',
    ordersStayOpen_one: '{{count}} order stays open',
    ordersStayOpen_other: '{{count}} orders stay open',
    whyOrdersStay: 'They are not paid yet, on the road, or due later.',
    ordersNotClosed: 'Orders not closed',
    checkOrders: 'You are clocked out. Look in the orders tab for what is still open.',
    hoursNotLoaded: 'Your work hours could not be loaded.',
    modeNotChanged: 'Payment Mode Not Changed',
    notDownloaded: 'Download Not Started',
    switching: 'Changing location...',
    scanningBluetooth: 'Scanning Bluetooth...',
    scanningUsb: 'Scanning USB...',
    discovering: 'Discovering...',
    pairing: 'Pairing...',
    pairingReader: 'Pairing with Stripe Terminal reader...',
    pairingHint:
      'Keep the reader powered on and accept any Bluetooth pairing prompt. First pairing may take up to 15 seconds.',
    simulationNeedsTest: 'Switch Stripe Payment Mode to Sandbox Test first to use simulated readers.',
  },
  signOut: {
    waitingTitle: 'Not Sent Yet',
    waiting:
      '{{list}}\n\nThis stays on this device until somebody of the same business signs in here again. Log out anyway?',
    moreOrders_one: 'and {{count}} more order',
    moreOrders_other: 'and {{count}} more orders',
    cards_one: '{{count}} card payment that is not settled',
    cards_other: '{{count}} card payments that are not settled',
  },
  shell: {
    collapseSidebar: 'Collapse the sidebar',
    expandSidebar: 'Expand the sidebar',
    failedOrdersBadge_one: '{{count}} Order Sync Failed',
    failedOrdersBadge_other: '{{count}} Order Syncs Failed',
    failedOrdersTitle: 'Orders Failed to Sync',
    failedOrdersBody:
      '{{count}} offline order(s) failed permanently after 3 sync attempts and require manager review:\n\n{{details}}',
    cashPaidItem: 'Order {{key}} ({{amount}}, paid in cash): {{reason}}',
  },
};

export type ExtraTexts = typeof en;

const es: ExtraTexts = {
  backend: {
    noAnswer: 'No hubo respuesta. Inténtalo de nuevo.',
  },
  outbox: {
    notStored:
      'No se pudo guardar el pedido en este dispositivo. El carrito y los pagos ingresados no cambiaron.',
    unreadable:
      'No se pudieron leer los pedidos en espera en este dispositivo. Se conserva una copia en el dispositivo.',
  },
  checkout: {
    notCaptured: 'El pago con tarjeta aún no se ha capturado. Se intentará de nuevo automáticamente.',
  },
  payment: {
    feesMissing: 'Esperando los cargos por tarjeta',
    releasing: 'Liberando pagos con tarjeta...',
    removeTender: 'Quitar ${{amount}} {{method}}',
    notReleased: 'Aún sin liberar',
    notReleasedTitle: 'Pago con tarjeta sin liberar',
    notReleasedText: 'Es posible que el cargo siga en la tarjeta. Inténtalo de nuevo.',
    begunHeld: 'Un pago con tarjeta cancelado de {{payment}} aún no se ha liberado.',
    cardFirstTitle: 'Quita primero el pago con tarjeta',
    cardFirstText: 'Solo así es seguro que este pedido no está pagado.',
    leftHeldText:
      'Sigue en la tarjeta: {{payments}}. Se liberará automáticamente en cuanto la conexión lo permita.',
    mayBePaidText:
      'Es posible que este pedido ya esté pagado: revisa los pedidos antes de volver a cobrarlo.',
    alreadyPaidTitle: 'Ya está pagado',
    alreadyPaidText:
      'Estos pagos con tarjeta pertenecen a un pedido registrado y pagado. Búscalo en los pedidos antes de volver a cobrar.',
    giveBackTitle: '¿Reembolsar al cliente?',
    giveBackText: 'Ya cobrado: {{payments}}. El dinero vuelve a la tarjeta y el pedido queda sin pagar.',
    giveBack: 'Reembolsar',
    keep: 'Conservar el pago',
    cartPaidText:
      'El pedido del carrito se registró y se pagó con tarjeta antes de la interrupción. El carrito ya está vacío.',
    settling: 'Verificando un pago con tarjeta...',
    notSettledTitle: 'Pago con tarjeta por verificar',
    notSettledText:
      'Es posible que el cliente ya haya pagado este pedido con tarjeta. Solo se puede verificar con conexión: inténtalo de nuevo en cuanto vuelva.',
    givenBackTitle: 'Pago con tarjeta reembolsado',
    givenBackText:
      'Reembolsado a la tarjeta: {{payments}}. No se registró ningún pedido para este pago. Si el cliente ya tiene la comida, no está pagada.',
  },
  cart: {
    alreadyPaid: 'El pedido {{code}} ya está pagado.',
    timeRequired: 'Elige una hora o deja que el pedido se prepare ahora.',
    paidStays: 'Este pedido ya está pagado, así que se conserva. Solo se vació el carrito.',
    notCancelledTitle: 'Pedido no cancelado',
    notCancelledText: 'El pedido {{code}} sigue activo y la cocina quizá lo esté preparando: {{error}}',
    emptyCartOnly: 'Solo vaciar el carrito',
    noAnswer: 'no hubo respuesta',
    noConnection: 'no hay conexión',
  },
  customers: {
    remove: 'Quitar el cliente del pedido',
  },
  menu: {
    offline: 'No se pudo cargar el menú: no hay conexión. Revisa la red e inténtalo de nuevo.',
  },
  report: {
    offline: 'No se pudieron cargar los reportes: no hay conexión.',
    noPayments: 'No se pudieron cargar los pagos del día.',
    noDriver: 'Sin asignar',
  },
  signIn: {
    noBusinesses: '{{email}} no tiene acceso a ningún negocio en el POS. Consulta a tu gerente.',
    businessesFailed: 'No se pudieron cargar tus negocios.',
  },
  fleet: {
    givenMeanwhile: 'Mientras tanto, este pedido se asignó a {{driver}}.',
    noProfile:
      'El repartidor seleccionado aún no tiene un perfil de repartidor activo. Configúralo antes de despachar.',
    stillOut: '{{driver}} todavía tiene una entrega en curso.',
  },
  orderList: {
    changedTitle: 'El pedido cambió',
    statusNow: 'Estado actual del pedido {{code}}: {{status}}.',
    alreadyPaid: 'El pedido {{code}} ya está pagado.',
    otherDishes:
      'Otra persona cambió los platos del pedido {{code}}. Vuelve a abrirlo desde la lista para verlos.',
    notLoaded: 'No se pudieron cargar los pedidos',
    offline: 'No hay conexión. Los pedidos aparecerán solos en cuanto vuelva.',
    notCancelledYet:
      'No hubo respuesta, así que aún no se sabe si el pedido se canceló. Confirma de nuevo para saberlo.',
  },
  settingsTab: {
    noPackage: 'No se sabe de dónde se puede descargar la aplicación.',
    onlyManagers: 'Solo un gerente puede cambiar el modo de pago.',
    leaveOrders: '"{{action}}" los deja abiertos para tus compañeros.',
    ordersStayOpen_one: '{{count}} pedido sigue abierto',
    ordersStayOpen_other: '{{count}} pedidos siguen abiertos',
    whyOrdersStay: 'Aún no están pagados, van en camino o son para más tarde.',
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
  signOut: {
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
};

const fr: ExtraTexts = {
  backend: {
    noAnswer: 'Le serveur ne répond pas. Veuillez réessayer.',
  },
  outbox: {
    notStored:
      "La commande n'a pas pu être enregistrée sur cet appareil. Le panier et les paiements saisis sont inchangés.",
    unreadable:
      "Les commandes en attente sur cet appareil n'ont pas pu être lues. Une copie est conservée sur l'appareil.",
  },
  checkout: {
    notCaptured:
      "Le paiement par carte n'est pas encore capturé. Une nouvelle tentative aura lieu automatiquement.",
  },
  payment: {
    feesMissing: 'En attente des frais de carte',
    releasing: 'Libération des paiements par carte...',
    removeTender: 'Retirer ${{amount}} {{method}}',
    notReleased: 'Pas encore libéré',
    notReleasedTitle: 'Paiement par carte non libéré',
    notReleasedText: 'La carte est peut-être encore débitée. Veuillez réessayer.',
    begunHeld: "Un paiement par carte annulé de {{payment}} n'est pas encore libéré.",
    cardFirstTitle: "Retirez d'abord le paiement par carte",
    cardFirstText: 'Sans cela, on ne peut pas savoir si cette commande est déjà payée.',
    leftHeldText:
      'Encore sur la carte : {{payments}}. Le montant sera libéré automatiquement dès que la connexion le permettra.',
    mayBePaidText:
      "Cette commande est peut-être déjà payée : vérifiez dans Commandes avant de l'encaisser à nouveau.",
    alreadyPaidTitle: 'Déjà payé',
    alreadyPaidText:
      "Ces paiements par carte appartiennent à une commande enregistrée et payée. Cherchez-la dans Commandes avant d'encaisser à nouveau.",
    giveBackTitle: 'Rembourser le client ?',
    giveBackText:
      "Déjà débité : {{payments}}. L'argent retourne sur la carte et la commande n'est pas payée.",
    giveBack: 'Rembourser',
    keep: 'Garder le paiement',
    cartPaidText:
      "La commande du panier a été enregistrée et payée par carte avant l'interruption. Le panier est maintenant vide.",
    settling: "Vérification d'un paiement par carte...",
    notSettledTitle: 'Paiement par carte à vérifier',
    notSettledText:
      "Le client a peut-être déjà payé cette commande par carte. Cela ne peut être vérifié qu'avec une connexion : réessayez dès qu'il y en a une.",
    givenBackTitle: 'Paiement par carte remboursé',
    givenBackText:
      "Remboursé sur la carte : {{payments}}. Aucune commande n'a été enregistrée pour ce paiement. Si le client a déjà ses plats, ils ne sont pas payés.",
  },
  cart: {
    alreadyPaid: 'La commande {{code}} est déjà payée.',
    timeRequired: 'Choisissez une heure, ou laissez préparer la commande tout de suite.',
    paidStays: 'Cette commande est déjà payée et reste donc en place. Seul le panier a été vidé.',
    notCancelledTitle: 'Commande non annulée',
    notCancelledText:
      'La commande {{code}} est toujours active et la cuisine la prépare peut-être : {{error}}',
    emptyCartOnly: 'Vider seulement le panier',
    noAnswer: 'le serveur ne répond pas',
    noConnection: 'pas de connexion',
  },
  customers: {
    remove: 'Retirer le client de la commande',
  },
  menu: {
    offline: 'Impossible de charger le menu : pas de connexion. Vérifiez le réseau et réessayez.',
  },
  report: {
    offline: 'Impossible de charger les rapports : pas de connexion.',
    noPayments: 'Impossible de charger les paiements du jour.',
    noDriver: 'Non assigné',
  },
  signIn: {
    noBusinesses:
      "Aucune entreprise n'est accessible sur ce POS avec {{email}}. Adressez-vous à votre gérant.",
    businessesFailed: 'Impossible de charger vos entreprises.',
  },
  fleet: {
    givenMeanwhile: '{{driver}} a reçu cette commande entre-temps.',
    noProfile:
      "Le livreur sélectionné n'a pas encore de profil de livreur actif. Configurez-le avant l'expédition.",
    stillOut: '{{driver}} a encore une livraison en cours.',
  },
  orderList: {
    changedTitle: 'La commande a changé',
    statusNow: 'La commande {{code}} est maintenant : {{status}}.',
    alreadyPaid: 'La commande {{code}} est déjà payée.',
    otherDishes:
      "Quelqu'un d'autre a modifié les plats de la commande {{code}}. Rouvrez-la depuis la liste pour les voir.",
    notLoaded: 'Impossible de charger les commandes',
    offline: "Pas de connexion. Les commandes s'afficheront d'elles-mêmes dès son retour.",
    notCancelledYet:
      "Le serveur n'a pas répondu : on ne sait pas encore si la commande a été annulée. Confirmez à nouveau pour le savoir.",
  },
  settingsTab: {
    noPackage: "On ne sait pas où télécharger l'application.",
    onlyManagers: 'Seul un responsable peut changer le mode de paiement.',
    leaveOrders: '« {{action}} » les laisse ouvertes pour vos collègues.',
    ordersStayOpen_one: '{{count}} commande reste ouverte',
    ordersStayOpen_other: '{{count}} commandes restent ouvertes',
    whyOrdersStay: 'Elles ne sont pas encore payées, sont en route ou prévues pour plus tard.',
    ordersNotClosed: 'Commandes non clôturées',
    checkOrders: 'Votre départ est pointé. Regardez dans les commandes ce qui reste ouvert.',
    hoursNotLoaded: "Vos heures de travail n'ont pas pu être chargées.",
    modeNotChanged: 'Mode de paiement inchangé',
    notDownloaded: 'Téléchargement non lancé',
    switching: "Changement d'établissement...",
    scanningBluetooth: 'Recherche Bluetooth...',
    scanningUsb: 'Recherche USB...',
    discovering: 'Recherche...',
    pairing: 'Association...',
    pairingReader: 'Association du lecteur Stripe Terminal...',
    pairingHint:
      "Laissez le lecteur allumé et acceptez la demande d'association Bluetooth. La première fois peut prendre jusqu'à 15 secondes.",
    simulationNeedsTest:
      "Passez d'abord le mode de paiement Stripe en mode test pour utiliser des lecteurs simulés.",
  },
  signOut: {
    waitingTitle: 'Pas encore envoyé',
    waiting:
      "{{list}}\n\nTout cela reste sur cet appareil jusqu'à ce que quelqu'un du même établissement s'y reconnecte. Se déconnecter quand même ?",
    moreOrders_one: 'et {{count}} autre commande',
    moreOrders_other: 'et {{count}} autres commandes',
    cards_one: '{{count}} paiement par carte à régulariser',
    cards_other: '{{count}} paiements par carte à régulariser',
  },
  shell: {
    collapseSidebar: 'Réduire la barre latérale',
    expandSidebar: 'Développer la barre latérale',
    failedOrdersBadge_one: '{{count}} commande non envoyée',
    failedOrdersBadge_other: '{{count}} commandes non envoyées',
    failedOrdersTitle: 'Commandes non envoyées',
    failedOrdersBody:
      "{{count}} commande(s) hors ligne n'ont pas pu être envoyées après 3 tentatives et doivent être vérifiées par un gérant :\n\n{{details}}",
    cashPaidItem: 'Commande {{key}} ({{amount}}, payée en espèces) : {{reason}}',
  },
};

export const extraTexts = { en, es, fr };
