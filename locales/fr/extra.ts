import type { ExtraTexts } from '../types';

export default {
  failure: {
    offline: 'pas de connexion',
    unanswered: 'le serveur ne répond pas',
  },
  outbox: {
    notStored:
      "La commande n'a pas pu être enregistrée sur cet appareil. Le panier et les paiements saisis sont inchangés.",
    unreadable:
      "Les commandes en attente sur cet appareil n'ont pas pu être lues. Une copie est conservée sur l'appareil.",
    mergedOrder:
      'La commande {{code}} a aussi été modifiée à une autre caisse. Elle réunit maintenant les plats des deux : vérifiez-la.',
    tooLate:
      'La commande {{code}} était déjà payée. Ce qui a été changé ici est arrivé trop tard : {{changes}}.',
    placedApart:
      "La commande {{code}} a été payée ou annulée à une autre caisse. Les plats qui n'ont plus pu y être ajoutés forment maintenant la commande {{apart}}.",
    soldApart:
      'La commande {{code}} a été modifiée à une autre caisse. Ce qui a été payé ici en espèces est maintenant la commande {{apart}}. Les mêmes plats sont peut-être encore dans la commande {{code}} : vérifiez-la.',
  },
  checkout: {
    notCaptured:
      "Le paiement par carte n'est pas encore capturé. Une nouvelle tentative aura lieu automatiquement.",
  },
  payment: {
    backspace: 'Effacer le dernier chiffre',
    feesMissing: 'En attente des frais de carte',
    releasing: 'Libération des paiements par carte...',
    removeTender: 'Retirer ${{amount}} {{method}}',
    notReleased: 'Pas encore libéré',
    notReleasedTitle: 'Paiement par carte non libéré',
    notReleasedText: 'La carte est peut-être encore débitée. Veuillez réessayer.',
    calledOff: "Cette commande est déjà payée ou annulée. N'encaissez plus rien.",
    begunHeld: "Un paiement par carte annulé de {{payment}} n'est pas encore libéré.",
    tooMuchText:
      'Le montant dû est maintenant de ${{owed}}, mais ${{taken}} ont été encaissés. Retirez un paiement, puis encaissez le nouveau montant.',
    cardFirstTitle: "Retirez d'abord le paiement par carte",
    cardFirstText: 'Sans cela, on ne peut pas savoir si cette commande est déjà payée.',
    leftHeldText:
      'Encore bloqué sur la carte : {{payments}}. Le montant sera libéré automatiquement dès que la connexion le permettra.',
    mayBePaidText:
      "Cette commande est peut-être déjà payée : vérifiez dans Commandes avant de l'encaisser à nouveau.",
    alreadyPaidTitle: 'Déjà payé',
    alreadyPaidText:
      "Ces paiements par carte appartiennent à une commande enregistrée et payée. Cherchez-la dans Commandes avant d'encaisser à nouveau.",
    giveBackTitle: 'Rembourser le client ?',
    giveBackText:
      "Déjà débité : {{payments}}. Si vous remboursez, l'argent sera rendu sur la carte et la commande restera impayée.",
    giveBackOnlyText: "Déjà débité : {{payments}}. Si vous remboursez, l'argent sera rendu sur la carte.",
    giveBack: 'Rembourser',
    keep: 'Garder le paiement',
    cartPaidText:
      "La commande du panier a été enregistrée et payée par carte avant l'interruption. Le panier est maintenant vide.",
    cashPaidText:
      'La commande {{code}} a bien été payée en espèces. Reçu : {{received}}. À rendre : {{change}}.',
    maybeRecorded:
      "On ne sait pas encore si ce paiement a été enregistré. Touchez à nouveau « {{action}} » avant de rendre de l'argent.",
    settling: "Vérification d'un paiement par carte...",
    notSettledTitle: 'Paiement par carte à vérifier',
    notSettledText:
      "Le client a peut-être déjà payé cette commande par carte. Cela ne peut être vérifié qu'avec une connexion : réessayez dès qu'il y en a une.",
    givenBackTitle: 'Paiement par carte remboursé',
    givenBackText:
      "Remboursé sur la carte : {{payments}}. Aucune commande n'a été enregistrée pour ce paiement. Si le client a déjà ses plats, vérifiez qu'ils ont été payés autrement.",
  },
  cart: {
    timeRequired: 'Choisissez une heure, ou touchez « Immédiat ».',
    timeOver: "L'heure choisie est passée. Choisissez-en une autre, ou touchez « Immédiat ».",
    paidStays: 'Cette commande est déjà payée et reste donc en place. Seul le panier a été vidé.',
    notCancelledTitle: 'Commande non annulée',
    notCancelledText:
      'La commande {{code}} est toujours active et la cuisine la prépare peut-être : {{error}}',
    emptyCartOnly: 'Vider seulement le panier',
    replaceTitle: 'Remplacer le panier ?',
    replaceText: 'Des plats du panier seront perdus si cette commande les remplace.',
    replace: 'Remplacer',
  },
  customers: {
    remove: 'Retirer le client de la commande',
    notOnMenuTitle: 'Plus à la carte',
    notOnMenu: 'Non repris dans la commande : {{dishes}}',
    notSaved: 'Client non enregistré',
    addressNotSaved: 'Adresse non enregistrée',
  },
  report: {
    noPayments: 'Impossible de charger les paiements du jour.',
    noDriver: 'Non assigné',
    allDeliveries: 'Toutes',
    unpaidLeftOut_one:
      "{{count}} commande n'est pas payée. « {{selectAll}} » la laisse de côté ; cochez-la pour la clôturer quand même.",
    unpaidLeftOut_other:
      '{{count}} commandes ne sont pas payées. « {{selectAll}} » les laisse de côté ; cochez-en une pour la clôturer quand même.',
  },
  signIn: {
    noBusinesses:
      "Aucune entreprise n'est accessible sur ce POS avec {{email}}. Adressez-vous à votre gérant.",
    noMail: "Le serveur de messagerie n'envoie rien à cette adresse. Contactez votre administrateur.",
    codeStillGood:
      'Le dernier code reçu est toujours valable. Saisissez-le, ou demandez-en un autre plus tard.',
    businessesFailed: 'Impossible de charger vos entreprises.',
    deviceFull:
      "Le stockage de cet appareil est plein : le POS ne peut pas retenir qui travaille où. Libérez de l'espace, puis reconnectez-vous.",
  },
  fleet: {
    alreadySettled: 'Ce quart est déjà réglé. Il ne reste rien à payer ni à encaisser.',
    amountTooHigh: 'Un montant ne peut pas dépasser {{amount}}.',
    givenMeanwhile: '{{driver}} a reçu cette commande entre-temps.',
    noProfile:
      "Le livreur sélectionné n'a pas encore de profil de livreur actif. Configurez-le avant l'expédition.",
    notKnownSettled:
      'Sans réponse, on ne sait pas encore si le quart est réglé. Confirmez à nouveau pour le savoir.',
    driversNotLoaded: 'Impossible de charger les livreurs.',
    shiftsNotLoaded: "Les quarts des livreurs n'ont pas pu être chargés. Ils s'afficheront d'eux-mêmes.",
    stillOut: '{{driver}} a encore une livraison en cours.',
    cardsHeld:
      "À terminer d'abord : {{codes}}. La carte n'est pas encore débitée, et un pourboire ajouté plus tard n'entre pas dans ce règlement.",
    tipByHandTitle: 'Pourboire à remettre en main propre',
    tipByHand:
      'Le quart de {{driver}} est déjà réglé. Remettez-lui vous-même le pourboire de la commande {{code}} : {{amount}}.',
  },
  vehicles: {
    car: 'Voiture',
    bicycle: 'Vélo',
    bike: 'Vélo',
    scooter: 'Scooter',
    motorcycle: 'Moto',
    van: 'Camionnette',
  },
  printJob: {
    hiddenBytes: '+{{count}} octets',
  },
  orderList: {
    changedTitle: 'La commande a changé',
    statusNow: 'La commande {{code}} est maintenant : {{status}}.',
    alreadyPaid: 'La commande {{code}} est déjà payée.',
    otherDishes:
      "Quelqu'un d'autre a modifié la commande {{code}}. Ses plats et les vôtres sont maintenant dans le panier : vérifiez-les, puis continuez.",
    otherHandover:
      "Quelqu'un d'autre a modifié la commande {{code}} : {{changes}}. Vérifiez le panier, puis continuez.",
    restApart:
      "La commande {{code}} est déjà payée. Les plats qui n'ont plus pu y être ajoutés restent dans le panier, comme nouvelle commande.",
    cancelledApart:
      "La commande {{code}} a été annulée à une autre caisse. Ce qu'il y avait dans le panier est maintenant une nouvelle commande.",
    notLoaded: 'Impossible de charger les commandes',
    partGivenBack:
      'Remboursé sur la carte : {{payments}}. Les autres paiements de cette commande restent valables.',
    noAnswerTitle: 'Pas encore de réponse',
    maybeCompleted:
      "Le serveur n'a pas répondu : on ne sait pas encore si la commande {{code}} a été terminée. La liste le montrera dès le retour de la connexion.",
    notCancelledYet:
      "Le serveur n'a pas répondu : on ne sait pas encore si la commande a été annulée. Confirmez à nouveau pour le savoir.",
  },
  settingsTab: {
    channels: { production: 'production' },
    portRefused: 'Le port doit être un nombre de 1 à 65535.',
    noPackage: "Aucune adresse de téléchargement n'est configurée.",
    releaseHostRefused: 'Le serveur des versions a refusé de répondre ({{status}}).',
    onlyManagers: 'Seul un gérant peut changer le mode de paiement.',
    leaveOrders: '« {{action}} » les laisse ouvertes pour vos collègues.',
    ordersStayOpen_one: '{{count}} commande reste ouverte',
    ordersStayOpen_other: '{{count}} commandes restent ouvertes',
    whyOrdersStay:
      "Elles ne sont pas encore payées, sont en route, prévues pour plus tard ou viennent d'arriver.",
    cardsHeld:
      "Cartes pas encore débitées : {{codes}}. L'argent n'arrive que lorsque chacune de ces commandes est terminée.",
    whyOthersStay:
      "Les autres ne sont pas encore payées, sont en route, prévues pour plus tard ou viennent d'arriver.",
    clockedOut: 'Départ pointé !',
    ordersNotClosed: 'Commandes non clôturées',
    checkOrders: 'Votre départ est pointé. Regardez dans les commandes ce qui reste ouvert.',
    hoursNotLoaded: "Vos heures de travail n'ont pas pu être chargées.",
    modeNotChanged: 'Mode de paiement inchangé',
    notDownloaded: 'Téléchargement non lancé',
    switching: "Changement d'établissement...",
    scanningBluetooth: 'Recherche Bluetooth...',
    scanningUsb: 'Recherche USB...',
    discovering: 'Recherche...',
    pairing: 'Appairage...',
    pairingReader: 'Appairage du lecteur Stripe Terminal...',
    pairingHint:
      "Laissez le lecteur allumé et acceptez la demande d'appairage Bluetooth. La première fois peut prendre jusqu'à 15 secondes.",
    simulationNeedsTest:
      "Passez d'abord le mode de paiement Stripe en mode test pour utiliser des lecteurs simulés.",
  },
  cardReader: {
    locationNeeded: 'Localisation non autorisée',
    allowLocation:
      "Les lecteurs de cartes ne fonctionnent que si l'application peut utiliser la position de la tablette. Autorisez-la dans les paramètres de l'application, puis relancez la recherche.",
    turnOnLocation:
      'Les lecteurs de cartes ne fonctionnent que si la localisation de la tablette est activée. Activez-la dans les paramètres de la tablette, puis relancez la recherche.',
    openSettings: 'Ouvrir les paramètres',
  },
  signOut: {
    savedOrder: 'Enregistré',
    waitingTitle: 'Pas encore envoyé',
    waiting:
      "{{list}}\n\nTout cela reste sur cet appareil jusqu'à ce que quelqu'un de la même entreprise s'y reconnecte. Se déconnecter quand même ?",
    moreOrders_one: 'et {{count}} autre commande',
    moreOrders_other: 'et {{count}} autres commandes',
    cards_one: '{{count}} paiement par carte à régulariser',
    cards_other: '{{count}} paiements par carte à régulariser',
  },
  shell: {
    collapseSidebar: 'Réduire la barre latérale',
    expandSidebar: 'Développer la barre latérale',
    failedOrdersBadge_one: '{{count}} commande non envoyée',
    failedOrdersBadge_other: '{{count}} commandes non envoyées',
    failedOrdersTitle: 'Commandes non envoyées',
    failedOrdersBody:
      "{{count}} commande(s) hors ligne n'ont pas pu être envoyées après 3 tentatives et doivent être vérifiées par un gérant :\n\n{{details}}",
    cashPaidItem: 'Commande {{key}} ({{amount}}, payée en espèces) : {{reason}}',
  },
} satisfies ExtraTexts;
