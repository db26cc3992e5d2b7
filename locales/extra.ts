// Texts beside the dictionaries, whose keys are fixed. `translate` looks here for a key that they lack.
const en = {
  outbox: {
    notStored:
      'The order could not be stored on this device. The cart and the payments entered are unchanged.',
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
  },
  checkout: {
    notCaptured: 'El pago con tarjeta aún no se ha capturado. Se intentará de nuevo automáticamente.',
  },
};

const fr: ExtraTexts = {
  outbox: {
    notStored:
      "La commande n'a pas pu être enregistrée sur cet appareil. Le panier et les paiements saisis sont inchangés.",
  },
  checkout: {
    notCaptured:
      "Le paiement par carte n'est pas encore capturé. Une nouvelle tentative aura lieu automatiquement.",
  },
};

export const extraTexts = { en, es, fr };
