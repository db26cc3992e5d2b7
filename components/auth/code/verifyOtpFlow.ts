import type { AuthError } from '@supabase/supabase-js';
import { fetchLocationsForBusiness } from '../../../app/data/restaurant/locations';
import type { I18nContextValue } from '../../../app/i18n/I18nContext';
import {
  enterOnlyBusiness,
  type AuthenticatedRoute,
} from '../../../app/providers/session/authenticatedRoute';
import type { SessionContextValue } from '../../../app/providers/SessionProvider';
import type { TenantScopeContextValue } from '../../../app/providers/TenantScope';
import { tellFailure } from '../../../app/services/failure';
import { isSignInWritten, supabase } from '../../../app/services/supabase/client';
import { isUnanswered } from '../../../app/services/supabase/errors';
import { showToast } from '../../../app/store/toasts';
import { startAt } from '../startAt';

export const OTP_LENGTH = 6;
const CODE_LIFE_MS = 5 * 60_000;

interface VerifyOtp {
  code: string;
  email: string;
  /** When the last code was sent. */
  sentAt: number;
  setLoading: (loading: boolean) => void;
  startOver: () => void;
  resolveUserBusinesses: SessionContextValue['resolveUserBusinesses'];
  setActiveRestaurant: TenantScopeContextValue['setActiveRestaurant'];
  t: I18nContextValue['t'];
}

type Refusal = 'expired' | 'invalid' | 'other';

/** The backend has one message for both a mistyped and an expired code; then the code's age tells them apart. */
function judgeRefusal(message: string, codeAgeMs: number): Refusal {
  const saysExpired = message.includes('expired');
  const saysInvalid = message.includes('invalid');
  if (saysExpired && saysInvalid) return codeAgeMs > CODE_LIFE_MS ? 'expired' : 'invalid';
  if (saysExpired) return 'expired';
  return saysInvalid ? 'invalid' : 'other';
}

/** Signs the user in with the code and opens the first screen; false when there was no answer to the code. */
export async function verifyOtpFlow(entry: VerifyOtp): Promise<boolean> {
  const { code, email, setLoading, t } = entry;
  if (code.length !== OTP_LENGTH) {
    showToast('error', t('auth.verifyOtp.incompleteCodeTitle'), t('auth.verifyOtp.incompleteCodeMessage'));
    return true;
  }
  setLoading(true);
  let isAnswered = true;
  try {
    const { data, error } = await supabase.auth.verifyOtp({ email, token: code, type: 'email' });
    isAnswered = !isUnanswered(error);
    if (error) refuse(entry, error);
    else {
      startAt(await findFirstRoute(data.session?.user.id, entry));
      if (!isSignInWritten()) showToast('error', t('common.error'), t('signIn.deviceFull'));
    }
  } catch {
    showToast('error', t('common.error'), t('auth.verifyOtp.verifyFailedMessage'));
  }
  setLoading(false);
  return isAnswered;
}

function refuse({ sentAt, startOver, t }: VerifyOtp, error: AuthError): void {
  const refusal = judgeRefusal(error.message, Date.now() - sentAt);
  if (refusal === 'expired') {
    showToast('error', t('auth.verifyOtp.codeExpiredTitle'), t('auth.verifyOtp.codeExpiredMessage'));
  } else if (refusal === 'invalid') {
    showToast('error', t('auth.verifyOtp.invalidCodeTitle'), t('auth.verifyOtp.invalidCodeMessage'));
    startOver();
  } else {
    tellFailure(t('auth.verifyOtp.verificationFailedTitle'), error);
  }
}

/** The code is used up now. Whatever fails from here on, the location choice looks everything up again. */
async function findFirstRoute(userId: string | undefined, entry: VerifyOtp): Promise<AuthenticatedRoute> {
  if (!userId) return '/enter-business';
  try {
    const { businesses, primaryProfile } = await entry.resolveUserBusinesses(userId);
    const [only] = businesses;
    if (!only || businesses.length > 1) return '/enter-business';
    await enterOnlyBusiness(userId, only, primaryProfile);
    return await checkUserLocationsFlow(only.id, entry.setActiveRestaurant);
  } catch (error) {
    console.warn('[VerifyOTPScreen] Looking up the first screen failed:', error);
    return '/select-location';
  }
}

async function checkUserLocationsFlow(
  businessId: number,
  setActiveRestaurant: VerifyOtp['setActiveRestaurant'],
): Promise<AuthenticatedRoute> {
  const locations = await fetchLocationsForBusiness(businessId, { includeWorkingHours: true });
  const [only] = locations;
  if (!only || locations.length > 1) return '/select-location';
  await setActiveRestaurant(only);
  return '/(tabs)/pos';
}
