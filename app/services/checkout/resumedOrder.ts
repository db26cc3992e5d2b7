import type { Id } from '../../data/types';
import { useCartStore } from '../../store/useCartStore';
import { useOrderStore } from '../../store/useOrderStore';
import { isNotYetSold, isPaid, isTerminalStatus, ORDER_STATUSES } from '../orders/statusRules';
import type { OrderView } from '../OrderService';
import { lineIdsOf, readPresentOrder, tellOrderChanged } from './changedOrder';

const isOver = ({ closed, status }: OrderView) =>
  closed || (isTerminalStatus(status) && !isNotYetSold(status));

/** Whether another register has changed the dishes since. What this cart has sent itself, it may send again. */
function hasOtherDishes(order: OrderView): boolean {
  const { resumedOrder, orderKey } = useCartStore.getState();
  const isKnown = orderKey === null && Number(resumedOrder?.id) === order.id && resumedOrder?.lineIds;
  return Boolean(isKnown) && String(resumedOrder?.lineIds) !== String(lineIdsOf(order));
}

/**
 * Whether the cart may still become the order that it was taken back from: to be asked before a guest pays, and before the
 * order gets the dishes of the cart. Another register may have changed or paid it, or cancelled it; then what is in the
 * cart goes on as an order of its own. Without an answer the cart may go on, since the backend looks again.
 */
export async function isResumedOrderOpen(orderId: Id): Promise<boolean> {
  const order = await readPresentOrder(orderId).catch(() => null);
  if (!order) return true;
  if (isPaid(order)) tellOrderChanged(order, 'orderList.alreadyPaid');
  else if (isOver(order)) tellOrderChanged(order);
  else if (hasOtherDishes(order)) tellOrderChanged(order, 'orderList.otherDishes');
  else return true;
  if (order.status === ORDER_STATUSES.CANCELLED) useOrderStore.getState().clearRestoredOrderId();
  return false;
}
