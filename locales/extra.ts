// Texts beside the dictionaries, whose keys are fixed. `translate` looks here for a key that they lack.
const en = {
  outbox: {
    notStored:
      'The order could not be stored on this device. The cart and the payments entered are unchanged.',
    unreadable: 'Orders waiting on this device could not be read. A copy is kept on the device.',
  },
  checkout: {
    notCaptured: 'The card payment is not captured yet. It will be tried again automatically.',
  },
  signIn: {
    noBusinesses: 'There is no business that {{email}} may open at the register. Ask your manager.',
    businessesFailed: 'Your businesses could not be loaded.',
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
  outbox: {
    notStored:
      'No se pudo guardar el pedido en este dispositivo. El carrito y los pagos ingresados no cambiaron.',
    unreadable:
      'No se pudieron leer los pedidos en espera en este dispositivo. Se conserva una copia en el dispositivo.',
  },
  checkout: {
    notCaptured: 'El pago con tarjeta aún no se ha capturado. Se intentará de nuevo automáticamente.',
  },
  signIn: {
    noBusinesses: 'No hay ningún negocio que {{email}} pueda abrir en la caja. Consulte a su gerente.',
    businessesFailed: 'No se pudieron cargar sus negocios.',
  },
  shell: {
    collapseSidebar: 'Contraer la barra lateral',
    expandSidebar: 'Expandir la barra lateral',
    failedOrdersBadge_one: '{{count}} pedido rechazado',
    failedOrdersBadge_other: '{{count}} pedidos rechazados',
    failedOrdersTitle: 'Pedidos rechazados',
    failedOrdersBody:
      '{{count}} pedido(s) sin conexión fallaron definitivamente tras 3 intentos y requieren la revisión de un gerente:\n\n{{details}}',
    cashPaidItem: 'Pedido {{key}} ({{amount}}, pagado en efectivo): {{reason}}',
  },
};

const fr: ExtraTexts = {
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
  signIn: {
    noBusinesses:
      "Il n'y a aucun établissement que {{email}} puisse ouvrir à la caisse. Adressez-vous à votre responsable.",
    businessesFailed: "Vos établissements n'ont pas pu être chargés.",
  },
  shell: {
    collapseSidebar: 'Réduire la barre latérale',
    expandSidebar: 'Développer la barre latérale',
    failedOrdersBadge_one: '{{count}} commande refusée',
    failedOrdersBadge_other: '{{count}} commandes refusées',
    failedOrdersTitle: 'Commandes refusées',
    failedOrdersBody:
      '{{count}} commande(s) hors ligne ont échoué définitivement après 3 tentatives et doivent être vérifiées par un responsable :\n\n{{details}}',
    cashPaidItem: 'Commande {{key}} ({{amount}}, payée en espèces) : {{reason}}',
  },
};

export const extraTexts = { en, es, fr };
