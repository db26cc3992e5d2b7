import { supabase } from '../../services/supabase/client';
import { readCents } from '../../shared/numbers';
import { buildDriverShiftsRangeOrFilter } from '../../shared/salesReport/shifts';
import { DRIVER_SHIFT_STATUSES, UNSETTLED_SHIFT_STATUSES } from '../../shared/vocab';
import { dataOf, rowsOf } from '../answers';
import { requireBusinessId, resolveScope, type ScopeArguments } from '../scope';
import type { DriverProfile, DriverShift, Id, IsoTime, Order } from '../types';

export const DRIVER_SHIFTS_RANGE_LIMIT = 200;

function shiftsOf(scopeArguments: ScopeArguments) {
  const { businessId, locationId } = resolveScope(scopeArguments);
  const query = supabase
    .from('driver_shifts')
    .select('*, driver:driver_profiles(*)')
    .eq('business_id', businessId)
    .order('started_at', { ascending: false });
  return locationId == null ? query : query.eq('location_id', locationId);
}

export async function fetchOpenDriverShifts(
  businessId?: Id | null,
  locationId?: Id | null,
): Promise<DriverShift[]> {
  return rowsOf<DriverShift>(
    await shiftsOf({ businessId, locationId }).in('status', UNSETTLED_SHIFT_STATUSES),
  );
}

/** The shifts that touch a period, newest first, at most `DRIVER_SHIFTS_RANGE_LIMIT`. */
export async function fetchDriverShiftsForRange({
  businessId,
  locationId,
  startIso = null,
  endIso = null,
  includeClosed = true,
}: ScopeArguments & {
  startIso?: IsoTime | null;
  endIso?: IsoTime | null;
  includeClosed?: boolean;
} = {}): Promise<DriverShift[]> {
  let query = shiftsOf({ businessId, locationId }).limit(DRIVER_SHIFTS_RANGE_LIMIT);
  if (!includeClosed) query = query.in('status', UNSETTLED_SHIFT_STATUSES);
  const touchesPeriod = buildDriverShiftsRangeOrFilter({ startIso, endIso });
  if (touchesPeriod) query = query.or(touchesPeriod);
  else if (endIso) query = query.lt('started_at', endIso);
  return rowsOf<DriverShift>(await query);
}

interface SettledDelivery {
  driver: Partial<DriverProfile> | null;
  order: Pick<Order, 'id' | 'number' | 'updated_at'>;
  shift: Pick<DriverShift, 'settled_at'>;
}

/** Who has brought an order in a shift that is settled by now, the order's number, and when each of them changed last. */
export async function fetchSettledDelivery(orderId: number) {
  const query = supabase
    .from('delivery_assignments')
    .select<string, SettledDelivery>(
      'driver:driver_profiles(name), order:orders(id, number, updated_at), shift:driver_shifts!inner(settled_at)',
    )
    .eq('order_id', orderId)
    .eq('status', 'delivered')
    .eq('shift.status', DRIVER_SHIFT_STATUSES.SETTLED);
  const [delivery = null] = rowsOf(await query);
  return delivery;
}

/** Writes the cash that the driver started with and handed in; an amount that is not given stays as it is. */
export async function updateDriverShiftCashFields({
  shiftId,
  businessId,
  startingCashFloatCents,
  cashDroppedDuringShiftCents,
}: {
  shiftId: Id;
  businessId?: Id | null;
  startingCashFloatCents?: number | string | null;
  cashDroppedDuringShiftCents?: number | string | null;
}): Promise<DriverShift> {
  const amounts = {
    ...(startingCashFloatCents != null && { starting_cash_float_cents: readCents(startingCashFloatCents) }),
    ...(cashDroppedDuringShiftCents != null && {
      cash_dropped_during_shift_cents: readCents(cashDroppedDuringShiftCents),
    }),
  };
  const query = supabase
    .from('driver_shifts')
    .update(amounts)
    .eq('id', Number(shiftId))
    .eq('business_id', requireBusinessId(businessId));
  return dataOf<DriverShift>(await query.select().single());
}

export async function settleDriverShiftRpc({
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
  const question = {
    p_shift_id: Number(shiftId),
    p_settled_amount_cents: settledAmountCents ?? null,
    p_notes: notes ?? null,
    ...(shown && { p_shown: shown }),
    ...(key && { p_key: key }),
  };
  return dataOf<Partial<DriverShift>>(await supabase.rpc('settle_driver_shift', question));
}

export async function recalculateDriverShiftRpc(shiftId: Id): Promise<DriverShift> {
  return dataOf<DriverShift>(await supabase.rpc('recalculate_driver_shift', { p_shift_id: Number(shiftId) }));
}
