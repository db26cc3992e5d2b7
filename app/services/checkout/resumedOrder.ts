import type { Id } from '../../data/types';
import { useOrderStore } from '../../store/useOrderStore';
import { isNotYetSold, isPaid, isTerminalStatus, ORDER_STATUSES } from '../orders/statusRules';
import { readPresentOrder, tellOrderChanged } from './changedOrder';

/**
 * Whether the order that the cart was taken back from may still be paid: to be asked before a guest pays. Another register
 * may have paid it, or cancelled it; then what is in the cart goes on as an order of its own. Without an answer the
 * payment may begin, since the backend looks again.
 */
export async function isResumedOrderOpen(orderId: Id): Promise<boolean> {
  const order = await readPresentOrder(orderId).catch(() => null);
  if (!order) return true;
  const isOver = order.closed || (isTerminalStatus(order.status) && !isNotYetSold(order.status));
  if (isPaid(order)) tellOrderChanged(order, 'orderList.alreadyPaid');
  else if (isOver) tellOrderChanged(order);
  else return true;
  if (order.status === ORDER_STATUSES.CANCELLED) useOrderStore.getState().clearRestoredOrderId();
  return false;
}
