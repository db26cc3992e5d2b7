import { savedService } from '../../../services/SavedService';
import { translate } from '../../i18n/translate';
import { processCheckout } from '../../services/checkout/paying/processCheckout';
import { OrderChangedError } from '../../services/checkout/placing/orderErrors';
import { type OrderContent, placeOrder } from '../../services/checkout/placing/placeOrder';
import type { PosOrderPayload } from '../../services/checkout/types';
import { serializeOrderItemsCents } from '../../services/orders/lines';
import type { OrderRecord } from '../../services/orders/types';
import { alertStaff } from '../../services/payments/notices';
import { formatOrderCode } from '../../shared/formatters';
import { toSeenOrder, withSeen } from '../../store/cart/orderKey';
import { reorder } from '../../store/cart/reorder';
import { calculateCartTotals } from '../../store/cart/totals';
import type { OutboxEntry, OutboxOrderData } from '../../store/outbox/types';
import { useOrderStore } from '../../store/useOrderStore';

/** Does in the backend what the counter did without it. Repeated, it finishes what is left to do. */
export async function sendEntry({ id, mode, orderData, createdAt }: OutboxEntry): Promise<void> {
  if (!orderData.orderPayload) throw new Error('The queued order has no content.');
  // It counts for the day on which it was taken.
  const content = { ...orderData.orderPayload, taken_at: createdAt };
  if (mode === 'cash_paid') {
    await showOrder(await payOrder(content, orderData, id));
    return;
  }
  const status = mode === 'save_only' ? 'abandoned' : 'pending';
  await showOrder(await placeUnpaid({ ...content, status }, orderData, id));
}

function tellOthersChanged(
  text: 'outbox.mergedOrder' | 'outbox.soldApart',
  changed: OrderRecord,
  sold = changed,
) {
  const codes = { code: formatOrderCode(changed), sold: formatOrderCode(sold) };
  alertStaff(translate('orderList.changedTitle'), translate(text, codes));
}

/** The cart is gone, so an order that others have changed meanwhile gets the dishes of both. */
async function placeUnpaid(content: OrderContent, data: OutboxOrderData, key: string): Promise<OrderRecord> {
  const { restoredOrderId, cartTry: queuedTry, taxRate } = data;
  try {
    return await placeOrder({ content, key, restoredOrderId, queuedTry });
  } catch (error) {
    if (!(error instanceof OrderChangedError) || !queuedTry) throw error;
    const { order, isTaken, lines } = error;
    if (isTaken) return order;
    const cart = reorder({ items: lines });
    const merged = {
      ...content,
      items: serializeOrderItemsCents(cart, taxRate),
      salesTax: calculateCartTotals(cart, null, taxRate).salesTaxCents,
    };
    const present = withSeen(queuedTry, toSeenOrder(order.id, order.orderItems ?? []));
    const nextTry = { ...present, number: queuedTry.number + 1 };
    const placed = await placeOrder({ content: merged, key, restoredOrderId, queuedTry: nextTry });
    tellOthersChanged('outbox.mergedOrder', placed);
    return placed;
  }
}

async function payOrder(
  orderPayload: PosOrderPayload,
  { payments, cartTry: queuedTry, ...tenders }: OutboxOrderData,
  idempotencyKey: string,
): Promise<OrderRecord> {
  const cashPayments = tenders.cashPayments?.filter(({ amount }) => Number(amount) > 0) ?? [];
  if (!payments?.length && !cashPayments.length) {
    throw new Error('Queued paid order is missing explicit cash or card tender details.');
  }
  const sale = { orderPayload, payments, cashPayments, isFromOutbox: true };
  try {
    return (await processCheckout({ ...sale, idempotencyKey, queuedTry })).order;
  } catch (error) {
    if (!(error instanceof OrderChangedError)) throw error;
    // Its guest has paid for these dishes and left, so the sale becomes an order of its own.
    const { order } = await processCheckout({ ...sale, idempotencyKey: `${idempotencyKey}_sold` });
    tellOthersChanged('outbox.soldApart', error.order, order);
    return order;
  }
}

/** The backend has the order by now, so a failure here must not count as one of the order. */
async function showOrder(order: OrderRecord): Promise<void> {
  try {
    useOrderStore.getState().upsertOrder(order);
    await savedService.expireCache();
  } catch (error) {
    console.warn('[NetworkProvider] A sent order could not be shown:', error);
  }
}
