import { supabase } from '../../services/supabase/client';
import { COLLECTED_ORDER_STATES, FINISHED_ORDER_STATUSES } from '../../shared/vocab';
import { dataOf, rowsOf } from '../answers';
import type { Id, Order } from '../types';
import { fetchHeldOrderIds } from './cardHolds';
import { fetchProtected } from './shiftClose';

const OPEN_STATUSES = ['pending', 'in-process', 'ready', 'paid'];
const ORDERS_PER_ROUND = 100;

export type OpenOrderSummary = Pick<
  Order,
  'id' | 'business_id' | 'transaction_id' | 'status' | 'number' | 'total'
> & { orderNumber: number };
type CheckedOrder = Pick<Order, 'id' | 'business_id' | 'transaction_id'>;

function unclosedOrders<Row>(locationId: Id, columns: string, statuses: readonly string[]) {
  return supabase
    .from('orders')
    .select<string, Row>(columns)
    .eq('location_id', Number(locationId))
    .eq('closed', false)
    .in('status', statuses);
}

export async function fetchOpenOrdersSummaryForLocation(locationId: Id): Promise<OpenOrderSummary[]> {
  const columns = 'id, business_id, transaction_id, status, number, total';
  const query = unclosedOrders<Omit<OpenOrderSummary, 'orderNumber'>>(locationId, columns, OPEN_STATUSES);
  return rowsOf(await query).map((order) => ({
    ...order,
    orderNumber: order.number ?? order.id,
  }));
}

/** Those whose card payment is only held. */
export async function fetchHeldAmong(orders: readonly OpenOrderSummary[]): Promise<OpenOrderSummary[]> {
  const [first] = orders;
  const held = first ? await fetchHeldOrderIds(first.business_id, orders) : new Set();
  return orders.filter(({ id }) => held.has(id));
}

// Of an order that is done or closed nobody collects money any more, and the kitchen never cooks it. The backend's clock
// says whose time is still to come.
const IS_PAID = `or(total.eq.0,payment_status.in.(${COLLECTED_ORDER_STATES.join(',')}))`;
const IS_DUE = 'or(scheduled_time.is.null,scheduled_time.lte.now)';

/**
 * Leaves orders alone whose card payment is only held or that a driver has with him. The ids are named in the update, so
 * that an order that came in meanwhile is not swept along unchecked.
 */
async function updateFreeOrders(
  locationId: Id,
  statuses: readonly string[],
  condition: string,
  changes: Partial<Order>,
  among?: readonly Id[],
): Promise<void> {
  let lastId = 0;
  for (;;) {
    const page = unclosedOrders<CheckedOrder>(locationId, 'id, business_id, transaction_id', statuses)
      .or(condition)
      .gt('id', lastId)
      .order('id', { ascending: true })
      .limit(ORDERS_PER_ROUND);
    const orders = rowsOf(await page);
    const last = orders.at(-1);
    if (!last) return;

    const { held, delivering } = await fetchProtected(last.business_id, orders);
    const ids = orders
      .map(({ id }) => id)
      .filter((id) => !held.has(id) && !delivering.has(id) && (among?.includes(id) ?? true));
    if (ids.length > 0) {
      const update = supabase
        .from('orders')
        .update(changes)
        .eq('location_id', Number(locationId))
        .eq('closed', false)
        .in('status', statuses)
        .or(condition)
        .in('id', ids);
      dataOf(await update);
    }
    lastId = last.id;
  }
}

/** All of them, unless it is said among which. */
export async function markShiftOpenOrdersDone(locationId: Id, among?: readonly Id[]): Promise<void> {
  const condition = `and(${IS_PAID},${IS_DUE})`;
  await updateFreeOrders(locationId, OPEN_STATUSES, condition, { status: 'done' }, among);
}

export async function closeTerminalOrdersForLocation(locationId: Id): Promise<void> {
  await updateFreeOrders(locationId, FINISHED_ORDER_STATUSES, `status.neq.done,${IS_PAID}`, { closed: true });
}
