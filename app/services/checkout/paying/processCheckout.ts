import { abandonOrder } from '../../../data/orders/writes';
import { type CheckoutAnswer, invokeCheckout } from '../../../data/payments/functions';
import type { Id, Order } from '../../../data/types';
import { messageOf } from '../../../shared/fields';
import { type NumberLike, readWhole } from '../../../shared/numbers';
import type { CartTry } from '../../../store/cart/types';
import type { OrderRecord } from '../../orders/types';
import { forgetIntents, keepSent } from '../../payments/openIntentRecords';
import { isRefusal, isUnanswered } from '../../supabase/errors';
import { generateIdempotencyKey, orderKeyOf } from '../keys';
import { OrderEndedError } from '../placing/orderErrors';
import { placeOrder } from '../placing/placeOrder';
import type { PosOrderPayload, TenderInputs } from '../types';
import { sendPayment } from './cashSale';
import { mergeOrKeep } from './mergeResult';
import { intentsOf, toTenders } from './tenders';

export interface CheckoutResult {
  success: true;
  orderId: number;
  transactionId: number | null;
  /** With the backend's field names. */
  order: OrderRecord;
  checkout: CheckoutAnswer | null;
  idempotencyKey?: string;
}

export interface ProcessCheckoutInput extends TenderInputs {
  orderPayload: PosOrderPayload;
  idempotencyKey?: string | null;
  /** The key of the order, where it isn't that of its payment. */
  orderKey?: string;
  /** The order that was taken back into the cart, to be changed and paid. */
  restoredOrderId?: Id | null;
  /** The order's fees together with those of its cards; the payload's own without. */
  serviceFeeCents?: NumberLike;
  processingFeeCents?: NumberLike;
  /** Its guest has paid and left. Parked after a refusal, it would be charged again, or deleted with its sale. */
  isFromOutbox?: boolean;
  queuedTry?: CartTry | null;
}

/** Brings an order to the backend and pays it. Repeated under its key, it finishes what is left to do. */
export async function processCheckout(input: ProcessCheckoutInput): Promise<CheckoutResult> {
  const { orderPayload, restoredOrderId, queuedTry } = input;
  const key = input.idempotencyKey || generateIdempotencyKey('pos_chk');
  // An order that was taken back stays where it is until it is paid.
  const content = { ...orderPayload, status: restoredOrderId ? undefined : 'draft' };
  const placing = { content, key: input.orderKey ?? key, restoredOrderId, queuedTry };
  const { created, ended } = await placeOrder(placing).then(
    (order) => ({ created: order, ended: null }),
    (error: unknown) => orderToPay(error, input),
  );
  const checkout = await payDraft(input, key, created).catch((error: unknown) => {
    throw ended && isRefusal(error) ? ended : error;
  });
  const { id: orderId, transaction_id: createdTransactionId } = created;
  const order = mergeOrKeep(
    {
      // A saved order counts for the time of its sale.
      baseOrder: { ...created, created_at: checkout?.created_at ?? created.created_at },
      orderPayload,
      checkoutResult: checkout,
      fallbackTransactionId: createdTransactionId,
    },
    created,
  );
  const transactionId = checkout?.transaction_id ?? createdTransactionId;
  return { success: true, orderId, transactionId, order, checkout, idempotencyKey: key };
}

/** A sale that was booked, and whose answer got lost, is answered once more. So an order that ended is asked for it. */
function orderToPay(error: unknown, { isFromOutbox }: ProcessCheckoutInput) {
  const mayBePaidByThis = (ended: OrderEndedError) => isFromOutbox || ended.lines.length === 0;
  if (!(error instanceof OrderEndedError) || !mayBePaidByThis(error)) throw error;
  return { created: error.order, ended: error };
}

async function payDraft(
  input: ProcessCheckoutInput,
  key: string,
  { id: orderId, transaction_id: transactionId }: Order,
): Promise<CheckoutAnswer | null> {
  const { orderPayload } = input;
  const { business_id: businessId, location_id: locationId } = orderPayload;
  const request = {
    business_id: businessId,
    location_id: locationId,
    order_id: orderId,
    transaction_id: transactionId,
    order: { items: orderPayload.items },
    ...toTenders(input, key),
    service_fee_cents: readWhole(input.serviceFeeCents ?? orderPayload.serviceFee),
    processing_fee_cents: readWhole(input.processingFeeCents ?? orderPayload.processing_fee_cents),
    taken_at: orderPayload.taken_at,
    idempotency_key: key,
    source: 'pos',
    action: 'checkout',
  };
  const intents = intentsOf(input);
  await keepSent(intents, orderKeyOf(key));
  try {
    const answer = await (input.isFromOutbox
      ? invokeCheckout(request, key)
      : sendPayment({ ...input, orderId, key }, () => invokeCheckout(request, key)));
    await forgetIntents(intents);
    return answer;
  } catch (error) {
    // Without an answer nobody knows what became of the order, so it stays for the next try.
    const staysDraft = input.isFromOutbox || input.restoredOrderId || isUnanswered(error);
    if (!staysDraft) await parkDraft({ orderId, businessId, locationId });
    throw error;
  }
}

async function parkDraft(order: Parameters<typeof abandonOrder>[0]): Promise<void> {
  try {
    await abandonOrder(order);
  } catch (error) {
    console.warn('[PaymentOrchestrator] Draft rollback failed:', messageOf(error) || error);
  }
}
