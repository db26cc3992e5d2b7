import { isDeliveryOrder } from '../../services/orders/deliveryPlace';
import type { OrderView } from '../../services/orders/types';
import { isSameContent, keepKnown } from '../../shared/sameContent';
import type { OrderBook } from './types';

export const EMPTY_BOOK: OrderBook = { orders: [], deliveryOrders: [], ordersById: new Map() };

type List = readonly OrderView[];

/** Orders without a time count as the oldest. */
const timeOf = ({ createdAt }: OrderView): number => (createdAt && Date.parse(createdAt)) || -Infinity;

/** Where an order belongs in a list that has the newest first; behind those of the same moment. */
function placeFor(order: OrderView, list: List): number {
  const time = timeOf(order);
  let [low, high] = [0, list.length];
  while (low < high) {
    const middle = (low + high) >> 1;
    if (timeOf(list[middle]) >= time) low = middle + 1;
    else high = middle;
  }
  return low;
}

function replaceIn(list: List, before: OrderView | undefined, after: OrderView | undefined): List {
  if (!before && !after) return list;
  const changed = [...list];
  const place = before ? list.indexOf(before) : -1;
  if (before && after && before.createdAt === after.createdAt) {
    changed[place] = after;
    return changed;
  }
  if (place >= 0) changed.splice(place, 1);
  if (after) changed.splice(placeFor(after, changed), 0, after);
  return changed;
}

const ifDelivery = (order: OrderView | undefined) => (order && isDeliveryOrder(order) ? order : undefined);

function change(book: OrderBook, id: number, after: OrderView | undefined): OrderBook {
  const before = book.ordersById.get(id);
  if (before === after || (before && after && isSameContent(before, after))) return book;
  const ordersById = new Map(book.ordersById);
  if (after) ordersById.set(id, after);
  else ordersById.delete(id);
  return {
    ordersById,
    orders: replaceIn(book.orders, before, after),
    deliveryOrders: replaceIn(book.deliveryOrders, ifDelivery(before), ifDelivery(after)),
  };
}

/** Nothing is sorted anew, and whatever the order doesn't concern stays the same object, so that no screen redraws it. */
export const putOrder = (book: OrderBook, order: OrderView): OrderBook => change(book, order.id, order);

export const takeOrder = (book: OrderBook, orderId: number): OrderBook => change(book, orderId, undefined);

const idOf = ({ id }: OrderView) => id;

/** A whole new book. Orders that stand in the known one unchanged are taken from there. */
export function makeBook(loaded: List, known: OrderBook): OrderBook {
  const sorted = loaded.toSorted((a, b) => {
    const [timeA, timeB] = [timeOf(a), timeOf(b)];
    return timeA === timeB ? 0 : timeB - timeA;
  });
  const orders = keepKnown(sorted, known.orders, idOf);
  return {
    ordersById: new Map(orders.map((order) => [order.id, order])),
    orders,
    deliveryOrders: keepKnown(orders.filter(isDeliveryOrder), known.deliveryOrders, idOf),
  };
}
