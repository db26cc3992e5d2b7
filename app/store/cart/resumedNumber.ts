import type { Id } from '../../data/types';
import type { OrderBook } from '../orderBook/types';
import type { CartState } from './store';

/** What staff call the order that was taken back into the cart, as far as this device knows. */
export function resumedNumber(
  orderId: Id,
  { resumedOrder }: Pick<CartState, 'resumedOrder'>,
  { ordersById }: Pick<OrderBook, 'ordersById'>,
): Id | null {
  const isGiven = resumedOrder?.number != null && Number(resumedOrder.id) === Number(orderId);
  return isGiven ? (resumedOrder.number ?? null) : (ordersById.get(Number(orderId))?.orderNumber ?? null);
}
