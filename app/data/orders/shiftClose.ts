import { supabase } from '../../services/supabase/client';
import { comparable } from '../../shared/fields';
import { FINISHED_ORDER_STATUSES } from '../../shared/vocab';
import { getCurrentTenantScope } from '../../utils/authStorage';
import { locationTimeZone, startOfBusinessDay } from '../../utils/businessDay';
import { rowsOf } from '../answers';
import { chunksOf, positiveIds } from '../ids';
import { resolveScope, type ScopeArguments } from '../scope';
import type { Id, IsoTime, Order } from '../types';
import { fetchHeldOrderIds } from './cardHolds';
import { NOT_YET_SOLD } from './selects';

type PreviewRow = Pick<
  Order,
  | 'id'
  | 'number'
  | 'status'
  | 'total'
  | 'payment_method'
  | 'payment_status'
  | 'fulfillment_type'
  | 'closed'
  | 'created_at'
  | 'transaction_id'
>;
export type CloseShiftOrder = PreviewRow & { orderNumber: number };

export interface CloseShiftPreview {
  totalUnclosed: number;
  /** The two lists of orders that may be closed, newest first. */
  eligibleOrders: CloseShiftOrder[];
  terminalUnclosed: CloseShiftOrder[];
  priorDayStaleOpen: CloseShiftOrder[];
  blockedByHold: CloseShiftOrder[];
  blockedByDelivery: CloseShiftOrder[];
}

const IDS_PER_REQUEST = 200;
const IDS_PER_UPDATE = 100;

function startOfToday(): IsoTime {
  const zone = locationTimeZone(getCurrentTenantScope().activeRestaurant);
  return startOfBusinessDay(new Date(), zone).toISOString();
}

/**
 * The unclosed orders from before today, sorted by whether they may be closed. One that was ordered for today or later is
 * still to be cooked.
 */
export async function fetchCloseShiftPreview({
  businessId,
  locationId,
  todayStartIso,
}: ScopeArguments & { todayStartIso?: IsoTime | null } = {}): Promise<CloseShiftPreview> {
  const scope = resolveScope({ businessId, locationId });
  if (!scope.locationId) throw new Error('Missing active location_id for close-shift preview.');

  const today = todayStartIso ?? startOfToday();
  const answer = await supabase
    .from('orders')
    .select(
      'id, number, status, total, payment_method, payment_status, fulfillment_type, closed, created_at, transaction_id',
    )
    .eq('business_id', scope.businessId)
    .eq('location_id', scope.locationId)
    .eq('closed', false)
    .not('status', 'in', NOT_YET_SOLD)
    .lt('created_at', today)
    .or(`scheduled_time.is.null,scheduled_time.lt.${today}`)
    .order('created_at', { ascending: false })
    .limit(1000);
  const orders = rowsOf<PreviewRow>(answer).map((order) => ({
    ...order,
    orderNumber: order.number ?? order.id,
  }));
  return sortByClosability(orders, await fetchProtected(scope.businessId, orders));
}

interface ProtectedOrders {
  /** Their card payment is held and not captured. */
  held: ReadonlySet<number>;
  /** A driver is on the way with them. */
  delivering: ReadonlySet<number>;
}

export async function fetchProtected(
  businessId: number,
  orders: readonly Pick<Order, 'id' | 'transaction_id'>[],
): Promise<ProtectedOrders> {
  const chunks = chunksOf(positiveIds(orders.map(({ id }) => id)), IDS_PER_REQUEST);
  const [held, ...deliveries] = await Promise.all([
    fetchHeldOrderIds(businessId, orders),
    ...chunks.map((ids) =>
      supabase
        .from('delivery_assignments')
        .select('order_id')
        .eq('business_id', businessId)
        .in('order_id', ids)
        .not('status', 'in', '(delivered,cancelled)'),
    ),
  ]);
  const rows = deliveries.flatMap((answer) => rowsOf<{ order_id: number }>(answer));
  return { held, delivering: new Set(positiveIds(rows.map((each) => each.order_id))) };
}

function sortByClosability(
  orders: CloseShiftOrder[],
  { held, delivering }: ProtectedOrders,
): CloseShiftPreview {
  const terminalUnclosed: CloseShiftOrder[] = [];
  const priorDayStaleOpen: CloseShiftOrder[] = [];
  const blockedByHold: CloseShiftOrder[] = [];
  const blockedByDelivery: CloseShiftOrder[] = [];
  const listFor = (order: CloseShiftOrder) => {
    if (held.has(order.id)) return blockedByHold;
    if (delivering.has(order.id)) return blockedByDelivery;
    return FINISHED_ORDER_STATUSES.includes(comparable(order.status)) ? terminalUnclosed : priorDayStaleOpen;
  };
  for (const order of orders) listFor(order).push(order);

  const eligibleOrders = [...terminalUnclosed, ...priorDayStaleOpen].toSorted(
    (a, b) => Date.parse(b.created_at) - Date.parse(a.created_at),
  );
  return {
    totalUnclosed: orders.length,
    eligibleOrders,
    terminalUnclosed,
    priorDayStaleOpen,
    blockedByHold,
    blockedByDelivery,
  };
}

/**
 * Closes those of the orders that nothing protects by now: since they were listed, one may have got a card payment or a
 * driver. Stops at the first failure; what was closed until then stays closed.
 */
export async function closeOrdersByIds({
  businessId,
  locationId,
  orderIds = [],
}: ScopeArguments & { orderIds?: readonly Id[] | null }): Promise<{
  closedCount: number;
  closedIds: number[];
}> {
  const { businessId: business, locationId: location } = resolveScope({ businessId, locationId });
  if (!location) throw new Error('Missing active location_id for closing orders.');

  const closedIds: number[] = [];
  for (const ids of chunksOf(positiveIds(orderIds ?? []), IDS_PER_UPDATE)) {
    // One after the other, so that a failure leaves a clear state.
    closedIds.push(...(await closeUnprotected(business, location, ids)));
  }
  return { closedCount: closedIds.length, closedIds };
}

async function closeUnprotected(businessId: number, locationId: number, ids: number[]): Promise<number[]> {
  const unclosed = supabase
    .from('orders')
    .select('id, transaction_id')
    .eq('business_id', businessId)
    .eq('location_id', locationId)
    .in('id', ids)
    .eq('closed', false);
  const orders = rowsOf<Pick<Order, 'id' | 'transaction_id'>>(await unclosed);
  const { held, delivering } = await fetchProtected(businessId, orders);
  const free = orders.map(({ id }) => id).filter((id) => !held.has(id) && !delivering.has(id));
  if (free.length === 0) return [];

  const update = supabase
    .from('orders')
    .update({ closed: true })
    .eq('business_id', businessId)
    .eq('location_id', locationId)
    .in('id', free)
    .eq('closed', false)
    .select('id');
  return rowsOf<{ id: number }>(await update).map(({ id }) => id);
}
