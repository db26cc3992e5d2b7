import type { PartialDictionary } from '../types';

export default {
  dueAmount: 'Montant dû',
  selectMethod: 'Sélectionner le mode de paiement',
  unavailableOffline: 'Indisponible hors ligne',
  payLater: 'Payer plus tard',
  saveOrder: 'Enregistrer la commande',
  partialPayment: 'Paiement partiel',
  toasts: {
    stillOwe: 'Il reste ${{amount}} à régler',
    paymentSuccessTitle: 'Paiement réussi',
    paymentFailedTitle: 'Échec du paiement',
  },
  cash: {
    title: 'Paiement en espèces',
    quickTenderLabel: 'Billets rapides (Définit le montant)',
    addBillsLabel: 'Ajouter des billets (Cumul rapide)',
    exactBill: 'Exact (${{amount}})',
    changeToGiveBack: 'Monnaie à rendre au client',
    exactChange: 'Compte exact',
    changeBreakdownLabel: 'Détail des billets et pièces',
    confirmAmount: 'Confirmer ${{amount}}',
    changeModalTitle: 'Monnaie à rendre au client',
    doneNextOrder: 'Terminer / Commande suivante',
    enterAmount: 'Saisir le montant',
  },
  card: {
    title: 'Paiement par terminal',
    noReaderConnected: 'Aucun lecteur connecté',
    amountToCharge: 'Montant à débiter',
    cancelPayment: 'Annuler le paiement',
    tapInsertSwipe: 'Veuillez approcher, insérer ou glisser la carte',
  },
  keyedIn: {
    title: 'Paiement par carte saisie',
    enterAmountToCharge: 'Saisir le montant à débiter',
    serviceFee: 'Frais de service :',
    cardProcessingFeeRate: 'Frais de traitement carte ({{rate}} % + ${{fixed}}) :',
  },
  tip: {
    postDeliveryTitle: 'Pourboire après livraison',
    orderSubtitle: 'Commande #{{orderNumber}} • {{customerName}}',
    noTipOption: 'Sans pourboire',
    totalToCaptureLabel: 'Total à capturer :',
  },
} satisfies PartialDictionary['payments'];
