import { abandonOrder, createOrderIdempotent } from '../../data/orders/writes';
import { type CheckoutAnswer, invokeCheckout } from '../../data/payments/functions';
import { messageOf } from '../../shared/fields';
import type { OrderRecord } from '../orders/types';
import { forgetIntents } from '../payments/openIntentRecords';
import { isNetworkError } from '../supabase/client';
import { generateIdempotencyKey, orderKeyOf } from './keys';
import { mergeOrKeep } from './mergeResult';
import { intentsOf, toTenders } from './tenders';
import type { PosOrderPayload, TenderInputs } from './types';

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
  /** Its guest has paid and left. Parked after a refusal, it would be charged again, or deleted with its sale. */
  isFromOutbox?: boolean;
}

/** Creates an order and pays it. Repeated under its key, it finishes what is left to do and answers the same. */
export async function processCheckout(input: ProcessCheckoutInput): Promise<CheckoutResult> {
  const { orderPayload } = input;
  const key = input.idempotencyKey || generateIdempotencyKey('pos_chk');
  const draft = { ...orderPayload, status: 'draft' };
  const rpcResult = await createOrderIdempotent(draft, orderKeyOf(key));
  const created = rpcResult.order ?? rpcResult;
  const orderId = Number(created.id ?? rpcResult.id);
  if (!orderId) throw new Error('Order creation RPC did not return an order ID.');
  const createdTransactionId = Number(created.transaction_id ?? rpcResult.transaction_id) || null;

  const checkout = await payDraft(input, key, orderId, createdTransactionId);
  const order = mergeOrKeep(
    {
      baseOrder: created,
      rpcResult,
      orderPayload,
      checkoutResult: checkout,
      fallbackTransactionId: createdTransactionId,
    },
    created,
  );
  const transactionId = checkout?.transaction_id ?? createdTransactionId;
  return { success: true, orderId, transactionId, order, checkout, idempotencyKey: key };
}

async function payDraft(
  { orderPayload, isFromOutbox, ...tenders }: ProcessCheckoutInput,
  key: string,
  orderId: number,
  transactionId: number | null,
): Promise<CheckoutAnswer | null> {
  const { business_id: businessId, location_id: locationId } = orderPayload;
  const request = {
    business_id: businessId,
    location_id: locationId,
    order_id: orderId,
    transaction_id: transactionId,
    order: { items: orderPayload.items },
    ...toTenders(tenders, key),
    service_fee_cents: orderPayload.serviceFee ?? 0,
    processing_fee_cents: orderPayload.processing_fee_cents ?? 0,
    idempotency_key: key,
    source: 'pos',
    action: 'checkout',
  };
  try {
    const answer = await invokeCheckout(request, key);
    await forgetIntents(intentsOf(tenders));
    return answer;
  } catch (error) {
    // Without a network nobody knows what became of the order, so it stays for the next try.
    if (!isFromOutbox && !isNetworkError(error)) await parkDraft({ orderId, businessId, locationId });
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
