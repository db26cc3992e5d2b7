import { describe, expect, it } from 'vitest';
import { transformOrder } from '../../services/orders/transformOrder';
import { EMPTY_BOOK, makeBook, putOrder, takeOrder } from './book';

const order = (id: number, minute: number | null, changes: object = {}) =>
  transformOrder({
    id,
    created_at: minute === null ? undefined : new Date(Date.UTC(2027, 2, 1, 12, minute)).toISOString(),
    ...changes,
  });
const delivery = { fulfillment_type: 'Delivery' };
const ids = (orders: readonly { id: number }[]) => orders.map(({ id }) => id);

describe('the order book', () => {
  const book = makeBook([order(1, 10), order(2, 30, delivery), order(3, 20), order(4, null)], EMPTY_BOOK);

  it.each([
    ['the newest', order(9, 40), [9, 2, 3, 1, 4]],
    ['one between', order(9, 15), [2, 3, 9, 1, 4]],
    ['one of the same moment', order(9, 20), [2, 3, 9, 1, 4]],
    ['one without a time', order(9, null), [2, 3, 1, 4, 9]],
    ['a changed one', order(3, 20, { status: 'ready' }), [2, 3, 1, 4]],
    ['one with another time', order(1, 50), [1, 2, 3, 4]],
  ])('has %s in its place', (_what, added, expected) => {
    const next = putOrder(book, added);
    expect(ids(next.orders)).toEqual(expected);
    expect(next.ordersById.get(added.id)).toBe(added);
    expect(next.deliveryOrders).toBe(book.deliveryOrders);
    expect(ids(book.orders)).toEqual([2, 3, 1, 4]);
  });

  it('lists deliveries apart, also when an order becomes one or ceases to be', () => {
    const withTwo = putOrder(book, order(3, 20, { source: 'delivery' }));
    expect(ids(withTwo.deliveryOrders)).toEqual([2, 3]);
    expect(ids(putOrder(withTwo, order(2, 30)).deliveryOrders)).toEqual([3]);
    expect(ids(takeOrder(withTwo, 2).deliveryOrders)).toEqual([3]);
  });

  it('stays the same object when nothing new is learned', () => {
    expect(putOrder(book, order(3, 20))).toBe(book);
    expect(takeOrder(book, 99)).toBe(book);
    const again = makeBook([order(4, null), order(3, 20), order(2, 30, delivery), order(1, 10)], book);
    expect(again.orders).toBe(book.orders);
    expect(again.deliveryOrders).toBe(book.deliveryOrders);
    const changed = makeBook([order(1, 10), order(2, 30, delivery), order(3, 20, { status: 'ready' })], book);
    expect(changed.orders.filter((each) => book.orders.includes(each)).map(({ id }) => id)).toEqual([2, 1]);
  });
});
