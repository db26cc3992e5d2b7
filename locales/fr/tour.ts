import type { LocaleDictionary } from '../types';
import common from './common';
import dispatch from './dispatch';
import nav from './nav';
import orders from './orders';
import payments from './payments';
import pos from './pos';
import reports from './reports';
import settings from './settings';

// Lessons take the names of buttons, tabs and statuses from where these have them.
const { tabs } = nav;
const { dineIn, delivery } = common.fulfillment;
const { statuses } = common;
const { completeOrder } = orders.detail.actions;
const { driverShiftsAndCash, printDriverRapport } = dispatch.actions;
const { today, yesterday, last7, from, to } = reports.datePresets;
const { closeShift } = reports.sales;
const { clockOut, sectionTitle: workHours } = settings.workHours;
const charge = pos.cart.charge.replace(' {{amount}}', '');

export default {
  ui: {
    stepOf: 'Étape {{current}} sur {{total}}',
    moduleOf: 'Module {{current}} sur {{total}}',
    exit: 'Quitter',
    back: 'Retour',
    next: 'Suivant',
    finish: 'Terminer',
    tryIt: 'Essayez !',
    done: 'Parfait !',
    actionCompleted: 'Bien joué ! On continue...',
    closeAria: 'Fermer la Formation Guidée',
    masteredBadge: 'Maîtrisé',
    interactiveTag: 'Mini-Sim',
    liveActionTag: 'Action Live',
    quizTag: 'Quiz Rapide',
    celebrationTitleFull: 'Formation POS Maîtrisée !',
    celebrationTitleModule: 'Module Terminé !',
    celebrationSubtitleFull:
      'Vous maîtrisez les 6 parcours du POS : de la prise de commande à la clôture du service.',
    celebrationSubtitleModule:
      'Vous maîtrisez « {{module}} ». Lancez un autre module à tout moment depuis Paramètres.',
    celebrationScore: '{{done}} sur {{total}} Modules Maîtrisés',
    backToSettings: 'Retour aux Paramètres',
    goToPosMenu: 'Aller au Menu POS',
  },
  hub: {
    title: 'Académie de Formation POS',
    subtitle: "Des repères à l'écran et de courtes simulations pour chaque tâche réelle du POS.",
    fullCta: 'Lancer la Formation Complète (6 Modules)',
    resumeCta: 'Reprendre la Formation Complète',
    replayFullCta: 'Refaire la Formation Complète',
    progressLabel: 'Progression de Formation',
    masteredCount: '{{done}}/{{total}} Modules Maîtrisés',
    resetBtn: 'Réinitialiser',
    resetToastTitle: 'Progression Réinitialisée',
    resetToastMsg: 'Les 6 modules de formation sont prêts pour un nouveau départ.',
    moduleCompleted: 'Maîtrisé',
    startModule: 'Démarrer',
    replayModule: 'Refaire',
    stepsCount: '{{count}} étapes',
  },
  modules: {
    ordersCreate: {
      title: '1. Créer des Commandes',
      shortTitle: 'Créer',
      description:
        'Choisissez le type de commande et le client, parcourez le menu, réglez les options, puis enregistrez ou encaissez.',
      duration: '2 min',
    },
    payments: {
      title: '2. Paiements & Partage',
      shortTitle: 'Paiements',
      description:
        'Encaissez espèces et cartes, partagez une addition, envoyez une commande impayée et encaissez-la plus tard.',
      duration: '2 min',
    },
    ordersUpdate: {
      title: '3. Modifier & Statuts',
      shortTitle: 'Modifier',
      description:
        'Reprenez les commandes enregistrées, filtrez par statut, suivez la cuisine et sachez quand une commande est modifiable.',
      duration: '2 min',
    },
    cancelRefund: {
      title: '4. Annuler & Rembourser',
      shortTitle: 'Remboursements',
      description:
        "Déverrouillez avec le mot de passe administrateur et voyez l'effet d'une annulation ou d'un remboursement.",
      duration: '1 min',
    },
    dispatch: {
      title: '5. Dispatch Livraison',
      shortTitle: 'Dispatch',
      description:
        'Attendez la cuisine, assignez les livreurs, gérez changements et retours, et réglez leur caisse.',
      duration: '2 min',
    },
    closeShift: {
      title: '6. Clôture & Pointage',
      shortTitle: 'Clôture',
      description:
        'Lisez les trois sections de rapports, clôturez les commandes des jours précédents et pointez votre départ.',
      duration: '2 min',
    },
  },
  steps: {
    create1Type: {
      badge: 'Créer Commandes',
      title: 'Commencez par le Type et le Client',
      content: `Choisissez le type de commande avant d'ajouter des articles. « ${dineIn} » demande un numéro de table, « ${delivery} » un client.`,
      h1: `« ${dineIn} » : numéro de table requis pour encaisser`,
      h2: `« ${delivery} » : client avec téléphone et adresse`,
      h3: 'Saisissez 3+ caractères pour trouver un client',
    },
    create2Browse: {
      badge: 'Pratique Live',
      title: 'Trouvez les Plats par Catégorie',
      content: 'Choisissez une catégorie au-dessus du menu pour ne voir que ses plats.',
      actionPrompt: 'Touchez la barre des catégories et choisissez-en une.',
      h1: `Choisissez « ${common.all} » pour revoir le menu entier`,
      h2: 'Cherchez par nom, ou touchez un régime pour réduire la liste',
    },
    create3Modifiers: {
      badge: 'Personnalisation',
      title: 'Adaptez Chaque Plat au Client',
      content:
        'Touchez un plat à options pour choisir la portion et les extras, ajouter une note pour la cuisine et fixer la quantité.',
      h1: 'Choisissez chaque option obligatoire du plat',
      h2: 'La cuisine voit vos instructions spéciales',
      h3: "Touchez le crayon d'une ligne pour la modifier",
    },
    create4Finish: {
      badge: 'Deux Options',
      title: 'Encaissez Maintenant ou Plus Tard',
      content: `« ${charge} » ouvre le paiement. « ${common.save} » met la commande de côté dans ${tabs.saved}, pour servir d'abord le client suivant.`,
      h1: 'Une commande enregistrée reste impayée',
      h2: `« ${common.save} » fonctionne hors ligne : envoi au retour du réseau`,
      h3: `« ${common.cancel} » vide le panier après confirmation`,
    },
    pay1Methods: {
      badge: 'Encaissement',
      title: 'Les Modes de Paiement',
      content:
        'Zorvanik POS accepte les espèces, la carte sur le lecteur et la carte saisie à la main, seules ou combinées.',
      h1: 'Les espèces fonctionnent hors ligne : envoi au retour du réseau',
      h2: 'Les deux paiements par carte nécessitent le réseau',
      h3: "Pas d'espèces pour les commandes en livraison",
    },
    pay2Split: {
      badge: 'Mini-Simulation',
      title: "Partagez l'Addition ou Encaissez Plus Tard",
      content: "Réglez ce ticket d'exercice en espèces et par carte, ou envoyez-le impayé en cuisine.",
      h1: 'Un paiement mixte se valide quand il ne reste rien à payer',
      h2: `« ${payments.payLater} » : seulement avant le premier paiement`,
    },
    pay3Collect: {
      badge: 'Tickets Impayés',
      title: 'Encaissez les Commandes Impayées',
      content: `Les commandes impayées ont un bouton de paiement dans ${tabs.orders}. Touchez-le quand le client paie.`,
      h1: 'Encaisser une commande impayée nécessite le réseau',
      h2: 'Carte saisie : débitée seulement à la fin de la commande',
      h3: 'Ajoutez alors un pourboire : 10%, 15%, 20% ou autre',
    },
    update1Saved: {
      badge: 'File de Brouillons',
      title: 'Reprenez les Commandes Enregistrées',
      content: `L'onglet ${tabs.saved} liste vos commandes mises de côté, la plus récente d'abord. Le bouton vert en remet une dans le panier, où vous la modifiez et l'encaissez.`,
      h1: 'Elles sont impayées et pas encore en cuisine',
      h2: 'Trouvez-les par numéro, nom ou téléphone du client',
      h3: "La commande reprise remplace le panier : terminez-le d'abord",
    },
    update2Rules: {
      badge: 'Pratique Live',
      title: 'Cette Commande Est-Elle Encore Modifiable ?',
      content:
        "Les onglets de statut filtrent la liste. Une commande ouverte est modifiable tant qu'elle est impayée ; une fois payée, ses articles sont verrouillés.",
      actionPrompt: 'Touchez un onglet de statut pour filtrer les commandes.',
      h1: 'Remettez une commande impayée au panier pour la modifier',
      h2: "Une commande terminée n'est plus modifiable, mais remboursable",
    },
    update3Status: {
      badge: 'Cycle Cuisine',
      title: 'Suivez les Commandes en Cuisine',
      content: 'Ouvrez une commande et choisissez son statut suivant au fil du travail en cuisine.',
      h1: `${statuses.pending} -> ${statuses.inProcess} -> ${statuses.ready} -> ${statuses.done}`,
      h2: `« ${completeOrder} » débite aussi la carte pré-autorisée`,
      h3: `Si ce débit échoue, la commande repasse à « ${statuses.ready} »`,
    },
    update4Quiz: {
      badge: 'Quiz Rapide',
      title: 'Modifiable ou Verrouillée ?',
      content: 'Trois tickets, une question : la commande est-elle encore modifiable ?',
    },
    refund1Auth: {
      badge: 'Contrôle Manager',
      title: 'Déverrouillez Annulation et Remboursement',
      content:
        "Annuler ou rembourser demande le mot de passe administrateur de l'établissement. Ouvrez la commande, choisissez l'action et saisissez-le.",
      h1: 'Un mot de passe incorrect ne change rien',
      h2: "L'audit montre le paiement et les deux statuts",
      h3: 'Il indique aussi les espèces à rendre au client',
    },
    refund2Outcomes: {
      badge: 'Explorateur',
      title: "Voyez Où Va l'Argent",
      content:
        "L'effet d'une annulation ou d'un remboursement dépend du paiement. Touchez un type de paiement pour voir le résultat.",
    },
    dispatch1Gate: {
      badge: 'Verrou Cuisine',
      title: "La Cuisine Commence d'Abord",
      content:
        "Une livraison ne part avec un livreur que si la cuisine l'a commencée. Choisissez l'étape en cuisine, puis essayez d'expédier.",
    },
    dispatch2Assign: {
      badge: 'Pratique Live',
      title: 'Choisissez les Commandes, Puis un Livreur',
      content:
        'Sélectionnez une ou plusieurs commandes à gauche, puis touchez un livreur à droite pour les assigner.',
      actionPrompt: 'Touchez un onglet de flotte pour filtrer les livreurs.',
      h1: 'Les livreurs internes sont les vôtres, les mutualisés sont partagés',
      h2: 'Un livreur hors ligne ne peut rien recevoir',
    },
    dispatch3Manage: {
      badge: 'Flotte Live',
      title: 'Réassigner, Désassigner, Retour',
      content:
        'Confiez une commande à un autre livreur, retirez-la au sien ou marquez un livreur comme revenu.',
      h1: 'Pour réassigner, touchez le nouveau livreur à droite',
      h2: `Une commande désassignée repasse à « ${dispatch.orderStatus.pending} »`,
      h3: `« ${dispatch.driverCard.returned} » marque les commandes du livreur comme livrées`,
    },
    dispatch4Cash: {
      badge: 'Caisse Livreurs & COD',
      title: 'Réglez la Caisse des Livreurs',
      content: `« ${driverShiftsAndCash} » compare les espèces détenues et les gains, et montre qui doit à qui.`,
      h1: "Terminez ou désassignez d'abord toutes les livraisons",
      h2: 'Le fond initial et les dépôts coffre sont comptés',
      h3: `« ${printDriverRapport} » : le rapport du quart sur papier 80mm`,
    },
    shift1Reports: {
      badge: 'Pratique Live',
      title: 'Explorez les Trois Vues de Rapports',
      content: 'Consultez ventes, livreurs et audit des livraisons pour la période choisie.',
      actionPrompt: "Touchez une section de rapports pour l'ouvrir.",
      h1: `« ${today} », « ${yesterday} » et « ${last7} » : d'un seul appui`,
      h2: `Utilisez « ${from} » et « ${to} » pour toute autre période`,
    },
    shift2Close: {
      badge: 'Garde-Fous',
      title: 'Clôturez le Service Sans Rien Perdre',
      content: `« ${closeShift} » archive les commandes restées ouvertes des jours précédents et protège les paiements et livraisons inachevés, comme le montrent ces cas :`,
    },
    shift3Clockout: {
      badge: 'Fin de Service',
      title: 'Vérifiez vos Heures et Pointez',
      content: `« ${workHours} », dans ${tabs.settings}, montre vos heures du jour et de la semaine. Touchez « ${clockOut} » à la fin du service.`,
      h1: 'Au-delà de 40 heures par semaine : heures supp.',
      h2: `« ${clockOut} » clôture les commandes terminées et montre le rapport`,
      h3: "Pointez l'arrivée à moins de 100 m du restaurant",
    },
  },
  interactives: {
    splitPayment: {
      ticketLabel: 'Ticket #1042',
      totalLabel: 'Total',
      dueLabel: 'Reste Dû',
      splitTab: 'Paiement Mixte',
      payLaterTab: 'Payer Plus Tard',
      addCash: '+$10.00 Espèces',
      addCard: '+$14.50 Carte',
      cashChip: '$10.00 Espèces',
      cardChip: '$14.50 Carte',
      intentReleasedNote:
        "Le paiement par carte que vous avez retiré n'a jamais été débité et a été annulé automatiquement.",
      processBtn: 'Valider le Paiement',
      processLockedHint: "Payez jusqu'à un reste dû de $0.00",
      paidSuccess: 'Payé : le reçu 80mm est imprimé. Le tiroir-caisse reste fermé.',
      tryAgain: 'Recommencer',
      payLaterTitle: 'Envoyer Impayée en Cuisine',
      payLaterBody: `Le même ticket de $24.50 part directement en cuisine et reste impayé dans ${tabs.orders}, à encaisser au retrait ou à la livraison.`,
      payLaterBtn: 'Confirmer Payer Plus Tard ($24.50)',
      payLaterSuccess: 'Envoyée en cuisine et marquée impayée, à encaisser plus tard.',
    },
    updateQuiz: {
      masteryLabel: '{{score}}/3 Maîtrisés',
      masteredAll: '3/3 Maîtrisés !',
      canEditBtn: 'Modifiable',
      lockedBtn: 'Verrouillée',
      correctTag: 'Exact !',
      wrongTag: 'Pas tout à fait',
      nextTicket: 'Ticket Suivant',
      replayQuiz: 'Refaire le Quiz',
      q1Title: 'Commande #4018 · Brouillon Enregistré',
      q1Meta: 'De passage · Sauvegardés · Impayée',
      q1Explain: `Les commandes de l'onglet ${tabs.saved} sont impayées et provisoires. Une fois reprises, elles reviennent au panier, où vous les modifiez librement.`,
      q2Title: 'Commande #4022 · Livraison à Payer',
      q2Meta: 'En cours · Commandes · Impayée',
      q2Explain:
        "Une commande à payer, ni terminée, ni annulée, ni remboursée, peut revenir au panier et être modifiée tant qu'elle n'est pas encaissée.",
      q3Title: 'Commande #4025 · À Emporter, Payée',
      q3Meta: 'Prête · Commandes · Payée (Stripe M2)',
      q3Explain:
        "Les articles d'une commande payée sont verrouillés pour protéger le paiement et la comptabilité. Pour la refaire, remboursez-la et annulez-la avec le mot de passe administrateur.",
    },
    cancelRefund: {
      statusLabel: 'Statut Final',
      moneyLabel: 'Argent / Stripe',
      noteLabel: 'Caisse & Livreur',
      tabCapturedCard: 'Carte Capturée',
      tabKeyedInHold: 'Pré-Auto Manuelle',
      tabPaidCash: 'Payée en Espèces',
      tabUnpaid: 'Impayée',
      capturedCardStatus: 'Remboursée',
      capturedCardMoney:
        'Le remboursement complet passe automatiquement par le compte de paiement connecté du marchand.',
      capturedCardNote:
        "Aucun argent ne sort de la caisse, et l'assignation du livreur est annulée automatiquement.",
      keyedInHoldStatus: 'Annulée',
      keyedInHoldMoney: 'La pré-autorisation de la carte est libérée (annulée) aussitôt.',
      keyedInHoldNote:
        "Le paiement n'a jamais été débité : aucun argent ne sort de la caisse et le livreur est libéré automatiquement.",
      paidCashStatus: 'Annulée',
      paidCashMoney: 'Vous rendez la somme exacte en espèces, prise dans la caisse.',
      paidCashNote:
        "Une commande déjà terminée est marquée comme retournée, et l'ajustement de caisse figure dans l'audit.",
      unpaidStatus: 'Annulée',
      unpaidMoney:
        "$0.00 à rembourser : le processeur de paiement n'est pas appelé et il n'y a rien à rendre en espèces.",
      unpaidNote: 'Le ticket se ferme et disparaît des écrans cuisine et dispatch.',
    },
    dispatchGate: {
      ticketLabel: 'Livraison #4031 · 742 Oak St · $38.40',
      kitchenStatusLabel: "Touchez l'Étape en Cuisine :",
      statusPending: 'En attente',
      statusInProcess: 'En préparation',
      statusReady: 'Prête',
      lockedBtn: 'Dispatch Verrouillé (Cuisine En Attente)',
      unlockedBtn: 'Expédier au Livreur Disponible',
      dispatchedBtn: 'Expédiée ! Livreur en Route',
      lockedReason:
        "La cuisine n'a pas commencé cette commande : passez-la d'abord à « En préparation » ou « Prête ».",
      unlockedHint: "La cuisine est lancée : vous pouvez toucher le bouton bleu d'expédition.",
      dispatchedSuccess: 'La commande a été assignée une fois commencée en cuisine.',
    },
    closeShiftGuards: {
      promptLabel: "Touchez un cas pour voir ce qu'en fait la clôture :",
      chipPriorDone: 'Terminée Hier',
      chipUncapturedHold: 'Pré-Auto Active',
      chipActiveDelivery: 'Livraison Active',
      chipOpenDriver: 'Quart Livreur',
      badgeArchived: 'Archivée',
      badgeAutoProtected: 'Auto-Protégée',
      badgeSettleDispatch: 'Régler au Dispatch',
      priorDoneTitle: 'Commandes Antérieures à Clôturer',
      priorDoneBody: `Chacune a sa case à cocher ; « ${common.selectAll} » laisse de côté les impayées. La clôture archive les commandes choisies et laisse celles d'aujourd'hui intactes.`,
      uncapturedHoldTitle: 'Carte Saisie en Attente de Capture',
      uncapturedHoldBody:
        'La clôture ignore ces commandes : ni la pré-autorisation ni son pourboire ne sont jamais perdus.',
      activeDeliveryTitle: 'Livraison Assignée ou en Route',
      activeDeliveryBody: `La commande reste ouverte jusqu'à sa livraison ou son retour en file dans ${tabs.dispatch}.`,
      openDriverTitle: 'Caisse Livreur Non Réglée',
      openDriverBody: `La clôture archive seulement les anciennes commandes. Elle signale les quarts livreur ouverts avec un lien vers « ${reports.tabs.drivers} » ; leurs espèces (COD) se règlent dans ${tabs.dispatch}.`,
    },
  },
} satisfies LocaleDictionary['tour'];
