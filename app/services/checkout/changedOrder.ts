import type { Id } from '../../data/types';
import { formatOrderStatusStatic } from '../../i18n/formatters';
import { translate } from '../../i18n/translate';
import { contentOf } from '../../store/cart/lines';
import { toSeenOrder } from '../../store/cart/orderKey';
import { type PastLine, reorder } from '../../store/cart/reorder';
import { useCartStore } from '../../store/cart/store';
import { useOrderStore } from '../../store/useOrderStore';
import { transformOrder } from '../orders/transformOrder';
import { orderService, type OrderView } from '../OrderService';
import { alertStaff } from '../payments/notices';
import { showCartAlert } from './notices';
import type { OrderChangedError } from './orderErrors';
import { noteSeenOrder } from './orderKey';

/** Says what another register has made of an order that this one still showed as it was. */
export function tellOrderChanged(
  { orderCode: code, status }: OrderView,
  text: 'orderList.statusNow' | 'orderList.alreadyPaid' = 'orderList.statusNow',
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

/** Gives the cart the dishes that others have given its order, beside its own, and says so. */
export function takeUpDishes(order: OrderView, lines: readonly PastLine[]): void {
  noteSeenOrder(toSeenOrder(order.id, order.items));
  useCartStore.setState(contentOf(reorder({ items: lines })));
  const text = translate('orderList.otherDishes', { code: order.orderCode });
  alertStaff(translate('orderList.changedTitle'), text);
}

export const takeUpChange = ({ order, lines }: OrderChangedError): void =>
  takeUpDishes(transformOrder(order), lines);
