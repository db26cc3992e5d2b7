import { supabase } from '../../services/supabase/client';
import { DELIVERIES_UNDER_WAY } from '../../shared/vocab';
import { positiveIds } from '../ids';
import { requireBusinessId } from '../scope';
import type { DeliveryAssignment, DriverShift, Id } from '../types';
import { unassignDeliveryDriverRpc } from './deliveries';
import { recalculateDriverShiftRpc } from './shifts';

interface OrderKey {
  orderId: number;
  businessId: number;
}
interface CancellationRequest {
  orderId?: Id | null;
  businessId?: Id | null;
  reason?: string | null;
}
type OpenDelivery = Pick<DeliveryAssignment, 'id' | 'driver_id' | 'shift_id' | 'status'>;

const ENDED = '(delivered,cancelled)';

/**
 * Takes an order's open deliveries, with the cash to collect, off its driver. A cancelled order stays cancelled
 * whatever fails here, so backend failures are not thrown.
 */
export async function cancelDeliveryAssignmentsForOrder(
  target: Id | CancellationRequest | null | undefined,
  reason?: string | null,
): Promise<{ cancelledCount: number }> {
  const request: CancellationRequest =
    typeof target === 'object' && target !== null ? target : { orderId: target };
  if (!request.orderId) return { cancelledCount: 0 };
  const order = { orderId: Number(request.orderId), businessId: requireBusinessId(request.businessId) };

  const { data, error } = await supabase
    .from('delivery_assignments')
    .select('id, driver_id, shift_id, status')
    .eq('order_id', order.orderId)
    .eq('business_id', order.businessId)
    .not('status', 'in', ENDED);
  const deliveries: OpenDelivery[] = data ?? [];
  // After a failed read there may well be a delivery, so it is cancelled unseen.
  if (!error && deliveries.length === 0) {
    await clearDriverOfOrder(order);
    return { cancelledCount: 0 };
  }

  const isUnassigned = await unassignDriver(order.orderId);
  await cancelOpenDeliveries(order, request.reason ?? reason);
  if (!isUnassigned) {
    await clearDriverOfOrder(order);
    await freeIdleDrivers(positiveIds(deliveries.map((delivery) => delivery.driver_id)));
    await recalculateShifts(order.businessId, positiveIds(deliveries.map((delivery) => delivery.shift_id)));
  }
  return { cancelledCount: deliveries.length };
}

async function unassignDriver(orderId: number): Promise<boolean> {
  try {
    await unassignDeliveryDriverRpc(orderId);
    return true;
  } catch (error) {
    console.warn(
      '[driversRepo] unassignDeliveryDriverRpc fallback during cancellation:',
      error instanceof Error ? error.message : error,
    );
    return false;
  }
}

async function cancelOpenDeliveries({ orderId, businessId }: OrderKey, reason?: string | null) {
  await supabase
    .from('delivery_assignments')
    .update({
      status: 'cancelled',
      driver_id: null,
      shift_id: null,
      ...(reason && { proof_of_delivery_note: reason }),
    })
    .eq('order_id', orderId)
    .eq('business_id', businessId)
    .not('status', 'in', ENDED);
}

async function clearDriverOfOrder({ orderId, businessId }: OrderKey) {
  await supabase
    .from('orders')
    .update({ driver_id: null, driver_profile_id: null })
    .eq('id', orderId)
    .eq('business_id', businessId);
}

export async function countOpenDeliveries(driverId: number): Promise<number> {
  const { count, error } = await supabase
    .from('delivery_assignments')
    .select('id', { count: 'exact', head: true })
    .eq('driver_id', driverId)
    .in('status', DELIVERIES_UNDER_WAY);
  if (error) throw error;
  return count ?? 0;
}

/** A driver whose deliveries can't be counted stays busy: better idle for a moment than sent off twice. */
export async function freeIdleDrivers(driverIds: readonly number[]): Promise<void> {
  await Promise.all(
    driverIds.map(async (driverId) => {
      if ((await countOpenDeliveries(driverId).catch(() => 1)) > 0) return;
      await supabase
        .from('driver_profiles')
        .update({ status: 'available' })
        .eq('id', driverId)
        .eq('status', 'on_delivery');
    }),
  );
}

async function recalculateShifts(businessId: number, shiftIds: number[]) {
  if (shiftIds.length === 0) return;
  const { data } = await supabase
    .from('driver_shifts')
    .select('id, status')
    .eq('business_id', businessId)
    .in('id', shiftIds)
    .neq('status', 'settled');
  const shifts: Pick<DriverShift, 'id' | 'status'>[] = data ?? [];
  await Promise.allSettled(shifts.map((shift) => recalculateDriverShiftRpc(shift.id)));
}
