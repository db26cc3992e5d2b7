import type { PartialDictionary } from '../types';

export default {
  ui: {
    stepOf: 'Étape {{current}} sur {{total}}',
    exit: 'Quitter',
    back: 'Retour',
    next: 'Suivant',
    finish: 'Terminer',
    tryIt: 'Essayez !',
    done: 'Parfait !',
    closeAria: 'Fermer la Formation Guidée',
    interactiveTag: 'Mini-Sim',
    liveActionTag: 'Action Live',
    quizTag: 'Quiz Rapide',
    celebrationTitleModule: 'Module Terminé !',
    celebrationScore: '{{done}} sur {{total}} Modules Maîtrisés',
    backToSettings: 'Retour aux Paramètres',
  },
  hub: {
    title: 'Académie de Formation POS',
    fullCta: 'Lancer la Formation Complète (6 Modules)',
    resumeCta: 'Reprendre la Formation Complète',
    progressLabel: 'Progression de Formation',
    resetBtn: 'Réinitialiser',
    moduleCompleted: 'Maîtrisé',
    startModule: 'Démarrer',
    stepsCount: '{{count}} étapes',
  },
  modules: {
    ordersCreate: {
      title: '1. Créer des Commandes',
      shortTitle: 'Créer',
      duration: '2 min',
    },
    payments: {
      title: '2. Paiements & Partage',
      shortTitle: 'Paiements',
      duration: '2 min',
    },
    ordersUpdate: {
      title: '3. Modifier & Statuts',
      shortTitle: 'Modifier',
      duration: '2 min',
    },
    cancelRefund: {
      title: '4. Annuler & Rembourser',
      shortTitle: 'Remboursements',
      duration: '1 min',
    },
    dispatch: {
      title: '5. Dispatch Livraison',
      shortTitle: 'Dispatch',
      duration: '2 min',
    },
    closeShift: {
      title: '6. Clôture & Pointage',
      shortTitle: 'Clôture',
      duration: '2 min',
    },
  },
  steps: {
    create1Type: {
      badge: 'Créer Commandes',
    },
    create2Browse: {
      badge: 'Pratique Live',
    },
    create3Modifiers: {
      badge: 'Personnalisation',
    },
    create4Finish: {
      badge: 'Deux Options',
    },
    pay1Methods: {
      badge: 'Encaissement',
    },
    pay2Split: {
      badge: 'Mini-Simulation',
    },
    pay3Collect: {
      badge: 'Tickets Impayés',
    },
    update1Saved: {
      badge: 'File de Brouillons',
    },
    update2Rules: {
      badge: 'Pratique Live',
    },
    update3Status: {
      badge: 'Cycle Cuisine',
    },
    update4Quiz: {
      badge: 'Quiz Rapide',
    },
    refund1Auth: {
      badge: 'Contrôle Manager',
    },
    refund2Outcomes: {
      badge: 'Explorateur',
    },
    dispatch1Gate: {
      badge: 'Verrou Cuisine',
    },
    dispatch2Assign: {
      badge: 'Pratique Live',
    },
    dispatch3Manage: {
      badge: 'Flotte Live',
    },
    dispatch4Cash: {
      badge: 'Caisse Livreurs & COD',
    },
    shift1Reports: {
      badge: 'Pratique Live',
    },
    shift2Close: {
      badge: 'Garde-Fous',
    },
    shift3Clockout: {
      badge: 'Fin de Service',
    },
  },
  interactives: {
    splitPayment: {
      ticketLabel: 'Ticket #1042',
      totalLabel: 'Total',
      dueLabel: 'Reste Dû',
      splitTab: 'Paiement Mixte',
      payLaterTab: 'Payer Plus Tard',
      addCash: '+10,00 $ Espèces',
      processBtn: 'Valider le Paiement',
    },
    updateQuiz: {
      canEditBtn: 'Modifiable',
      lockedBtn: 'Verrouillée',
      wrongTag: 'Pas tout à fait',
    },
    cancelRefund: {
      tabCapturedCard: 'Carte Capturée',
      tabKeyedInHold: 'Pré-Auto Manuelle',
      tabUnpaid: 'Impayée',
      capturedCardStatus: 'Remboursée',
      keyedInHoldStatus: 'Annulée',
      paidCashStatus: 'Annulée',
      unpaidStatus: 'Annulée',
    },
    dispatchGate: {
      statusPending: 'En attente',
      statusInProcess: 'En préparation',
      statusReady: 'Prête',
      lockedBtn: 'Dispatch Verrouillé (Cuisine En Attente)',
    },
    closeShiftGuards: {
      chipUncapturedHold: 'Pré-Auto Active',
      badgeArchived: 'Archivée',
      badgeAutoProtected: 'Auto-Protégée',
      badgeSettleDispatch: 'Régler au Dispatch',
    },
  },
} satisfies PartialDictionary['tour'];
