import type { Id } from '../../data/types';
import { formatOrderStatusStatic } from '../../i18n/formatters';
import { translate } from '../../i18n/translate';
import { countDishes, mergeLines, type PastLine } from '../../shared/dishes';
import { isSameContent } from '../../shared/sameContent';
import { compareHandovers, handoverOf } from '../../store/cart/handover';
import { contentOf } from '../../store/cart/lines';
import { toSeenOrder } from '../../store/cart/orderKey';
import { reorder } from '../../store/cart/reorder';
import { useCartStore } from '../../store/cart/store';
import type { Handover } from '../../store/cart/types';
import { useOrderStore } from '../../store/useOrderStore';
import { tellFailure } from '../failure';
import { serializeOrderItemsCents } from '../orders/lines';
import { isCancelled, isPaid } from '../orders/statusRules';
import { transformOrder } from '../orders/transformOrder';
import type { OrderView } from '../orders/types';
import { orderService } from '../OrderService';
import { alertStaff } from '../payments/notices';
import { showCartAlert } from './notices';
import { tellLeftCash } from './paying/leftCash';
import { type CartOrder, takeOrder } from './placing/cartOrder';
import { leaveOrder } from './placing/leaveOrder';
import { type OrderChangedError, OrderEndedError } from './placing/orderErrors';
import { claimOrderKey, keyOfCart, noteSeenOrder } from './placing/orderKey';
import { sentHandover, toOrderPayload } from './placing/payload';
import { placeOrder } from './placing/placeOrder';
import { settingsOf } from './takingBack/cartSettings';

/** Says what another register has made of an order that this one still showed as it was. */
export function tellOrderChanged(
  { orderCode: code, status }: OrderView,
  text: 'orderList.statusNow' | 'orderList.alreadyPaid' = 'orderList.statusNow',
): void {
  const values = { code, status: formatOrderStatusStatic(status) };
  showCartAlert(translate('orderList.changedTitle'), translate(text, values), 'info');
  // Perhaps it was paid here, and its guest still waits for the change.
  void tellLeftCash();
}

/** The order as it is now; the list learns of it too. Raises when there is none. */
export async function readPresentOrder(orderId: Id): Promise<OrderView> {
  const order = await orderService.getOrderById(orderId);
  if (!order) throw new Error(translate('orders.toasts.orderNotFound'));
  useOrderStore.getState().upsertOrder(order);
  return order;
}

function handoverOfCart(): Handover {
  const cart = takeOrder(() => null);
  return sentHandover(toOrderPayload(cart, 'draft'));
}

/** What others have changed of the way to the guest. An older app has not noted how it was before. */
const findNews = (order: OrderView, before = handoverOf(order)) =>
  compareHandovers(before, handoverOfCart(), handoverOf(order));

/** Gives the cart what others have made of its order, beside what was changed here, and says so. */
function takeUp(
  order: OrderView,
  lines: readonly PastLine[],
  { changed, isTheirs }: ReturnType<typeof findNews>,
): void {
  const own = countDishes(serializeOrderItemsCents(useCartStore.getState().cartItems));
  const hasOtherDishes = !isSameContent(countDishes(lines), own);
  noteSeenOrder(toSeenOrder(order));
  useCartStore.setState({
    ...(hasOtherDishes && contentOf(reorder({ items: lines }))),
    ...settingsOf(order, isTheirs),
  });
  const changes = changed.map((fact) => translate(`common.${fact}`));
  const text = changes.length > 0 ? 'orderList.otherHandover' : 'orderList.otherDishes';
  if (hasOtherDishes) changes.unshift(translate('orders.detail.items'));
  const values = { code: order.orderCode, changes: changes.join(', ') };
  alertStaff(translate('orderList.changedTitle'), translate(text, values));
}

export function takeUpChange({ order: record, isTaken, lines }: OrderChangedError): void {
  const order = transformOrder(record);
  takeUp(order, lines, findNews(order, isTaken ? handoverOfCart() : keyOfCart().seen?.handover));
}

/** Gives the cart what another register has made of its order. False when that is nothing. */
function takeUpOther(order: OrderView, { items }: CartOrder): boolean {
  const { seen, unanswered } = keyOfCart();
  // Only the backend knows whether it has taken what this cart sent last.
  if (seen?.id !== order.id || Object.keys(unanswered).length > 0) return false;
  const present = toSeenOrder(order);
  if (String(present.lineIds) === String(seen.lineIds)) return false;
  const news = findNews(order, seen.handover);
  if (isSameContent(present.dishes, seen.dishes) && news.changed.length === 0) {
    // Sent again as it was. The backend asks for the lines that it got by that.
    noteSeenOrder(present);
    return false;
  }
  takeUp(order, mergeLines(serializeOrderItemsCents(items), order.items, seen.dishes), news);
  return true;
}

/** The same while its guest is paying: the order comes from the list, which may be older than what the cart knows. */
export function takeUpNews(order: OrderView, cart: CartOrder): boolean {
  const newestOf = (lineIds: readonly number[] = []) => Math.max(0, ...lineIds);
  const { lineIds } = toSeenOrder(order);
  return newestOf(lineIds) > newestOf(keyOfCart().seen?.lineIds) && takeUpOther(order, cart);
}

/**
 * Lets the cart go on with what its paid order has not got, which only the backend knows. False when that is nothing. In all
 * other cases staff know, also when nobody answers.
 */
async function keepRest(cart: CartOrder): Promise<boolean> {
  const { restoredOrderId, scope } = cart;
  try {
    const content = { ...toOrderPayload(cart, 'draft', scope), status: undefined };
    await placeOrder({ content, key: await claimOrderKey(), restoredOrderId });
  } catch (error) {
    if (!(error instanceof OrderEndedError)) tellFailure(translate('common.error'), error);
    else if (error.lines.length === 0) return false;
    else leaveOrder(error);
    return true;
  }
  return false;
}

/**
 * Looks once more at the order that the cart has in the backend: before a guest pays, and before the order gets the dishes
 * of the cart. True when the cart may go on with it. Where another register has changed, paid or cancelled it, the cart
 * takes that over, and staff know. Without an answer the cart may go on, since the backend looks again.
 */
export async function reviewCartOrder(cart: CartOrder, onWait?: () => void): Promise<boolean> {
  const { restoredOrderId } = cart;
  // After a refused payment a cart that was not taken back has one, too.
  const orderId = restoredOrderId ?? keyOfCart().seen?.id;
  if (!orderId) return true;
  onWait?.();
  const order = await readPresentOrder(orderId).catch(() => null);
  if (!order) return true;
  if (isCancelled(order) && !restoredOrderId) return true;
  // One that was filed away, or that the kitchen is done with, is open again once it is paid or sent.
  if (!isPaid(order) && !isCancelled(order)) return !takeUpOther(order, cart);

  if (!isPaid(order)) tellOrderChanged(order);
  else if (await keepRest(cart)) void tellLeftCash();
  else tellOrderChanged(order, 'orderList.alreadyPaid');
  if (isCancelled(order)) useOrderStore.getState().clearRestoredOrderId();
  return false;
}
