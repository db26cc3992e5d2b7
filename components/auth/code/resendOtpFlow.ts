import type { I18nContextValue } from '../../../app/i18n/I18nContext';
import { showToast } from '../../../app/store/toasts';
import { requestCode } from '../requestCode';
import { isTooSoon, isUsedUp, tellTooSoon, tellUsedUp } from '../signInFailure';

interface ResendOtp {
  canResend: boolean;
  email: string;
  setLoading: (loading: boolean) => void;
  /** Empties the boxes and starts the wait for the next code. */
  onSent: () => void;
  t: I18nContextValue['t'];
}

export async function resendOtpFlow({ canResend, email, setLoading, onSent, t }: ResendOtp): Promise<void> {
  if (!canResend) return;
  setLoading(true);
  try {
    const { error } = await requestCode(email);
    if (error && isUsedUp(error)) tellUsedUp(t);
    else if (error && !isTooSoon(error)) throw error;
    else {
      if (error) tellTooSoon(t);
      else showToast('success', t('auth.verifyOtp.codeSentTitle'), t('auth.verifyOtp.codeResentMessage'));
      onSent();
    }
  } catch {
    showToast('error', t('common.error'), t('auth.verifyOtp.resendFailedMessage'));
  }
  setLoading(false);
}
