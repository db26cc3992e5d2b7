import type { PartialDictionary } from '../types';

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
    offlineQueued: 'Hors ligne ({{count}} en file)',
    deadLetterCashItem: 'Commande {{key}} ({{amount}}) : {{reason}}',
    deadLetterDismissAll: 'Ignorer',
  },
} satisfies PartialDictionary['nav'];
