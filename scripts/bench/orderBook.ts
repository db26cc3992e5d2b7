/*
 * Times how long one changed order takes to be transformed and put into a full book. The book is
 * built once from generated rows and then replaced by the result of each change, so every turn
 * works on the book that the last one left.
 */
import { transformOrder } from '../../app/services/orders/transformOrder';
import { EMPTY_BOOK, makeBook, putOrder } from '../../app/store/orderBook/book';

const ORDERS = 1000;
const CHANGES = 2000;
const OPENED = Date.parse('2027-03-01T12:00:00Z');

function orderRow(id: number, status = 'pending') {
  const lines = [1, 2, 3, 4].map((line) => ({
    id: id * 10 + line,
    item_id: line,
    name: `Dish ${line}`,
    quantity: line,
    price: 950,
    total: 950 * line,
    modifiers: [{ id: 'size_Large', name: 'Large', price: 150, price_cents: 150, quantity: 1 }],
  }));
  // The total matches the lines: 950 times 1 + 2 + 3 + 4 is 9500.
  return {
    id,
    number: id,
    business_id: 1,
    location_id: 1,
    status,
    fulfillment_type: id % 3 === 0 ? 'delivery' : 'pickup',
    total: 9500,
    orderItems: lines,
    created_at: new Date(OPENED + id * 30_000).toISOString(),
  };
}

/** How long a changed order takes from the backend's answer into a book of 1,000. */
export async function benchOrderBook() {
  const orders = Array.from({ length: ORDERS }, (_, index) => transformOrder(orderRow(index + 1)));
  let book = makeBook(orders, EMPTY_BOOK);
  const times = Array.from({ length: CHANGES }, (_, turn) => {
    // As 397 and 1,000 share no factor, the ids jump about (1, 398, 795, 192) and reach each order
    // twice in 2,000 turns. The row is made before the clock starts.
    const row = orderRow(1 + ((turn * 397) % ORDERS), `status ${turn}`);
    const start = performance.now();
    book = putOrder(book, transformOrder(row));
    return performance.now() - start;
  });
  const value = times.toSorted((a, b) => a - b)[CHANGES / 2];
  return [{ name: 'Changed order into a book of 1,000', value, unit: 'ms', target: 1 }];
}
