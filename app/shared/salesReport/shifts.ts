import { UNSETTLED_SHIFT_STATUSES } from '../vocab';

type Id = number | string | null | undefined;

interface AuditRow {
  shiftId?: Id;
  driverId?: Id;
  assignment?: { shift_id?: Id } | null;
}

interface ShiftKey {
  id?: Id;
  driver_id?: Id;
  driver?: { id?: Id; employee_id?: Id } | null;
}

/** The delivery-audit rows of one driver shift, in their order. */
export function filterAuditRowsForShift<Row extends AuditRow>(
  rows: readonly Row[] | null = [],
  shift: ShiftKey | null = null,
): Row[] {
  if (!Array.isArray(rows) || !shift) return [];
  if (shift.id != null) {
    const id = Number(shift.id);
    return rows.filter((row: Row) => {
      const shiftId = row.shiftId ?? row.assignment?.shift_id;
      return shiftId != null && Number(shiftId) === id;
    });
  }
  const driverIds = [shift.driver_id ?? shift.driver?.id, shift.driver?.employee_id]
    .filter((id) => id != null)
    .map(String);
  return rows.filter((row: Row) => row.driverId != null && driverIds.includes(String(row.driverId)));
}

/**
 * The query filter for the driver shifts that touch a period: started, ended, settled or changed inside it, or
 * still unsettled. Null without a start.
 */
export function buildDriverShiftsRangeOrFilter({
  startIso = null,
  endIso = null,
}: { startIso?: string | null; endIso?: string | null } = {}): string | null {
  if (!startIso) return null;
  const both = (first: string, second: string) => `and(${first},${second})`;
  const touched = ['started_at', 'ended_at', 'settled_at', 'updated_at'].map((column) => {
    const since = `${column}.gte.${startIso}`;
    return endIso ? both(since, `${column}.lt.${endIso}`) : since;
  });
  const unsettled = UNSETTLED_SHIFT_STATUSES.map((status) => {
    const inStatus = `status.eq.${status}`;
    return endIso ? both(inStatus, `started_at.lt.${endIso}`) : inStatus;
  });
  return [...touched, ...unsettled].join(',');
}
