import { cancelDeliveryAssignmentsForOrder } from '../../data/drivers/cancellation';
import { replaceOrderItems, updateOrderFields } from '../../data/orders/writes';
import type { Id, Order, OrderItem } from '../../data/types';
import { toCents } from '../../shared/formatters';
import type { NumberLike } from '../../shared/numbers';
import { ORDER_STATUSES } from '../../shared/vocab';
import type { ToppingLookup } from '../../store/cart/types';
import { captureOrderPayment } from '../checkout/paying/capture';
import { getActiveRestaurantId, getBusinessId } from '../getBusinessId';
import { buildOrderItemsRows, type LineTotal, type PricedCartLine } from './itemRows';
import { readWritten } from './reading';
import type { OrderView } from './types';

const findScope = async () => {
  const [businessId, locationId] = await Promise.all([getBusinessId(), getActiveRestaurantId()]);
  return { businessId, locationId };
};

async function write(orderId: Id, updates: Partial<Order>) {
  const scope = await findScope();
  return { ...scope, written: await updateOrderFields({ orderId, ...scope, updates }) };
}

/** The order is cancelled whatever becomes of its delivery. */
async function cancelDelivery(orderId: Id, businessId: Id | null): Promise<void> {
  try {
    await cancelDeliveryAssignmentsForOrder({ orderId, businessId });
  } catch (error) {
    console.warn(
      '[OrderService] Failed to cancel delivery assignment:',
      error instanceof Error ? error.message : error,
    );
  }
}

const ENDS_DELIVERY: readonly string[] = [ORDER_STATUSES.CANCELLED, ORDER_STATUSES.REFUNDED];

export async function updateOrderStatus(orderId: Id, status: string): Promise<OrderView | null> {
  const { businessId, written } = await write(orderId, { status });
  if (ENDS_DELIVERY.includes(status.toLowerCase())) await cancelDelivery(orderId, businessId);
  return readWritten(orderId, businessId, written);
}

/** Cancels and closes an order; its row stays for the reports. */
export async function deleteOrder(orderId: Id): Promise<true> {
  const { businessId } = await write(orderId, { status: ORDER_STATUSES.CANCELLED, closed: true });
  await cancelDelivery(orderId, businessId);
  return true;
}

/** @public For other programs; nothing here uses it. */
export async function closeOrder(orderId: Id): Promise<OrderView | null> {
  const { businessId, written } = await write(orderId, { closed: true });
  return readWritten(orderId, businessId, written);
}

/** @public For other programs; nothing here uses it. */
export async function deleteSavedOrderAfterPayment(orderId: Id): Promise<true> {
  await write(orderId, { status: ORDER_STATUSES.PENDING, closed: false });
  return true;
}

/** @public For other programs; nothing here uses it. */
export async function createOrderItems(
  orderId: Id,
  lines: readonly PricedCartLine[],
  lineTotal?: LineTotal | null,
  findOption?: ToppingLookup | null,
): Promise<OrderItem[]> {
  const rows = buildOrderItemsRows(orderId, lines, lineTotal, findOption);
  return rows.length > 0 ? replaceOrderItems(orderId, rows) : [];
}

/** @public For other programs; nothing here uses it. */
export async function deleteOrderItems(orderId: Id): Promise<void> {
  await replaceOrderItems(orderId, []);
}

interface CaptureOptions {
  /** Dollars. */
  tip?: NumberLike;
  previousStatus?: string | null;
}

/** Completes an order and takes the payment that its card holds. */
export async function finalizeOrderPayment(
  orderId: Id,
  transactionId: Id | null,
  options: CaptureOptions | NumberLike = {},
): Promise<OrderView | null> {
  const { tip, previousStatus }: CaptureOptions =
    typeof options === 'object' && options !== null ? options : { tip: options };
  const scope = await findScope();
  await captureOrderPayment({
    orderId,
    transactionId,
    ...scope,
    ...(tip != null && { tipCents: Math.max(0, toCents(tip)) }),
    previousStatus: previousStatus || ORDER_STATUSES.READY,
  });
  return readWritten(orderId, scope.businessId);
}
