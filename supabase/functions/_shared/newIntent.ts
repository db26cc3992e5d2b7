import type { Stripe } from 'stripe';
import type { Call } from './edgeFunction.ts';
import { amountIn, optionalId } from './fields.ts';
import type { PaymentAccount } from './paymentAccount.ts';
import { processorFor } from './processor.ts';
import { Refusal } from './refusal.ts';

type Params = Stripe.PaymentIntentCreateParams;
type Method = Pick<
  Params,
  'payment_method_types' | 'capture_method' | 'payment_method' | 'payment_method_options'
>;

const HIGHEST_PLATFORM_FEE_CENTS = 500;

/** The system's own fee for each card payment, which the business's row sets. */
async function readPlatformFee({ backend }: Call, { businessId }: PaymentAccount): Promise<number> {
  const { data, error } = await backend
    .from('businesses')
    .select('restaurant_order_fee_cents')
    .eq('id', businessId)
    .single<{ restaurant_order_fee_cents: number | null }>();
  if (error) throw new Error(error.message);
  return Math.min(Math.max(data.restaurant_order_fee_cents ?? 0, 0), HIGHEST_PLATFORM_FEE_CENTS);
}

function describe({ userId, body }: Call, { businessId, locationId }: PaymentAccount, baseCents: number) {
  const orderId = optionalId(body, 'order_id');
  return {
    business_id: String(businessId),
    user_id: userId,
    base_amount: String(baseCents),
    ...(locationId && { location_id: String(locationId) }),
    ...(orderId && { order_id: String(orderId) }),
  };
}

/** Makes the payment that a reader or the card field then fills with a card. */
export async function createIntent(call: Call, account: PaymentAccount, method: Method) {
  const { body, key } = call;
  const amount = amountIn(body, 'amount');
  const baseCents = body['base_amount'] == null ? amount : amountIn(body, 'base_amount');
  if (baseCents > amount) throw new Refusal(400, 'The payment amount is below the amount of the order.');
  const fee = await readPlatformFee(call, account);
  const params = {
    ...method,
    amount,
    currency: 'usd',
    metadata: describe(call, account, baseCents),
    ...(fee > 0 && { application_fee_amount: Math.min(fee, amount) }),
  };
  const intent = await processorFor(account.livemode).paymentIntents.create(params, {
    stripeAccount: account.accountId,
    ...(key && { idempotencyKey: `${key}:intent` }),
  });
  return { client_secret: intent.client_secret, intent_id: intent.id, stripe_account_id: account.accountId };
}
