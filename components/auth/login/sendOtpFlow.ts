import { router } from 'expo-router';
import type { I18nContextValue } from '../../../app/i18n/I18nContext';
import { sentenceOf } from '../../../app/services/failure';
import { comparable, messageOf } from '../../../app/shared/fields';
import { showToast } from '../../../app/store/toasts';
import { storage } from '../../../platform/storage';
import { requestCode } from '../requestCode';
import { explainStep, isTooSoon, isUsedUp, tellTooSoon, tellUsedUp } from '../signInFailure';

const ALERT_CLOSES_MS = 150;

interface SendOtp {
  email: string;
  setLoading: (loading: boolean) => void;
  hideAlert: () => void;
  t: I18nContextValue['t'];
}

const isValidEmail = (text: string): boolean => /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(text);

/** Has a code sent and opens the screen that takes it. */
export async function sendOtpFlow({ email: typed, setLoading, hideAlert, t }: SendOtp): Promise<void> {
  const email = comparable(typed);
  if (!email) {
    showToast('error', t('auth.login.emailRequiredTitle'), t('auth.login.emailRequiredMessage'));
    return;
  }
  if (!isValidEmail(email)) {
    showToast('error', t('auth.login.invalidEmailTitle'), t('auth.login.invalidEmailMessage'));
    return;
  }
  setLoading(true);
  try {
    const { error } = await requestCode(email);
    if (error && isUsedUp(error)) {
      tellUsedUp(t);
      return;
    }
    if (error && !isTooSoon(error)) {
      showToast('error', ...explain(error, t));
      return;
    }
    await storage.setItem('pendingLoginEmail', email);
    // The code of a moment ago is still good, and may have been asked for elsewhere.
    if (error) tellTooSoon(t);
    else showToast('success', t('auth.login.codeSentTitle'), t('auth.login.codeSentMessage', { email }));
    hideAlert();
    // Busy until the next screen is there: a second code would make the first one worthless.
    await new Promise((resolve) => setTimeout(resolve, ALERT_CLOSES_MS));
    // The address as typed stays with this screen, for the way back to it.
    router.setParams({ email: typed });
    router.push({ pathname: '/verify-otp', params: { email } });
  } catch (error) {
    showToast('error', t('common.error'), explainStep(error, t, 'auth.login.sendFailedRetryMessage'));
  } finally {
    setLoading(false);
  }
}

function explain(error: unknown, t: SendOtp['t']): [title: string, text: string] {
  const message = messageOf(error);
  const isUnknown =
    /User not found|Email not confirmed/.test(message) ||
    message.toLowerCase().includes('signups not allowed');
  if (isUnknown) return [t('auth.login.accountNotFoundTitle'), t('auth.login.accountNotFoundMessage')];
  // The backend answered: its mail server is set up wrongly, or is the built-in one, which writes to its owners only.
  const isUnsent = /^Error sending .* email|^Email address .* not authorized/.test(message);
  return [t('auth.login.sendFailedMessage'), isUnsent ? t('signIn.noMail') : sentenceOf(error, t)];
}
