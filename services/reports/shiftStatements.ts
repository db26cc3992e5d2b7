import { recalculateDriverShiftRpc } from '../../app/data/drivers/shifts';
import type { DriverShift } from '../../app/data/types';
import { useFleetStore } from '../../app/store/drivers/fleet';
import { fetchDeliveriesOfShifts } from '../../data/reports/deliveryAudit';
import { type DeliveryAuditRow, makeAuditRow } from './deliveryAudit';
import { buildDriverRapportPayload, mapAuditRowsForDriver } from './driverPayloads';
import { shiftStateOf } from './shiftLabels';

export interface ShiftStatements {
  shifts: DriverShift[];
  deliveries: DeliveryAuditRow[];
}

/** Hourly pay grows by the minute, but is only booked with a delivery. */
export async function bringUpToDate(shift: DriverShift): Promise<DriverShift> {
  if (shiftStateOf(shift) === 'settled') return shift;
  return { ...shift, ...(await recalculateDriverShiftRpc(shift.id)), driver: shift.driver };
}

/** Driver shifts as they stand at this moment, and all that was delivered in them. */
export async function readShiftStatements(shifts: readonly DriverShift[]): Promise<ShiftStatements> {
  const [first] = shifts;
  if (!first) return { shifts: [], deliveries: [] };
  const [upToDate, deliveries] = await Promise.all([
    Promise.all(shifts.map(bringUpToDate)),
    fetchDeliveriesOfShifts(
      first.business_id,
      shifts.map(({ id }) => id),
    ),
  ]);
  return { shifts: upToDate, deliveries: deliveries.map(makeAuditRow) };
}

/** What is printed for the driver of a single shift. */
export function toDriverRapport({ shifts: [shift], deliveries }: ShiftStatements) {
  const { drivers } = useFleetStore.getState();
  return buildDriverRapportPayload({ shift, orders: mapAuditRowsForDriver(deliveries, shift), drivers });
}
