import type { Id } from '../../data/types';
import { formatOrderStatusStatic } from '../../i18n/formatters';
import { translate } from '../../i18n/translate';
import { useOrderStore } from '../../store/useOrderStore';
import { orderService, type OrderView } from '../OrderService';
import { showCartAlert } from './notices';

/** Says what another register has made of an order that this one still showed as it was. */
export function tellOrderChanged(
  { orderCode: code, status }: OrderView,
  text: 'orderList.statusNow' | 'orderList.alreadyPaid' | 'orderList.otherDishes' = 'orderList.statusNow',
): void {
  const values = { code, status: formatOrderStatusStatic(status) };
  showCartAlert(translate('orderList.changedTitle'), translate(text, values), 'info');
}

/** The order as it is now; the list learns of it too. Raises when there is none. */
export async function readPresentOrder(orderId: Id): Promise<OrderView> {
  const order = await orderService.getOrderById(orderId);
  if (!order) throw new Error(translate('orders.toasts.orderNotFound'));
  useOrderStore.getState().upsertOrder(order);
  return order;
}

/** They tell whether the dishes are still the same: every change gives an order new lines. */
export const lineIdsOf = ({ items }: OrderView): number[] =>
  items.map(({ id }) => id ?? 0).toSorted((one, other) => one - other);
