import { isValidStripePublishableKey } from '../../shared/processorAccounts';

/** The key without blanks around it, or null for one of the other payment mode. */
export function keyOfMode(key: unknown, isTestMode: boolean): string | null {
  return isValidStripePublishableKey(key, isTestMode) ? key.trim() : null;
}

/** The key built into the app for a payment mode; empty when there is none, and the backend has to be asked. */
export function resolveDefaultPublishableKey(isTestMode: boolean): string {
  // The bundler puts the values in place of these very expressions.
  const key = isTestMode
    ? process.env.EXPO_PUBLIC_STRIPE_PUBLISHABLE_KEY_TEST
    : process.env.EXPO_PUBLIC_STRIPE_PUBLISHABLE_KEY_LIVE;
  return keyOfMode(key, isTestMode) ?? '';
}
