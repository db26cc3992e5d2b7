import { testBackend } from '../../../../local-backend/testing';
import { HARBOR } from '../../../../supabase/functions/tests/restaurant';

export interface BookedOrder {
  id: number;
  status: string;
  closed: boolean;
  isPaid: boolean;
  total: number;
  goods: number;
  tax: number;
  /** A sale whose own order others had changed or ended. */
  isSoldApart: boolean;
  /** The notes tell one dish from another. */
  lines: { note: string; quantity: number }[];
  cash: { received: number; amount: number }[];
}

export async function readBooks(): Promise<BookedOrder[]> {
  const { db } = await testBackend();
  const { rows } = await db.query<BookedOrder>(
    `select o.id, o.status, o.closed, o.payment_status is not distinct from 'paid' as "isPaid", o.total,
       o."subTotal" as goods, o."salesTax" as tax,
       exists (
         select 1 from private.settled_requests r where r.order_id = o.id and r.key like '%\\_sold'
       ) as "isSoldApart",
       (select coalesce(jsonb_agg(jsonb_build_object('note', l.instructions, 'quantity', l.quantity)), '[]')
        from "orderItems" l where l.order_id = o.id) as lines,
       (select coalesce(jsonb_agg(jsonb_build_object('received', c.data -> 'received_cents', 'amount', c.amount)), '[]')
        from charges c where c.order_id = o.id) as cash
     from orders o where o.business_id = $1 order by o.id`,
    [HARBOR],
  );
  return rows;
}

/** How often a dish may stand in the orders. */
export interface Bounds {
  least: number;
  most: number;
}

const unitsOf = (orders: readonly BookedOrder[], wanted?: string) =>
  orders
    .flatMap(({ lines }) => lines)
    .filter(({ note }) => wanted === undefined || note === wanted)
    .reduce((sum, { quantity }) => sum + quantity, 0);

/** What is wrong with the dishes, each of which costs 5.00 and 0.30 of tax. */
export function findWrongDishes(
  books: readonly BookedOrder[],
  dishes: ReadonlyMap<string, Bounds>,
): string[] {
  // Nobody sees a draft.
  const orders = books.filter(({ status }) => status !== 'cancelled' && status !== 'draft');
  // The order that a sale has left to others keeps its dishes, and staff are told to look at it.
  const others = orders.filter(({ isSoldApart }) => !isSoldApart);
  const misplaced = [...dishes].flatMap(([note, { least, most }]) => [
    ...(unitsOf(orders, note) < least ? [`The dish ${note} has vanished.`] : []),
    ...(unitsOf(others, note) > most ? [`The dish ${note} is there too often.`] : []),
  ]);
  const mispriced = orders.filter((order) => {
    const units = unitsOf([order]);
    return order.goods !== 500 * units || order.tax !== 30 * units;
  });
  return [...misplaced, ...mispriced.map(({ id }) => `Order ${id} has a wrong price.`)];
}

/** What is wrong with the cash. The register has told guests that theirs is booked: so much for what they handed over. */
export function findWrongCash(books: readonly BookedOrder[], told: ReadonlyMap<number, number>): string[] {
  const wrong = books.filter(
    ({ isPaid, total, cash }) => String(cash.map(({ amount }) => amount)) !== (isPaid ? String(total) : ''),
  );
  const booked = books.flatMap(({ cash }) => cash);
  const timesOf = (guest: number) => booked.filter(({ received }) => received === guest).length;
  const doubled = booked.filter(({ received }) => timesOf(received) > 1);
  const missing = [...told].filter(
    ([guest, cents]) => !booked.some(({ received, amount }) => received === guest && amount === cents),
  );
  return [
    ...wrong.map(({ id }) => `Order ${id} is paid otherwise than it says.`),
    ...doubled.map(({ received }) => `The cash of ${received} is booked twice.`),
    ...missing.map(([guest]) => `The cash of ${guest} is not booked.`),
  ];
}
