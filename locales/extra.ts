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
};

export const extraTexts = { en, es, fr };
