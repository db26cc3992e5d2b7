import { fetchOrderById } from '../../../data/orders/reads';
import { invokeCheckout } from '../../../data/payments/functions';
import type { Id } from '../../../data/types';
import { type NumberLike, readCents, readWhole } from '../../../shared/numbers';
import { getCurrentTenantScope } from '../../../utils/authStorage';
import type { AnyOrder } from '../../orders/anyOrder';
import { type OrderableLine, serializeOrderItemsCents } from '../../orders/lines';
import { isNotYetSold } from '../../orders/statusRules';
import { forgetIntents } from '../../payments/openIntentRecords';
import { generateIdempotencyKey } from '../keys';
import type { OrderItemLine, TenderInputs } from '../types';
import { sendPayment } from './cashSale';
import { mergeOrKeep } from './mergeResult';
import type { CheckoutResult } from './processCheckout';
import { describeTenders, intentsOf, toTenders } from './tenders';

export interface PayExistingOrderInput extends TenderInputs {
  order: AnyOrder;
  /** The order's lines, when they are known to be newer than the order's own. */
  items?: readonly OrderableLine[] | null;
  serviceFeeCents?: NumberLike;
  processingFeeCents?: NumberLike;
  tipCents?: NumberLike;
  businessId?: Id | null;
  locationId?: Id | null;
  idempotencyKey?: string | null;
}

interface Target {
  orderId: number;
  businessId: number;
  locationId: number | null;
  transactionId: number | null;
}

function findTarget({ order, ...given }: PayExistingOrderInput): Target {
  const scope = getCurrentTenantScope();
  const orderId = Number(order.id);
  const businessId = Number(given.businessId ?? order.business_id ?? order.businessId ?? scope.businessId);
  if (!orderId || !businessId) throw new Error('Invalid order or missing business_id for payment.');
  return {
    orderId,
    businessId,
    locationId: Number(given.locationId ?? order.location_id ?? order.locationId ?? scope.locationId) || null,
    transactionId: order.transaction_id ?? order.transactionId ?? (order.transaction?.id || null),
  };
}

const toRequest = (
  input: PayExistingOrderInput,
  target: Target,
  items: OrderItemLine[] | null,
  key: string,
) => ({
  business_id: target.businessId,
  location_id: target.locationId,
  order_id: target.orderId,
  transaction_id: target.transactionId,
  ...(items && { order: { items } }),
  ...toTenders(input, key),
  ...(input.serviceFeeCents != null && { service_fee_cents: readWhole(input.serviceFeeCents) }),
  ...(input.processingFeeCents != null && { processing_fee_cents: readWhole(input.processingFeeCents) }),
  ...(input.tipCents != null && { tip_cents: readCents(input.tipCents) }),
  idempotency_key: key,
  source: 'pos',
  action: target.transactionId && !isNotYetSold(input.order.status) ? 'update_payment' : 'checkout',
});

/** The given order when it knows its lines, else the backend's; a failed read must not undo the payment's success. */
async function findBase(order: AnyOrder, hasNewLines: boolean, target: Target): Promise<AnyOrder> {
  if (hasNewLines || order.orderItems?.length || order.items?.length) return order;
  const { orderId, businessId, locationId } = target;
  return (await fetchOrderById(orderId, businessId, locationId).catch(() => null)) ?? order;
}

// Payments that may have been booked without an answer: the next try must not count as another one.
const unansweredKeys = new Map<string, string>();

/** Pays an order that the backend has already. */
export async function payExistingOrder(input: PayExistingOrderInput): Promise<CheckoutResult> {
  const target = findTarget(input);
  const { orderId, transactionId } = target;
  const payment = `${orderId} ${describeTenders(input)}`;
  const key =
    input.idempotencyKey || unansweredKeys.get(payment) || generateIdempotencyKey(`pay_order_${orderId}`);
  unansweredKeys.set(payment, key);

  const items = input.items?.length ? serializeOrderItemsCents(input.items) : null;
  const request = toRequest(input, target, items, key);
  const checkout = await sendPayment({ ...input, orderId, key }, () => invokeCheckout(request, key));
  unansweredKeys.delete(payment);
  await forgetIntents(intentsOf(input));

  const baseOrder = await findBase(input.order, items !== null, target);
  const order = mergeOrKeep(
    {
      baseOrder,
      orderPayload: items && {
        items,
        business_id: target.businessId,
        location_id: target.locationId ?? undefined,
      },
      checkoutResult: checkout,
      fallbackTransactionId: transactionId,
    },
    baseOrder,
  );
  return {
    success: true,
    orderId,
    transactionId: checkout?.transaction_id ?? transactionId,
    order,
    checkout,
  };
}
