import type { Stripe } from 'stripe';
import { isLapsed, isOutdated, once, processorFor } from './processor.ts';
import { Refusal } from './refusal.ts';

/** What the backend's procedures ask to be done with one card payment. */
export interface CardStep {
  intent_id: string;
  stripe_account_id: string;
  livemode: boolean;
  action: 'verify' | 'capture' | 'release' | 'refund';
  amount: number;
  refunded: number;
}

type Intent = Stripe.PaymentIntent;

interface Payment {
  step: CardStep;
  read: () => Promise<Intent>;
  /** Makes a change at the processor under a key that names it. */
  change: <T>(name: string, work: (api: Stripe, options: Stripe.RequestOptions) => Promise<T>) => Promise<T>;
}

const chargeOf = ({ latest_charge: charge }: Intent) => (typeof charge === 'object' ? charge : null);

/** What was held and never taken is none of it. */
const refundedOf = (intent: Intent): number => chargeOf(intent)?.amount_refunded ?? 0;

function open(step: CardStep): Payment {
  const api = processorFor(step.livemode);
  const account = { stripeAccount: step.stripe_account_id };
  return {
    step,
    read: () =>
      api.paymentIntents.retrieve(step.intent_id, { expand: ['latest_charge.balance_transaction'] }, account),
    change: (name, work) =>
      once(`${step.intent_id}:${name}`, (idempotencyKey) => work(api, { ...account, idempotencyKey })),
  };
}

function checkPaid(intent: Intent): void {
  const isPaid = intent.status === 'requires_capture' || intent.status === 'succeeded';
  if (isPaid && refundedOf(intent) === 0) return;
  throw new Refusal(
    409,
    'A card payment of this order was not authorized or was released. Please take it again.',
  );
}

/** Whether the card can be charged more than it holds. */
const canBeRaised = (intent: Intent): boolean =>
  chargeOf(intent)?.payment_method_details?.card?.incremental_authorization?.status === 'available';

/** A hold that has expired is no refusal: that it is gone has to be recorded, or nobody could collect the money anew. */
async function capture(payment: Payment, intent: Intent): Promise<void> {
  const { step, change } = payment;
  const { intent_id: id, amount } = step;
  if (intent.status === 'succeeded' || intent.status === 'canceled') return;
  checkPaid(intent);
  if (amount > intent.amount_capturable) {
    if (!canBeRaised(intent)) {
      throw new Refusal(400, "The tip can't be added to this card payment. Complete the order without it.");
    }
    await change(`raise:${amount}`, (api, options) =>
      api.paymentIntents.incrementAuthorization(id, { amount }, options),
    );
  }
  try {
    await change(`capture:${amount}`, (api, options) =>
      api.paymentIntents.capture(id, { amount_to_capture: amount }, options),
    );
  } catch (error) {
    if (!isLapsed(error)) throw error;
    await release(payment, intent);
  }
}

async function refund({ step, read, change }: Payment, intent: Intent, amount: number): Promise<void> {
  const refunded = refundedOf(intent);
  const params = {
    payment_intent: step.intent_id,
    amount,
    ...(intent.application_fee_amount && { refund_application_fee: true }),
  };
  let isFirstKey = true;
  await change(`refund:${refunded}:${amount}`, async (api, options) => {
    // The processor remembers its own failures, too, and may have done the work all the same.
    if (!isFirstKey && refundedOf(await read()) > refunded) return;
    isFirstKey = false;
    await api.refunds.create(params, options);
  });
}

async function release(payment: Payment, intent: Intent): Promise<void> {
  if (intent.status === 'canceled') return;
  if (intent.status === 'succeeded') {
    const left = intent.amount_received - refundedOf(intent);
    if (left > 0) await refund(payment, intent, left);
    return;
  }
  await payment.change('cancel', (api, options) =>
    api.paymentIntents.cancel(payment.step.intent_id, {}, options),
  );
}

/** A refund whose answer was lost is not made twice: the processor's own sum tells what was returned since. */
async function refundPart(payment: Payment, intent: Intent): Promise<void> {
  const { amount, refunded } = payment.step;
  const left = refunded + amount - refundedOf(intent);
  if (left > 0) await refund(payment, intent, left);
}

/** What was held or taken, tip included; nothing while no card was accepted. */
function amountOf(intent: Intent): number {
  if (intent.status === 'succeeded') return intent.amount_received;
  return chargeOf(intent)?.status === 'succeeded' ? intent.amount : 0;
}

const ACTIONS = {
  verify: async (_payment: Payment, intent: Intent) => checkPaid(intent),
  capture,
  release,
  refund: refundPart,
};

function report(intent: Intent) {
  const charge = chargeOf(intent);
  const card = charge?.payment_method_details?.card_present ?? charge?.payment_method_details?.card;
  const balance = typeof charge?.balance_transaction === 'object' ? charge.balance_transaction : null;
  const feeOf = (type: string) =>
    balance?.fee_details.filter((fee) => fee.type === type).reduce((sum, fee) => sum + fee.amount, 0);
  return {
    intent_id: intent.id,
    status: intent.status,
    amount: amountOf(intent),
    refunded: refundedOf(intent),
    card_country: card?.country ?? undefined,
    fee_cents: feeOf('stripe_fee'),
    platform_fee_cents: intent.application_fee_amount ?? undefined,
    data: { brand: card?.brand ?? null, last4: card?.last4 ?? null, can_be_raised: canBeRaised(intent) },
  };
}

/** Does at the processor what the step asks for, unless it was done before, and reports how the payment stands now. */
export async function runCardStep(step: CardStep, businessId: number) {
  const payment = open(step);
  const act = async () => {
    const intent = await payment.read();
    const owner = intent.metadata['business_id'];
    if (owner && owner !== String(businessId)) {
      throw new Refusal(403, 'This card payment belongs to another business.');
    }
    await ACTIONS[step.action](payment, intent);
    return step.action === 'verify' ? intent : payment.read();
  };
  // Another tablet may have captured or released it since it was read.
  return report(await act().catch((error: unknown) => (isOutdated(error) ? act() : Promise.reject(error))));
}
