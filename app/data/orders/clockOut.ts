import { supabase } from '../../services/supabase/client';
import { dataOf, rowsOf } from '../answers';
import type { Id, Order } from '../types';
import { fetchHeldOrderIds } from './cardHolds';

const OPEN_STATUSES = ['pending', 'in-process', 'ready', 'paid'];
const FINISHED_STATUSES = ['done', 'cancelled', 'refunded'];
const ORDERS_PER_ROUND = 100;

export type OpenOrderSummary = Pick<Order, 'id' | 'status' | 'number' | 'total'> & { orderNumber: number };
type HeldCheckRow = Pick<Order, 'id' | 'business_id' | 'transaction_id'>;

function unclosedOrders<Row>(locationId: Id, columns: string, statuses: readonly string[]) {
  return supabase
    .from('orders')
    .select<string, Row>(columns)
    .eq('location_id', Number(locationId))
    .eq('closed', false)
    .in('status', statuses);
}

export async function fetchOpenOrdersSummaryForLocation(locationId: Id): Promise<OpenOrderSummary[]> {
  const columns = 'id, status, number, total';
  const query = unclosedOrders<Omit<OpenOrderSummary, 'orderNumber'>>(locationId, columns, OPEN_STATUSES);
  return rowsOf(await query).map((order) => ({
    ...order,
    orderNumber: order.number ?? order.id,
  }));
}

/**
 * Orders whose card payment is only held are left alone: once done and closed, nobody would capture it. The ids are
 * named in the update, so that an order that came in meanwhile is not swept along unchecked.
 */
async function updateOrdersWithoutHold(
  locationId: Id,
  statuses: readonly string[],
  changes: Partial<Order>,
): Promise<void> {
  let lastId = 0;
  for (;;) {
    const page = unclosedOrders<HeldCheckRow>(locationId, 'id, business_id, transaction_id', statuses)
      .gt('id', lastId)
      .order('id', { ascending: true })
      .limit(ORDERS_PER_ROUND);
    // oxlint-disable-next-line no-await-in-loop
    const orders = rowsOf(await page);
    const last = orders.at(-1);
    if (!last) return;

    // oxlint-disable-next-line no-await-in-loop
    const held = await fetchHeldOrderIds(last.business_id, orders);
    const ids = orders.map((order) => order.id).filter((id) => !held.has(id));
    if (ids.length > 0) {
      const update = supabase
        .from('orders')
        .update({ ...changes, updated_at: new Date().toISOString() })
        .eq('location_id', Number(locationId))
        .eq('closed', false)
        .in('status', statuses)
        .in('id', ids);
      // oxlint-disable-next-line no-await-in-loop
      dataOf(await update);
    }
    lastId = last.id;
  }
}

export async function markShiftOpenOrdersDone(locationId: Id): Promise<void> {
  await updateOrdersWithoutHold(locationId, OPEN_STATUSES, { status: 'done' });
}

export async function closeTerminalOrdersForLocation(locationId: Id): Promise<void> {
  await updateOrdersWithoutHold(locationId, FINISHED_STATUSES, { closed: true });
}
