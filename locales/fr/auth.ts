import type { PartialDictionary } from '../types';

export default {
  login: {
    title: 'Connexion POS',
    sendCode: 'Envoyer le code de vérification',
    usPrivacy: 'Confidentialité (É.-U.)',
  },
  verifyOtp: {
    didntReceive: "Vous n'avez pas reçu le code ?",
    resendCode: 'Renvoyer le code',
    resendIn: 'Renvoyer dans {{seconds}} s',
  },
  enterBusiness: {
    title: "Accès à l'entreprise",
    businessIdPlaceholder: "ID d'entreprise (ex. BIZ-123)",
    verifyAndContinue: 'Vérifier et continuer',
    signOut: 'Se déconnecter',
  },
  selectLocation: {
    title: 'Sélectionner un établissement',
    clearCartTitle: 'Vider le panier',
  },
} satisfies PartialDictionary['auth'];
