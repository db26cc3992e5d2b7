import type { PartialDictionary } from '../types';

export default {
  title: 'Commandes',
  reportButton: 'Rapport',
  stats: {
    revenue: "Chiffre d'affaires",
  },
  table: {
    orderId: 'N° Commande',
  },
  row: {
    dispatch: 'Expédier',
    waitingForKitchen: 'En attente de préparation en cuisine (En attente)',
  },
  saved: {
    title: 'Commandes enregistrées',
    clearOld: 'Effacer anciennes',
    stats: {
      saved: 'Enregistrées',
      totalValue: 'Valeur totale',
    },
  },
  toasts: {
    completedTitle: 'Commande terminée',
    completionFailedTitle: 'Échec de la finalisation',
    orderRestoredTitle: 'Commande restaurée',
  },
  detail: {
    orderTitle: 'Commande #{{id}}',
    orderStatus: 'Statut de la commande',
    orderType: 'Type de commande',
    paymentStatus: 'Statut du paiement',
    collectPayment: 'Encaisser le paiement',
    splitCardCash: 'Partagé (Carte et Espèces)',
    keyedInFee: 'Frais de traitement carte',
    cardProcessingFee: 'Frais de traitement carte',
    restoreToCart: 'Restaurer au panier et payer',
    refundAndCancelOrder: 'Rembourser et annuler la commande',
    adminAuthTitle: 'Autorisation administrateur',
    adminPasswordPlaceholder: 'Saisir le mot de passe administrateur',
    refundOrder: 'Rembourser la commande',
    actions: {
      startPreparing: 'Lancer la préparation',
      markReady: 'Marquer comme prête',
      completeOrder: 'Terminer la commande',
      cancelOrder: 'Annuler la commande',
    },
  },
  audit: {
    title: "Audit d'annulation",
    orderId: 'N° de commande',
    actionRequired: 'Action requise',
    unpaidPayLater: 'Non payé / Payer plus tard',
    unknownError: 'Inconnu (Erreur)',
  },
  receipt: {
    orderReceipt: 'REÇU DE COMMANDE',
    orderNumber: 'Commande # :',
    statusPaid: 'Payé',
    statusPending: 'Paiement en attente',
    cashReceived: 'Espèces reçues :',
    changeBack: 'Monnaie rendue :',
    driver: 'Livreur :',
    delivered: 'Livrée :',
    deliveryFee: 'Frais de livraison :',
    discount: 'Remise :',
    grandTotal: 'TOTAL :',
  },
} satisfies PartialDictionary['orders'];
