/*
 * Spanish wording for the sign-in, code check, business entry and location screens, exported as
 * one nested object that the Spanish dictionary takes in under `auth`.
 */
import type { PartialDictionary } from '../types';

/**
 * `{{seconds}}` is filled at lookup time, so 30 reads "Reenviar en 30 s"; the placeholder name
 * must stay untranslated.
 */
export default {
  login: {
    sendCode: 'Enviar código de verificación',
    usPrivacy: 'Privacidad (EE. UU.)',
  },
  verifyOtp: {
    resendCode: 'Reenviar código',
    resendIn: 'Reenviar en {{seconds}} s',
    codeExpiredTitle: 'Código vencido',
  },
  enterBusiness: {
    title: 'Acceso al negocio',
    businessIdPlaceholder: 'ID de negocio (ej. BIZ-123)',
    verifyAndContinue: 'Verificar y continuar',
    signOut: 'Cerrar sesión',
  },
  selectLocation: {
    title: 'Seleccionar ubicación',
    clearCartTitle: 'Vaciar carrito',
  },
} satisfies PartialDictionary['auth'];
