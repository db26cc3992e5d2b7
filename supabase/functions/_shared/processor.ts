import { Stripe } from 'stripe';
import { Refusal, UnknownOutcome } from './refusal.ts';

/** The tablet gives up after 30 seconds; a call and its repetition have to fit in. */
const ANSWER_WITHIN_MS = 12_000;

/** A setting that exists once for test payments and once for real ones. */
export function settingFor(name: string, livemode: boolean): string {
  const value = Deno.env.get(`${name}_${livemode ? 'LIVE' : 'TEST'}`);
  if (value) return value;
  const mode = livemode ? 'live' : 'test';
  throw new Refusal(503, `Card payments in ${mode} mode are not set up yet.`, 'PAYMENTS_NOT_CONFIGURED');
}

/** The processor's library; PAYMENTS_API_URL points it at another address than the real service. */
export function processorFor(livemode: boolean): Stripe {
  const base = Deno.env.get('PAYMENTS_API_URL');
  const send: typeof fetch = (to, init) => {
    const url = typeof to === 'string' ? to : 'url' in to ? to.url : to.href;
    return fetch(base ? url.replace(/^https:\/\/[^/]+/, base) : url, init);
  };
  return new Stripe(settingFor('STRIPE_SECRET_KEY', livemode), {
    httpClient: Stripe.createFetchHttpClient(send),
    maxNetworkRetries: 1,
    timeout: ANSWER_WITHIN_MS,
    telemetry: false,
  });
}

/** The payment's state was no longer the one in which this step is possible. */
export const isOutdated = (error: unknown): boolean =>
  error instanceof Stripe.errors.StripeError && error.code === 'payment_intent_unexpected_state';

const LAPSED = ['charge_expired_for_capture', 'capture_charge_authorization_expired'];

/** The card holds nothing any more, whatever the payment's state says. */
export const isLapsed = (error: unknown): boolean =>
  error instanceof Stripe.errors.StripeError && LAPSED.includes(error.code ?? '');

/** The processor doesn't know the thing with this id. */
export const isMissing = (error: unknown, id: string): boolean =>
  error instanceof Stripe.errors.StripeError &&
  error.code === 'resource_missing' &&
  error.message.includes(id);

/** What the cashier learns of the processor's refusal; null for an error that is not the processor's. */
export function explainProcessorError(error: unknown): Refusal | null {
  const { StripeError, StripeCardError, StripeInvalidRequestError, StripeIdempotencyError } = Stripe.errors;
  if (!(error instanceof StripeError)) return null;
  const { statusCode } = error;
  // Also while another register is changing the same payment.
  if (!statusCode || statusCode === 409 || statusCode === 429 || statusCode >= 500)
    return new UnknownOutcome();
  if (error instanceof StripeCardError) return new Refusal(402, error.message, error.code);
  if (error.code === 'resource_missing')
    return new Refusal(404, 'This card payment was not found.', error.code);
  if (error instanceof StripeInvalidRequestError || error instanceof StripeIdempotencyError) {
    return new Refusal(400, error.message, error.code);
  }
  console.error(`The card processor refused the backend: ${error.type}`);
  return new Refusal(
    503,
    'The card processor does not accept this account. Check the payment setup.',
    error.code,
  );
}

const MOST_REFUSALS = 5;

/**
 * The processor does the work of one key once, however often and from wherever it is asked. It remembers refusals
 * too: a later try must not get an old one, so each remembered refusal leads to the next key.
 */
export async function once<T>(key: string, work: (key: string) => Promise<T>, refusals = 0): Promise<T> {
  try {
    return await work(`${key}:${refusals}`);
  } catch (error) {
    const isRemembered =
      error instanceof Stripe.errors.StripeError && error.headers?.['idempotent-replayed'] === 'true';
    if (!isRemembered || refusals === MOST_REFUSALS) throw error;
    return once(key, work, refusals + 1);
  }
}
