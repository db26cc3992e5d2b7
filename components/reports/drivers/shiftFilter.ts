import { DRIVER_SHIFTS_RANGE_LIMIT } from '../../../app/data/drivers/shifts';
import type { DriverShift } from '../../../app/data/types';
import { translate } from '../../../app/i18n/translate';
import { readWhole } from '../../../app/shared/numbers';
import { isPooled, shiftStateOf } from '../../../services/reports/shiftLabels';
import type { DeskState } from '../desk/state';

type Filters = Pick<DeskState, 'shiftStatusFilter' | 'driverPoolFilter'>;

/** The shifts that the filters keep. Without a pooled driver there is no choice of pool, so it has no effect either. */
export function filterShifts(
  shifts: readonly DriverShift[],
  { shiftStatusFilter, driverPoolFilter }: Filters,
): DriverShift[] {
  const hasPools = driverPoolFilter !== 'all' && shifts.some(isPooled);
  return shifts.filter((shift) => {
    const isSettled = shiftStateOf(shift) === 'settled';
    if (shiftStatusFilter !== 'all' && isSettled !== (shiftStatusFilter === 'settled')) return false;
    return !hasPools || isPooled(shift) === (driverPoolFilter === 'pooled');
  });
}

/** Positive when the driver owes it to the house. */
function owedToHouse({ settlement_direction: direction, net_settlement_cents: cents }: DriverShift): number {
  const amount = Math.abs(readWhole(cents));
  if (direction === 'DRIVER_PAYS_RESTAURANT') return amount;
  return direction === 'RESTAURANT_PAYS_DRIVER' ? -amount : 0;
}

export function sumFleet(shifts: readonly DriverShift[]) {
  const sumOf = (centsOf: (shift: DriverShift) => number | null) =>
    shifts.reduce((sum, shift) => sum + readWhole(centsOf(shift)), 0);
  return {
    shiftCount: shifts.length,
    totalDeliveries: sumOf((shift) => shift.total_deliveries),
    totalCodCents: sumOf((shift) => shift.total_cash_orders_collected_cents),
    totalEarningsCents: sumOf((shift) => shift.total_gross_earnings_cents),
    netHouseBalanceCents: sumOf(owedToHouse),
  };
}

/** Whether a shift that still runs began before the period that it is listed in. */
export const startedBefore = (shift: DriverShift, periodStart: Date): boolean =>
  shiftStateOf(shift) !== 'settled' && Date.parse(shift.started_at) < periodStart.getTime();

/** Tells that older shifts are missing; empty for a whole list. */
export function shiftsNotice(shifts: readonly DriverShift[]): string {
  const limit = DRIVER_SHIFTS_RANGE_LIMIT;
  return shifts.length < limit ? '' : translate('reports.truncation.drivers', { limit });
}
