import type { CheckoutAnswer } from '../../../data/payments/functions';
import type { EmbeddedCharge, Transaction } from '../../../data/types';
import { firstKnown, type AnyOrder, toOrderRecord } from '../../orders/anyOrder';
import type { OrderRecord } from '../../orders/types';
import type { PosOrderPayload } from '../types';

type SentPayload = Partial<PosOrderPayload>;

interface MergeInput {
  baseOrder?: AnyOrder | null;
  /** What creating the order answered. */
  rpcResult?: OrderRecord | null;
  orderPayload?: SentPayload | null;
  checkoutResult?: CheckoutAnswer | null;
  fallbackTransactionId?: number | null;
}

/** An order with its payment, in the backend's field names. */
export interface SettledOrder extends OrderRecord {
  charges: EmbeddedCharge[];
  transaction: Transaction;
}

/** Where nobody knows better. */
const USUAL: OrderRecord = {
  subTotal: 0,
  salesTax: 0,
  discount: 0,
  tip: 0,
  total: 0,
  delivery_fee: 0,
  serviceFee: 0,
  processing_fee_cents: 0,
  processing_fee_payer: 'merchant',
  service_fee_payer: 'customer',
  restaurant_fee_cents: 0,
  platform_fee_cents: 0,
  fulfillment_type: 'pickup',
  orderItems: [],
};

const sentRecord = ({ items, fulfillment: _sent, scheduled_time, ...fields }: SentPayload): OrderRecord => ({
  ...fields,
  notes: fields.instructions,
  fulfillment_time: scheduled_time,
  orderItems: items,
});

/** The order as it was before the checkout answered. */
function findBase({ baseOrder, rpcResult, orderPayload }: MergeInput): OrderRecord {
  if (!baseOrder && !rpcResult) return {};
  const { orderItems, orderFulfillment, customer } = rpcResult ?? {};
  const created: OrderRecord = { orderItems, orderFulfillment, customer };
  return firstKnown(created, toOrderRecord(baseOrder ?? {}), sentRecord(orderPayload ?? {}));
}

const answeredRecord = (answer: CheckoutAnswer): OrderRecord => ({
  payment_method: answer.payment_method,
  tip: answer.tip,
  total: answer.total,
  serviceFee: answer.service_fee_cents,
  processing_fee_cents: answer.processing_fee_cents,
  processing_fee_payer: answer.processing_fee_payer,
  service_fee_payer: answer.service_fee_payer,
  restaurant_fee_cents: answer.restaurant_fee_cents,
  customer_service_fee_cents: answer.customer_service_fee_cents ?? answer.service_fee_cents,
  platform_fee_cents: answer.platform_fee_cents,
  transaction_id: answer.transaction_id,
});

function statusAfter({ status }: OrderRecord, answered: string | undefined): string {
  if (answered && answered !== 'succeeded') return answered;
  return !status || ['draft', 'abandoned'].includes(status.toLowerCase()) ? 'pending' : status;
}

function paymentStatusAfter({ payment_status: before }: OrderRecord, answer: CheckoutAnswer): string {
  return answer.payment_status ?? (answer.status === 'succeeded' ? 'paid' : (before ?? 'authorized'));
}

/** The order as a checkout left it, whatever its caller held before. */
export function mergeCheckoutOrderResult(input: MergeInput): SettledOrder {
  const answer = input.checkoutResult ?? {};
  const base = findBase(input);
  const before: Partial<Transaction> = base.transaction ?? {};
  const order = firstKnown(
    answeredRecord(answer),
    base,
    { customer_service_fee_cents: base.serviceFee ?? 0, transaction_id: input.fallbackTransactionId },
    USUAL,
  );
  const total = order.total ?? 0;
  const paymentStatus = paymentStatusAfter(base, answer);
  const charges = answer.charges ?? before.charges ?? base.charges ?? [];
  return {
    ...order,
    status: statusAfter(base, answer.status),
    payment_status: paymentStatus,
    charges,
    transaction: {
      ...before,
      id: order.transaction_id ?? 0,
      total,
      charged: answer.charged ?? before.charged ?? (paymentStatus === 'paid' ? total : 0),
      status:
        answer.payment_status === 'paid' ? 'succeeded' : (answer.status ?? before.status ?? 'succeeded'),
      charges,
    },
  };
}

/** The payment is booked by now: nothing that goes wrong here may look like a failed sale. */
export function mergeOrKeep(input: MergeInput, order: OrderRecord): OrderRecord {
  try {
    return mergeCheckoutOrderResult(input);
  } catch (error) {
    console.warn('[PaymentOrchestrator] The paid order could not be merged:', error);
    return order;
  }
}
