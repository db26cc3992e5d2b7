import { invokeEdge } from '../../services/supabase/client';
import type { EmbeddedCharge, Order } from '../types';

type Body = object;
type Key = string | null;

/** What a settled order looks like afterwards; the caller merges it into the order. */
export type CheckoutAnswer = Partial<Order> & {
  charges?: EmbeddedCharge[] | null;
  charged?: number | null;
  service_fee_cents?: number | null;
  /** After a cancellation: what staff have to hand out. */
  cash_to_return_cents?: number;
};

export interface PaymentIntentAnswer {
  client_secret?: string;
  intent_id?: string;
  stripe_account_id?: string | null;
}

export interface ConnectionTokenAnswer {
  secret?: string;
  stripe_location_id?: string | null;
  test_mode?: boolean;
}

// A repeated request carries the key of the first one, so that nobody is charged twice.
export const invokeCheckout = (body: Body, idempotencyKey?: Key) =>
  invokeEdge<CheckoutAnswer>('checkout', body, { idempotencyKey });
export const invokeCapture = (body: Body, idempotencyKey?: Key) =>
  invokeEdge('capture', body, { idempotencyKey });
export const invokeCancel = (body: Body, idempotencyKey?: Key) =>
  invokeEdge<CheckoutAnswer>('cancel', body, { idempotencyKey });
export const invokeRefund = (body: Body, idempotencyKey?: Key) =>
  invokeEdge<CheckoutAnswer>('refund', body, { idempotencyKey });
export const invokeTerminalIntent = (body: Body, idempotencyKey?: Key) =>
  invokeEdge<PaymentIntentAnswer>('terminal_intent', body, { idempotencyKey });
export const invokePaymentIntent = (body: Body, idempotencyKey?: Key) =>
  invokeEdge<PaymentIntentAnswer>('payment_intent', body, { idempotencyKey });

export const invokeConnectionToken = (body: Body) =>
  invokeEdge<ConnectionTokenAnswer>('connection_token', body);
export const invokeStripeConfig = (body: Body) =>
  invokeEdge<{ publishableKey?: string }>('stripe_config', body);
/** @public For other programs; nothing here uses it. */
export const invokeListReaders = (body: Body) => invokeEdge('list-readers', body);
/** @public For other programs; nothing here uses it. */
export const invokeRegisterReader = (body: Body) => invokeEdge('register-reader', body);
