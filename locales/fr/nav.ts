import type { LocaleDictionary } from '../types';

export default {
  tabs: {
    pos: 'Menu',
    saved: 'Sauvegardés',
    orders: 'Commandes',
    dispatch: 'Dispatch',
    reports: 'Rapports',
    settings: 'Paramètres',
  },
  header: {
    screenAwakeOn: 'Écran actif : OUI',
    screenAwake: 'Écran actif',
    online: 'En ligne',
    offline: 'Hors ligne',
    syncing: 'Synchronisation ({{count}})',
    offlineQueued: 'Hors ligne ({{count}} en file)',
    noLocationSelected: 'Aucun établissement sélectionné',
    deadLetterCashBadge_one: '{{count}} vente en espèces non envoyée',
    deadLetterCashBadge_other: '{{count}} ventes en espèces non envoyées',
    deadLetterCashTitle: 'Commandes en espèces non envoyées',
    deadLetterCashBody:
      "{{count}} commande(s) payée(s) en espèces hors ligne n'ont pas pu être envoyées après 3 tentatives et doivent être vérifiées par un gérant : {{details}}",
    deadLetterCashItem: 'Commande {{key}} ({{amount}}) : {{reason}}',
    deadLetterRetryAll: 'Tout réessayer',
    deadLetterDismissAll: 'Ignorer',
  },
  loading: 'Chargement...',
} satisfies LocaleDictionary['nav'];
