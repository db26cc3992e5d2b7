import { supabase } from '../../services/supabase/client';
import { DRIVER_POOL_TYPES } from '../../shared/vocab';
import { dataOf, rowsOf } from '../answers';
import { resolveScope } from '../scope';
import type { DeliveryAssignment, DriverShift, Id } from '../types';

/**
 * The newest deliveries that were not cancelled; delivered ones count towards a driver's day. Of the driver they carry the
 * name only: with the status in it, each of a driver's deliveries would change whenever one does.
 */
export async function fetchActiveDeliveryAssignments(
  businessId?: Id | null,
  locationId?: Id | null,
): Promise<DeliveryAssignment[]> {
  const scope = resolveScope({ businessId, locationId });
  let query = supabase
    .from('delivery_assignments')
    .select('*, driver:driver_profiles(id, name)')
    .eq('business_id', scope.businessId)
    .neq('status', 'cancelled')
    .order('assigned_at', { ascending: false })
    .limit(250);
  if (scope.locationId != null) query = query.eq('location_id', scope.locationId);
  return rowsOf<DeliveryAssignment>(await query);
}
export { fetchActiveDeliveryAssignments as fetchDeliveryAssignments };

async function callProcedure<Answer>(name: string, parameters: Record<string, unknown>): Promise<Answer> {
  return dataOf<Answer>(await supabase.rpc(name, parameters));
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

export function settleDriverShiftRpc({
  shiftId,
  settledAmountCents,
  notes,
  shown,
  key,
}: {
  shiftId: Id;
  settledAmountCents?: number | null;
  notes?: string | null;
  /** What the screen showed of the shift: the backend books these figures, or refuses when they changed. */
  shown?: Partial<DriverShift>;
  /** Of the question that was answered: asked once more with it, the backend tells its outcome again. */
  key?: string;
}): Promise<Partial<DriverShift>> {
  return callProcedure('settle_driver_shift', {
    p_shift_id: Number(shiftId),
    p_settled_amount_cents: settledAmountCents ?? null,
    p_notes: notes ?? null,
    ...(shown && { p_shown: shown }),
    ...(key && { p_key: key }),
  });
}

export function recalculateDriverShiftRpc(shiftId: Id): Promise<DriverShift> {
  return callProcedure('recalculate_driver_shift', { p_shift_id: Number(shiftId) });
}
