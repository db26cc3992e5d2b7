import { savedService } from '../../../services/SavedService';
import { translate } from '../../i18n/translate';
import { keyApart } from '../../services/checkout/keys';
import { processCheckout } from '../../services/checkout/paying/processCheckout';
import { OrderChangedError, OrderEndedError } from '../../services/checkout/placing/orderErrors';
import { sentHandover, toContact } from '../../services/checkout/placing/payload';
import { type OrderContent, placeOrder } from '../../services/checkout/placing/placeOrder';
import { customerOf } from '../../services/checkout/takingBack/cartSettings';
import type { PosOrderPayload } from '../../services/checkout/types';
import { serializeOrderItemsCents } from '../../services/orders/lines';
import { transformOrder } from '../../services/orders/transformOrder';
import type { OrderRecord, OrderView } from '../../services/orders/types';
import { alertStaff } from '../../services/payments/notices';
import type { PastLine } from '../../shared/dishes';
import { formatOrderCode } from '../../shared/formatters';
import { compareHandovers, handoverOf } from '../../store/cart/handover';
import { toSeenOrder } from '../../store/cart/orderKey';
import { reorder } from '../../store/cart/reorder';
import { calculateCartTotals } from '../../store/cart/totals';
import type { Handover } from '../../store/cart/types';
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
  text: 'outbox.mergedOrder' | 'outbox.placedApart' | 'outbox.soldApart',
  changed: OrderRecord,
  apart = changed,
) {
  const codes = { code: formatOrderCode(changed), apart: formatOrderCode(apart) };
  alertStaff(translate('orderList.changedTitle'), translate(text, codes));
}

/** The content with other dishes, and the tax on them. */
function withLines(content: OrderContent, lines: readonly PastLine[], taxRate?: number): OrderContent {
  const cart = reorder({ items: lines });
  const { salesTaxCents: salesTax } = calculateCartTotals(cart, null, taxRate);
  return { ...content, items: serializeOrderItemsCents(cart, taxRate), salesTax };
}

/** The content with what others have changed of the way to the guest, unless its cart had changed that, too. */
function withHandover(content: OrderContent, order: OrderView, before = handoverOf(order)): OrderContent {
  const { isTheirs } = compareHandovers(before, sentHandover(content), handoverOf(order));
  return {
    ...content,
    ...(isTheirs('type') && { fulfillment_type: order.fulfillmentType, delivery_fee: order.deliveryFee }),
    ...(isTheirs('address') && {
      customer_id: order.customerId,
      customer: toContact(customerOf(order)),
      delivery_address: order.deliveryAddress,
    }),
    ...(isTheirs('table') && { table_number: order.tableNumber || null }),
    ...(isTheirs('time') && { scheduled_time: order.fulfillmentTime }),
    ...(isTheirs('note') && { instructions: order.deliveryInstructions }),
  };
}

/** What this register has changed of the way to the guest doesn't reach a paid order. */
function tellNotTakenOver(order: OrderRecord, content: OrderContent, before?: Handover): void {
  const present = handoverOf(transformOrder(order));
  const { changed } = compareHandovers(before ?? present, present, sentHandover(content));
  // The cart can't hold a guest without name and phone, and then sends no address.
  const lost = changed.filter((fact) => fact !== 'address' || content.delivery_address);
  if (lost.length === 0) return;
  const changes = lost.map((fact) => translate(`common.${fact}`)).join(', ');
  const text = translate('outbox.tooLate', { code: formatOrderCode(order), changes });
  alertStaff(translate('orderList.changedTitle'), text);
}

/** The cart is gone, so an order that others have changed meanwhile gets the dishes of both. */
async function placeUnpaid(content: OrderContent, data: OutboxOrderData, key: string): Promise<OrderRecord> {
  const { restoredOrderId, cartTry: queuedTry, taxRate } = data;
  try {
    return await placeOrder({ content, key, restoredOrderId, queuedTry });
  } catch (error) {
    if (error instanceof OrderEndedError) return placeRest(content, error, data, key);
    if (!(error instanceof OrderChangedError) || !queuedTry) throw error;
    const { order, isTaken, lines } = error;
    if (isTaken) return order;
    const present = transformOrder(order);
    const seen = toSeenOrder(present);
    // Of two merges the later one saw newer lines: should the other one be late, it must not count as newer.
    const number = queuedTry.number + Math.max(1, ...seen.lineIds);
    const merged = withHandover(withLines(content, lines, taxRate), present, queuedTry.seen?.handover);
    const placed = await placeOrder({
      content: merged,
      key,
      restoredOrderId,
      queuedTry: { number, seen, unanswered: {} },
    });
    tellOthersChanged('outbox.mergedOrder', placed);
    return placed;
  }
}

/** What an order that ended meanwhile can't take any more becomes an order of its own. */
async function placeRest(
  content: OrderContent,
  { order, isCancelled, isTaken, lines }: OrderEndedError,
  { cartTry, taxRate }: OutboxOrderData,
  key: string,
): Promise<OrderRecord> {
  if (isTaken) return order;
  const tellLost = () => tellNotTakenOver(order, content, cartTry?.seen?.handover);
  if (lines.length === 0) {
    tellLost();
    return order;
  }
  // The tip that was promised and the way to the guest stay with a paid order.
  const rest = isCancelled ? content : { ...withLines(content, lines, taxRate), tip: 0, delivery_fee: 0 };
  const placed = await placeOrder({ content: rest, key: keyApart(key, 'rest') }).catch((error: unknown) => {
    // A repeated request: others have already gone on with it.
    if (error instanceof OrderEndedError) return error.order;
    throw error;
  });
  tellOthersChanged('outbox.placedApart', order, placed);
  if (!isCancelled) tellLost();
  return placed;
}

async function payOrder(
  orderPayload: PosOrderPayload,
  { payments, cartTry: queuedTry, ...tenders }: OutboxOrderData,
  idempotencyKey: string,
): Promise<OrderRecord> {
  const cashPayments = tenders.cashPayments?.filter(({ amount }) => Number(amount) > 0) ?? [];
  // Tap water costs nothing.
  if (!payments?.length && !cashPayments.length && orderPayload.total !== 0) {
    throw new Error('Queued paid order is missing explicit cash or card tender details.');
  }
  const sale = { orderPayload, payments, cashPayments, isFromOutbox: true };
  try {
    return (await processCheckout({ ...sale, idempotencyKey, queuedTry })).order;
  } catch (error) {
    if (!(error instanceof OrderChangedError || error instanceof OrderEndedError)) throw error;
    // Its guest has paid for these dishes and left, so the sale becomes an order of its own. The payment keeps its key: one
    // that got stuck on its way to the former order is refused.
    const orderKey = keyApart(idempotencyKey, 'sold');
    const { order } = await processCheckout({ ...sale, idempotencyKey, orderKey });
    const isCancelled = error instanceof OrderEndedError && error.isCancelled;
    tellOthersChanged(isCancelled ? 'outbox.placedApart' : 'outbox.soldApart', error.order, order);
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
