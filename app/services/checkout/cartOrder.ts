import type { Id } from '../../data/types';
import { toSeenOrder } from '../../store/cart/orderKey';
import { useOrderStore } from '../../store/useOrderStore';
import { mergeLines } from '../orders/dishes';
import { normalizeCartItemsForOrder, serializeOrderItemsCents } from '../orders/lines';
import { isNotYetSold, isPaid, isTerminalStatus, ORDER_STATUSES } from '../orders/statusRules';
import type { OrderView } from '../OrderService';
import { readPresentOrder, takeUpDishes, tellOrderChanged } from './changedOrder';
import type { OrderSnapshot } from './flow';
import { keyOfCart } from './orderKey';

const isOver = ({ closed, status }: OrderView) =>
  closed || (isTerminalStatus(status) && !isNotYetSold(status));

/** Puts the dishes into the cart that another register has given the order. */
function takesUpDishes(order: OrderView, { cartItems, getToppingById }: OrderSnapshot): boolean {
  const { seen, unanswered } = keyOfCart();
  // Only the backend knows whether it has taken what this cart sent last.
  if (seen?.id !== order.id || Object.keys(unanswered).length > 0) return false;
  if (String(toSeenOrder(order.id, order.items).lineIds) === String(seen.lineIds)) return false;
  const own = serializeOrderItemsCents(normalizeCartItemsForOrder(cartItems, getToppingById));
  takeUpDishes(order, mergeLines(own, order.items, seen.dishes));
  return true;
}

/** The order that the cart has in the backend: the one that it was taken back from, or its own after a refused payment. */
export const backendOrderOf = ({ restoredOrderId }: OrderSnapshot): Id | null =>
  restoredOrderId ?? keyOfCart().seen?.id ?? null;

/**
 * Whether the cart may go on with the order that it has in the backend: to be asked before a guest pays, and before the
 * order gets the dishes of the cart. Another register may have changed or paid it, or cancelled it; then what is in the
 * cart goes on as an order of its own. Without an answer the cart may go on, since the backend looks again.
 */
export async function isCartOrderOpen(cart: OrderSnapshot): Promise<boolean> {
  const { restoredOrderId } = cart;
  const orderId = backendOrderOf(cart);
  const order = orderId ? await readPresentOrder(orderId).catch(() => null) : null;
  if (!order) return true;
  const isCancelled = order.status === ORDER_STATUSES.CANCELLED;
  if (isCancelled && !restoredOrderId) return true;
  if (isPaid(order)) tellOrderChanged(order, 'orderList.alreadyPaid');
  else if (isOver(order)) tellOrderChanged(order);
  else return !takesUpDishes(order, cart);
  if (isCancelled) useOrderStore.getState().clearRestoredOrderId();
  return false;
}
