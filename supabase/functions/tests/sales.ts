/*
 * Reads and clears the orders of both test restaurants straight from the database, and lists the
 * network faults that a sale can be tested with.
 */
import type { Fault } from '../../../local-backend/faults';
import { testBackend } from '../../../local-backend/testing';
import { HARBOR, MARKET } from './restaurant';

interface RecordedOrder {
  id: number;
  status: string;
  closed: boolean;
  payment_status: string | null;
  table_number: number | null;
  scheduled_time: Date | null;
  tip: number;
  total: number;
  /** Cents, by so many charges. */
  paid: number | null;
  charges: number;
  /**
   * Null for an order without lines, since a sum over no rows is null.
   */
  units: number | null;
  /** "2 Soup, 1 Tea" */
  dishes: string | null;
}

/** The orders of the test's restaurants, oldest first. */
export async function readOrders(): Promise<RecordedOrder[]> {
  const { db } = await testBackend();
  // Lines are summed in subqueries because joining them would repeat the charges: two charges of
  // 500 and two lines would give 2000 paid. The left join keeps unpaid orders, with 0 charges and
  // null paid.
  const { rows } = await db.query<RecordedOrder>(
    `select o.id, o.status, o.closed, o.payment_status, o.table_number, o.scheduled_time, o.tip, o.total,
       sum(c.amount)::int as paid, count(c)::int as charges,
       (select sum(quantity)::int from "orderItems" l where l.order_id = o.id) as units,
       (select string_agg(l.quantity || ' ' || l.name, ', ' order by l.name)
        from "orderItems" l where l.order_id = o.id) as dishes
     from orders o left join charges c on c.order_id = o.id
     where o.business_id in ($1, $2) group by o.id order by o.id`,
    [HARBOR, MARKET],
  );
  return rows;
}

export async function deleteOrders(): Promise<void> {
  const { db } = await testBackend();
  for (const table of ['charges', 'orders']) {
    // A table name can't be a bound parameter, so it comes from the fixed list above.
    await db.query(`delete from ${table} where business_id in ($1, $2)`, [HARBOR, MARKET]);
  }
}

// The two requests of a sale, and the ways in which a network can cut it short.
export const CREATE = 'rpc/create_pos_order_idempotent';
export const CHECKOUT = 'functions/checkout';
export const CUTS: readonly Fault[] = [
  { kind: 'lose-request', target: CREATE },
  { kind: 'lose-answer', target: CREATE },
  { kind: 'lose-request', target: CHECKOUT },
  { kind: 'lose-answer', target: CHECKOUT },
];
