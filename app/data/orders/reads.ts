import { supabase } from '../../services/supabase/client';
import { getCurrentTenantScope } from '../../utils/authStorage';
import { dataOf, rowsOf } from '../answers';
import { readNewestFirst } from '../pages';
import { resolveScope, type ScopeArguments } from '../scope';
import type { Id, IsoTime, Order } from '../types';
import { NOT_YET_SOLD, ORDER_FULL_SELECT, SAVED_ORDER_SELECT } from './selects';

/** The open orders of a location and those finished between the two times, newest first. */
export async function fetchOrdersForLocation({
  businessId,
  locationId,
  closedTodayStartIso,
  closedTodayEndIso,
}: ScopeArguments & {
  closedTodayStartIso?: IsoTime | null;
  closedTodayEndIso?: IsoTime | null;
}): Promise<Order[]> {
  const scope = resolveScope({ businessId, locationId });
  if (!scope.locationId) throw new Error('Missing active location_id for order lookup.');

  const ordersThatAre = (closed: boolean) =>
    supabase
      .from('orders')
      .select(ORDER_FULL_SELECT)
      .eq('business_id', scope.businessId)
      .eq('location_id', scope.locationId)
      .eq('closed', closed)
      .not('status', 'in', NOT_YET_SOLD);
  const closedOfDay = () => {
    let query = ordersThatAre(true);
    if (closedTodayStartIso) query = query.gte('finished_at', closedTodayStartIso);
    return closedTodayEndIso ? query.lt('finished_at', closedTodayEndIso) : query;
  };
  const [open, closed] = await Promise.all([
    readNewestFirst<Order>(() => ordersThatAre(false)),
    readNewestFirst<Order>(closedOfDay),
  ]);
  // An order closed between the two reads is in both.
  const ordersById = new Map<number, Order>();
  for (const order of [...open, ...closed]) {
    if (!ordersById.has(order.id)) ordersById.set(order.id, order);
  }
  return [...ordersById.values()].toSorted((a, b) => Date.parse(b.created_at) - Date.parse(a.created_at));
}

/**
 * Every order of a location that changed since the given time, newest change first. Parked and unfinished orders
 * come too: an order parked on another tablet has to leave this one's book.
 */
export async function fetchOrdersDeltaForLocation({
  businessId,
  locationId,
  updatedAfterIso,
}: ScopeArguments & { updatedAfterIso?: IsoTime | null }): Promise<Order[]> {
  const scope = resolveScope({ businessId, locationId });
  if (!scope.locationId) throw new Error('Missing active location_id for order delta lookup.');

  let query = supabase
    .from('orders')
    .select(ORDER_FULL_SELECT)
    .eq('business_id', scope.businessId)
    .eq('location_id', scope.locationId)
    .order('updated_at', { ascending: false });
  if (updatedAfterIso) query = query.gte('updated_at', updatedAfterIso);
  return rowsOf<Order>(await query);
}

/** The time of a location's latest change, by the backend's clock; null when it has no orders. */
export async function fetchLatestOrderChange(scopeArguments: ScopeArguments): Promise<IsoTime | null> {
  const { businessId, locationId } = resolveScope(scopeArguments);
  const query = supabase
    .from('orders')
    .select<string, Pick<Order, 'updated_at'>>('updated_at')
    .eq('business_id', businessId)
    .eq('location_id', locationId)
    .order('updated_at', { ascending: false })
    .limit(1);
  return rowsOf(await query)[0]?.updated_at ?? null;
}

export async function fetchOrderById(
  orderId: Id | null | undefined,
  businessId?: Id | null,
  locationId?: Id | null,
): Promise<Order | null> {
  if (!orderId) return null;
  const scope = getCurrentTenantScope();
  const business = businessId ?? scope.businessId;
  const location = locationId ?? scope.locationId;

  let query = supabase.from('orders').select(ORDER_FULL_SELECT).eq('id', Number(orderId));
  if (business) query = query.eq('business_id', Number(business));
  if (location) query = query.eq('location_id', Number(location));
  return dataOf<Order | null>(await query.maybeSingle());
}

/** Those of a location's orders that are still there. */
export async function fetchOrdersByIds(
  orderIds: readonly number[],
  { businessId, locationId }: { businessId: number; locationId: number },
): Promise<Order[]> {
  const query = supabase
    .from('orders')
    .select(ORDER_FULL_SELECT)
    .in('id', orderIds)
    .eq('business_id', businessId)
    .eq('location_id', locationId);
  return rowsOf<Order>(await query);
}

/** Carts that staff parked for later, newest first. */
export async function fetchAbandonedOrders({
  businessId,
  locationId,
  limit,
}: ScopeArguments & { limit?: number | null } = {}): Promise<Order[]> {
  const scope = resolveScope({ businessId, locationId });
  let query = supabase
    .from('orders')
    .select(SAVED_ORDER_SELECT)
    .eq('business_id', scope.businessId)
    .eq('status', 'abandoned')
    .eq('closed', false)
    .order('created_at', { ascending: false })
    .limit(limit || 100);
  if (scope.locationId) query = query.eq('location_id', scope.locationId);
  return rowsOf<Order>(await query);
}
