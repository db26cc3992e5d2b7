import { createOrderIdempotent, rewriteOrder } from '../../data/orders/writes';
import type { Id, Order } from '../../data/types';
import { translate } from '../../i18n/translate';
import { formatOrderCode } from '../../shared/formatters';
import { isPaid } from '../orders/statusRules';
import type { OrderRecord } from '../orders/types';
import { orderKeyOf } from './keys';
import type { PosOrderPayload } from './types';

/** Others have cancelled the cart's order. Under its key the cart can't make another one. */
export class OrderCancelledError extends Error {
  override readonly name = 'OrderCancelledError';
}

/** Without a status, an order that was taken back keeps its own. */
export type OrderContent = Omit<PosOrderPayload, 'status'> & {
  status?: string;
  /** The backend refuses when the order has others by now. */
  known_line_ids?: readonly Id[];
};

/**
 * Brings the cart's order in the backend to the given content: the order that was taken back into the cart, or the one
 * that its key has made or makes now.
 */
export async function placeOrder(
  content: OrderContent,
  key: string,
  restoredOrderId?: Id | null,
): Promise<Order> {
  const orderKey = orderKeyOf(key);
  const answer = await (restoredOrderId
    ? rewriteOrder(restoredOrderId, content, orderKey)
    : createOrderIdempotent(content, orderKey));
  const order = answer.order ?? answer;
  if (!isOrder(order)) throw new Error('Order creation RPC did not return an order ID.');
  return order;
}

const isOrder = (record: Partial<Order>): record is Order => Boolean(record.id);

export function refuseCancelled({ status }: OrderRecord): void {
  if (status === 'cancelled' || status === 'refunded')
    throw new OrderCancelledError(`The order is ${status}.`);
}

/** For whatever leaves an order unpaid: the answer of a sale may have got lost. */
export function refusePaid(order: OrderRecord): void {
  if (!isPaid({ paymentStatus: order.payment_status ?? '' })) return;
  throw new Error(translate('cart.alreadyPaid', { code: formatOrderCode(order) }));
}
