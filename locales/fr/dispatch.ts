import type { PartialDictionary } from '../types';

export default {
  stats: {
    avgTime: 'Temps moy.',
    avgTimeMinutes: '{{minutes}} min',
  },
  actions: {
    printDriverRapport: 'Imprimer rapport livreur',
    driverShiftsAndCash: 'Quarts & caisse livreur',
    openShifts_one: '{{count}} quart ouvert',
    noDriverShift: 'Aucun quart livreur',
  },
  orderStatus: {
    pending: 'En attente',
    notAssigned: 'Non assigné',
    assigned: 'Assigné',
    in_transit: 'En route',
    delivered: 'Livré',
  },
  driverStatus: {
    available: 'Disponible',
    on_delivery: 'En livraison',
    busy: 'Occupé',
    on_break: 'En pause',
    offline: 'Hors ligne',
  },
  ordersPanel: {
    title: 'Commandes livraison ({{count}})',
    selectedCount: '{{count}} sélectionnée(s)',
    orderDistanceChip: '{{code}} • {{miles}} mi',
  },
  orderCard: {
    kitchenReady: 'Prêt',
    pickedUp: 'Récupéré',
    undispatchOrderA11y: "Retirer l'assignation",
  },
  driversPanel: {
    selectDriverPrompt: 'Choisir un livreur ({{count}} sélectionnée(s))',
  },
  driverCard: {
    returned: 'De retour',
  },
  orderModal: {
    dispatchBadge: 'Expédition : {{status}}',
    codPayLater: 'Paiement livraison / Différé',
    guestFallback: 'Client',
    driverLabel: 'Livreur :',
    selectToAssign: 'Sélectionner pour assigner',
    reassign: 'Réassigner',
    undispatch: 'Désassigner',
  },
  settlementModal: {
    title: 'Quarts livreurs & règlement caisse',
    poolInternal: 'Interne',
    poolPooled: 'Mutualisé',
    startingFloatInput: 'Fond initial ($)',
    midShiftDropsInput: 'Dépôts coffre ($)',
    saveRecalculate: 'Enregistrer & recalculer',
    earnedCompensation: 'Rémunération acquise',
    mileagePay: 'Indemnité kilométrique : {{amount}}',
    cashDrawerLedger: 'Journal de caisse',
    codCollected: 'Espèces encaissées : {{amount}}',
    midShiftDrops: 'Dépôts coffre : -{{amount}}',
    totalCashHeld: 'Total espèces détenues : {{amount}}',
    bannerDriverOwesTitle: 'Le livreur doit au restaurant {{amount}}',
    bannerEvenTitle: 'Solde équilibré ($0.00)',
    settleCloseBtn: 'Régler et clôturer le quart',
  },
  confirmSettle: {
    confirmBtn: 'Régler le quart',
  },
  rapportModal: {
    notConfigured: 'Non configurée',
  },
  confirmUnassign: {
    assignedDriverFallback: 'son livreur assigné',
    cancelBtn: 'Garder assignée',
  },
  confirmReturn: {
    confirmBtn: 'Marquer livré & disponible',
  },
  toasts: {
    orderNotDispatchableTitle: 'Commande non expédiable',
    driverDispatchedTitle: 'Livreur expédié',
    partialDispatchTitle: 'Expédition partielle',
  },
} satisfies PartialDictionary['dispatch'];
