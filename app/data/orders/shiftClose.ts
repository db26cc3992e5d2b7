import { supabase } from '../../services/supabase/client';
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

const IDS_PER_UPDATE = 100;
const TERMINAL_STATUSES = ['done', 'cancelled', 'refunded'];

function startOfToday(): IsoTime {
  const zone = locationTimeZone(getCurrentTenantScope().activeRestaurant);
  return startOfBusinessDay(new Date(), zone).toISOString();
}

/** The unclosed orders from before today, sorted by whether they may be closed. */
export async function fetchCloseShiftPreview({
  businessId,
  locationId,
  todayStartIso,
}: ScopeArguments & { todayStartIso?: IsoTime | null } = {}): Promise<CloseShiftPreview> {
  const scope = resolveScope({ businessId, locationId });
  if (!scope.locationId) throw new Error('Missing active location_id for close-shift preview.');

  const [orderAnswer, assignmentAnswer] = await Promise.all([
    supabase
      .from('orders')
      .select(
        'id, number, status, total, payment_method, payment_status, fulfillment_type, closed, created_at, transaction_id',
      )
      .eq('business_id', scope.businessId)
      .eq('location_id', scope.locationId)
      .not('closed', 'is', true)
      .not('status', 'in', NOT_YET_SOLD)
      .lt('created_at', todayStartIso ?? startOfToday())
      .order('created_at', { ascending: false })
      .limit(1000),
    supabase
      .from('delivery_assignments')
      .select('id, order_id, driver_id, status')
      .eq('business_id', scope.businessId)
      .eq('location_id', scope.locationId)
      .not('status', 'in', '(delivered,cancelled)')
      .limit(500),
  ]);
  const orders = rowsOf<PreviewRow>(orderAnswer).map((order) => ({
    ...order,
    orderNumber: order.number ?? order.id,
  }));
  const deliveries = rowsOf<{ order_id: number }>(assignmentAnswer);
  const delivering = new Set(positiveIds(deliveries.map((each) => each.order_id)));
  const held = orders.length > 0 ? await fetchHeldOrderIds(scope.businessId, orders) : new Set<number>();
  return sortByClosability(orders, held, delivering);
}

function sortByClosability(
  orders: CloseShiftOrder[],
  held: ReadonlySet<number>,
  delivering: ReadonlySet<number>,
): CloseShiftPreview {
  const terminalUnclosed: CloseShiftOrder[] = [];
  const priorDayStaleOpen: CloseShiftOrder[] = [];
  const blockedByHold: CloseShiftOrder[] = [];
  const blockedByDelivery: CloseShiftOrder[] = [];
  const listFor = (order: CloseShiftOrder) => {
    if (held.has(order.id)) return blockedByHold;
    if (delivering.has(order.id)) return blockedByDelivery;
    return TERMINAL_STATUSES.includes(order.status.trim().toLowerCase())
      ? terminalUnclosed
      : priorDayStaleOpen;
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

/** Stops at the first failure; what was closed until then stays closed. */
export async function closeOrdersByIds({
  businessId,
  locationId,
  orderIds = [],
}: ScopeArguments & { orderIds?: readonly Id[] | null }): Promise<{
  closedCount: number;
  closedIds: number[];
}> {
  const scope = resolveScope({ businessId, locationId });
  if (!scope.locationId) throw new Error('Missing active location_id for closing orders.');

  const closedIds: number[] = [];
  const updatedAt = new Date().toISOString();
  for (const ids of chunksOf(positiveIds(orderIds ?? []), IDS_PER_UPDATE)) {
    // One after the other, so that a failure leaves a clear state.
    // oxlint-disable-next-line no-await-in-loop
    const answer = await supabase
      .from('orders')
      .update({ closed: true, updated_at: updatedAt })
      .eq('business_id', scope.businessId)
      .eq('location_id', scope.locationId)
      .in('id', ids)
      .not('closed', 'is', true)
      .select('id');
    closedIds.push(...rowsOf<{ id: number }>(answer).map((order) => order.id));
  }
  return { closedCount: closedIds.length, closedIds };
}
