import type { PartialDictionary } from '../types';

export default {
  product: {
    add: 'AJOUTER',
    choose: 'CHOISIR',
    fromPrice: 'Dès {{price}} $',
  },
  cart: {
    tableLabel: 'Table :',
    tablePlaceholder: 'N° de table',
    asap: 'Immédiat',
    setTime: 'Heure',
    taxLabel: 'Taxe ({{rate}} %)',
    charge: 'Encaisser {{amount}}',
    emptyCartTitle: 'Panier vide',
    orderSavedSummary: 'Commande n° {{id}} • {{items}} • {{total}}',
    savedOfflineTitle: 'Enregistré hors ligne',
    paymentSuccessTitle: 'Paiement réussi',
    paymentFailedTitle: 'Échec du paiement',
    payLaterSavedTitle: 'Commande « Payer plus tard » enregistrée',
  },
  modifiers: {
    requiredTag: '(obligatoire)',
    selectedCount_one: '{{count}} sélectionné',
    selectedCount_other: '{{count}} sélectionnés',
    maxCount: 'Max {{max}}',
    specialInstructions: 'Instructions spéciales',
    incompleteTitle: 'Sélection des modificateurs incomplète',
    optionRequired: 'Sélection requise : {{name}}.',
    selectVariationFirstTitle: "Sélectionnez {{label}} d'abord",
  },
  fulfillmentTime: {
    title: 'Programmer la commande',
    dateFormat: 'ddd D MMM',
    setFulfillmentTime: "DÉFINIR L'HEURE",
  },
  customers: {
    phonePlaceholder: 'Saisissez le numéro de téléphone',
    poweredByGoogle: 'Powered by Google',
    aptLabel: 'APT/EXT',
    aptPlaceholder: 'APT/EXT',
    orderDateFormat: 'D MMM YYYY HH:mm',
    reorder: 'RECOMMANDER',
  },
} satisfies PartialDictionary['pos'];
