import { rowsOf } from '../../app/data/answers';
import { readNewestFirst } from '../../app/data/pages';
import { resolveScope, type ScopeArguments } from '../../app/data/scope';
import type { DeliveryAssignment, DriverProfile, IsoTime, Order } from '../../app/data/types';
import { supabase } from '../../app/services/supabase/client';
import { selectInPeriod, type Period } from './period';

export const REPORT_AUDIT_LIMIT = 300;

const AUDIT_SELECT =
  'id, order_id, driver_id, shift_id, status, payment_method, is_cash_order, order_total_cents, cash_to_collect_cents, cash_collected_cents, proof_of_delivery_note, notes, assigned_at, picked_up_at, delivered_at, updated_at, dropoff_address, delivery_address, customer_name, customer_phone, driver:driver_profiles(id, name, driver_pool_type, vehicle_type, phone), order:orders(id, number, status, total, payment_method, payment_status, closed, created_at, updated_at)';

export type AuditAssignment = Omit<
  DeliveryAssignment,
  'business_id' | 'location_id' | 'completion_source' | 'driver'
> & {
  driver: Pick<DriverProfile, 'id' | 'name' | 'driver_pool_type' | 'vehicle_type' | 'phone'> | null;
  order: Pick<
    Order,
    | 'id'
    | 'number'
    | 'status'
    | 'total'
    | 'payment_method'
    | 'payment_status'
    | 'closed'
    | 'created_at'
    | 'updated_at'
  > | null;
};

/** The newest deliveries of a period; as many as `REPORT_AUDIT_LIMIT` means that older ones are missing. */
export async function fetchDeliveryAuditAssignments({
  businessId,
  locationId,
  ...period
}: ScopeArguments & Period): Promise<AuditAssignment[]> {
  const scope = resolveScope({ businessId, locationId });
  return rowsOf(
    await selectInPeriod<AuditAssignment>('delivery_assignments', AUDIT_SELECT, 'assigned_at', scope, period)
      .neq('status', 'cancelled')
      .order('assigned_at', { ascending: false })
      .limit(REPORT_AUDIT_LIMIT),
  );
}

/** The deliveries of these shifts, whenever they were made. */
export async function fetchDeliveriesOfShifts(
  businessId: number,
  shiftIds: readonly number[],
): Promise<AuditAssignment[]> {
  if (shiftIds.length === 0) return [];
  return readNewestFirst(() =>
    supabase
      .from('delivery_assignments')
      .select<string, AuditAssignment & { created_at: IsoTime }>(`${AUDIT_SELECT}, created_at`)
      .eq('business_id', businessId)
      .in('shift_id', shiftIds)
      .neq('status', 'cancelled'),
  );
}
