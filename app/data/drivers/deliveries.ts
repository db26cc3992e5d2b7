import { supabase } from '../../services/supabase/client';
import { DRIVER_POOL_TYPES } from '../../shared/vocab';
import { goFirst } from '../../utils/readTurns';
import { dataOf, rowsOf } from '../answers';
import { resolveScope } from '../scope';
import type { DeliveryAssignment, Id } from '../types';

const NEWEST = 250;

/** Of the driver the name only: with the status in it, each of a driver's deliveries would change whenever one does. */
const WITH_DRIVER = '*, driver:driver_profiles(id, name)';

/**
 * The newest deliveries that were not cancelled, and all of orders that are still open: whoever brought one weeks ago must
 * not seem to have it with him again. Delivered ones count towards a driver's day.
 */
export async function fetchActiveDeliveryAssignments(
  businessId?: Id | null,
  locationId?: Id | null,
): Promise<DeliveryAssignment[]> {
  const scope = resolveScope({ businessId, locationId });
  let query = supabase
    .from('delivery_assignments')
    .select(WITH_DRIVER)
    .eq('business_id', scope.businessId)
    .neq('status', 'cancelled')
    .order('assigned_at', { ascending: false })
    .limit(NEWEST);
  if (scope.locationId != null) query = query.eq('location_id', scope.locationId);
  const newest = rowsOf<DeliveryAssignment>(await query);
  if (newest.length < NEWEST) return newest;
  const known = new Set(newest.map(({ id }) => id));
  return [...newest, ...(await fetchDeliveriesOfOpenOrders(scope)).filter(({ id }) => !known.has(id))];
}

async function fetchDeliveriesOfOpenOrders({ businessId, locationId }: ReturnType<typeof resolveScope>) {
  let query = supabase
    .from('orders')
    .select<string, { deliveries: DeliveryAssignment[] }>(`deliveries:delivery_assignments(${WITH_DRIVER})`)
    .eq('business_id', businessId)
    .eq('closed', false)
    .not('driver_profile_id', 'is', null);
  if (locationId != null) query = query.eq('location_id', locationId);
  return rowsOf(await query)
    .flatMap(({ deliveries }) => deliveries)
    .filter(({ status }) => status !== 'cancelled')
    .toSorted((a, b) => b.id - a.id);
}
export { fetchActiveDeliveryAssignments as fetchDeliveryAssignments };

async function callProcedure<Answer>(name: string, parameters: Record<string, unknown>): Promise<Answer> {
  return dataOf<Answer>(await goFirst(supabase.rpc(name, parameters)));
}

const POOL_SOURCES: readonly string[] = Object.values(DRIVER_POOL_TYPES);
const USUAL_DISTANCE_MILES = 2.5;

/** The driver whom the screen shows on the order, null for nobody. The backend refuses when it is another one by now. */
interface Shown {
  shownDriverId?: Id | null;
}

const shownParameter = ({ shownDriverId }: Shown) =>
  shownDriverId === undefined ? {} : { p_shown_driver_id: Number(shownDriverId ?? 0) };

export function assignDeliveryDriverRpc({
  orderId,
  driverProfileId,
  distanceMiles,
  poolSource,
  ...shown
}: Shown & {
  orderId: Id;
  driverProfileId?: Id | null;
  distanceMiles?: number | null;
  poolSource?: string | null;
}): Promise<unknown> {
  return callProcedure('assign_delivery_driver', {
    p_order_id: Number(orderId),
    p_driver_id: driverProfileId ? Number(driverProfileId) : null,
    p_distance_miles: distanceMiles ?? USUAL_DISTANCE_MILES,
    p_pool_source: poolSource && POOL_SOURCES.includes(poolSource) ? poolSource : null,
    ...shownParameter(shown),
  });
}

export function unassignDeliveryDriverRpc(orderId: Id, shown: Shown = {}): Promise<unknown> {
  return callProcedure('unassign_delivery_driver', {
    p_order_id: Number(orderId),
    ...shownParameter(shown),
  });
}

export function updateDeliveryStatusRpc({
  assignmentId,
  newStatus,
  cashCollectedCents,
  podNote,
}: {
  assignmentId: Id;
  newStatus: string;
  cashCollectedCents?: number | null;
  podNote?: string | null;
}): Promise<unknown> {
  return callProcedure('update_delivery_status', {
    p_assignment_id: Number(assignmentId),
    p_new_status: newStatus,
    p_cash_collected_cents: cashCollectedCents ?? null,
    p_pod_note: podNote ?? null,
  });
}
