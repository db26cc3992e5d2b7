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

type Refusal = Pick<AuthError, 'status' | 'message'>;

/** The project's codes for this hour are used up, so none was sent. */
export const isUsedUp = ({ message }: Refusal): boolean => message.includes('rate limit');

/** The backend sends one code a minute to each account, whichever tablet asks. */
export const isTooSoon = (refusal: Refusal): boolean => refusal.status === 429 && !isUsedUp(refusal);

export function tellTooSoon(t: Translate): void {
  showToast('error', t('auth.login.tooManyAttemptsTitle'), t('signIn.codeStillGood'));
}

export function tellUsedUp(t: Translate): void {
  showToast('error', t('auth.login.tooManyAttemptsTitle'), t('auth.login.tooManyAttemptsMessage'));
}
