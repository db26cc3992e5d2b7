import type { AuthError } from '@supabase/supabase-js';
import type { Translate } from '../../app/i18n/translate';
import { messageOf, textField } from '../../app/shared/fields';
import { showToast } from '../../app/store/toasts';
import type { TranslationKey } from '../../locales/types';

/** A browser and Android have words of their own for it. */
const isDeviceFull = (error: unknown): boolean =>
  textField(error, 'name') === 'QuotaExceededError' || /disk is full/i.test(messageOf(error));

/** Why a step of the sign-in failed. Each one writes to the device, and on a full one trying again is no use. */
export const explainStep = (error: unknown, t: Translate, otherwise: TranslationKey): string =>
  t(isDeviceFull(error) ? 'signIn.deviceFull' : otherwise);

/** The backend sends one code a minute to each account, whichever tablet asks. */
export const isTooSoon = ({ status, message }: Pick<AuthError, 'status' | 'message'>): boolean =>
  status === 429 || message.includes('rate limit');

export function tellTooSoon(t: Translate): void {
  showToast('error', t('auth.login.tooManyAttemptsTitle'), t('signIn.codeStillGood'));
}
