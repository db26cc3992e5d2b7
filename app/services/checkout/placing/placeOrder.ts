import { type CreatedOrderAnswer, createOrderIdempotent, rewriteOrder } from '../../../data/orders/writes';
import type { Id, Order } from '../../../data/types';
import { translate } from '../../../i18n/translate';
import { mergeLines } from '../../../shared/dishes';
import { formatOrderCode } from '../../../shared/formatters';
import { dishesBefore, toSeenOrder } from '../../../store/cart/orderKey';
import { useCartStore } from '../../../store/cart/store';
import type { CartTry } from '../../../store/cart/types';
import { isCancelled, isPaid } from '../../orders/statusRules';
import { transformOrder } from '../../orders/transformOrder';
import { orderKeyOf } from '../keys';
import type { PosOrderPayload } from '../types';
import { OrderChangedError, OrderEndedError } from './orderErrors';
import { claimTry, countFrom, noteSeenOrder } from './orderKey';

/** Without a status, an order that was taken back keeps its own. */
export type OrderContent = Omit<PosOrderPayload, 'status'> & { status?: string };

interface Placing {
  content: OrderContent;
  key: string;
  restoredOrderId?: Id | null;
  /** Of an order that waited in the outbox; the cart knows its own. */
  queuedTry?: CartTry | null;
}

/**
 * Brings the cart's order in the backend to the given content: the order that was taken back into the cart, or the one
 * that its key has made or makes now. Raises an `OrderChangedError` when others have changed its dishes meanwhile, and an
 * `OrderEndedError` once it is paid or cancelled: the answer of a sale may have got lost, too.
 */
export async function placeOrder(placing: Placing): Promise<Order> {
  const { content, key, restoredOrderId, queuedTry } = placing;
  const orderKey = orderKeyOf(key);
  const cartTry = queuedTry ?? (await claimTry(content, orderKey));
  const request = cartTry
    ? { ...content, cart_try: cartTry.number, seen_line_ids: cartTry.seen?.lineIds ?? [] }
    : content;
  const answer = await (restoredOrderId
    ? rewriteOrder(restoredOrderId, request, orderKey)
    : createOrderIdempotent(request, orderKey));
  const order = toOrder(answer);
  const takenTry = answer.taken_try ?? 0;
  if (isCancelled(order) || isPaidOrder(order)) throw toEnd(order, content, cartTry, takenTry);
  if (!cartTry) return order;
  if (!queuedTry && takenTry > cartTry.number) {
    // A full device has forgotten the last tries, and this one counted as older than they were.
    await countFrom(takenTry);
    return placeOrder(placing);
  }
  if (answer.has_other_lines) throw toChange(order, content, cartTry, takenTry);
  if (useCartStore.getState().orderKey?.key === orderKey) {
    noteSeenOrder(toSeenOrder(transformOrder(order)));
  }
  return order;
}

function toOrder(answer: CreatedOrderAnswer): Order {
  const { taken_try: _try, has_other_lines: _lines, ...record } = answer;
  const order = record.order ?? record;
  if (!isOrder(order)) throw new Error('Order creation RPC did not return an order ID.');
  return order;
}

const isOrder = (record: Partial<Order>): record is Order => Boolean(record.id);

function toChange(order: Order, { items }: OrderContent, cartTry: CartTry, takenTry: number) {
  const lines = mergeLines(items, order.orderItems ?? [], dishesBefore(cartTry, takenTry));
  return new OrderChangedError(order, takenTry >= cartTry.number, lines);
}

function toEnd(order: Order, { items }: OrderContent, cartTry: CartTry | null, takenTry: number) {
  const isOff = isCancelled(order);
  const text = isOff
    ? `The order is ${order.status}.`
    : translate('orderList.alreadyPaid', { code: formatOrderCode(order) });
  // Whoever doesn't count his tries repeats one.
  const isTaken = !cartTry || takenTry >= cartTry.number;
  const added = cartTry ? mergeLines(items, [], dishesBefore(cartTry, takenTry)) : [];
  return new OrderEndedError(text, order, isOff, isTaken, isOff ? items : added);
}

const isPaidOrder = (order: Order) => isPaid({ paymentStatus: order.payment_status ?? '' });
