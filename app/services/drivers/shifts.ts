import {
  recalculateDriverShiftRpc,
  settleDriverShiftRpc,
  updateDriverShiftCashFields,
} from '../../data/driversRepo';
import type { DriverShift, Id } from '../../data/types';
import { readShifts } from '../../store/drivers/fleet';

/** Pays a shift out for good. With `shown` the backend books these figures, or refuses when they have changed. */
export async function settleDriverShift(
  shiftId: Id,
  settledAmountCents: number | null = null,
  notes: string | null = null,
  shown?: Partial<DriverShift>,
): Promise<Partial<DriverShift>> {
  const answer = await settleDriverShiftRpc({
    shiftId,
    settledAmountCents,
    notes: notes || 'Settled at POS register',
    shown,
  });
  await readShifts();
  return answer;
}

export async function recalculateDriverShift(shiftId: Id): Promise<DriverShift> {
  const answer = await recalculateDriverShiftRpc(shiftId);
  await readShifts();
  return answer;
}

interface ShiftLedger {
  shiftId: Id;
  startingCashFloatCents?: number;
  cashDroppedDuringShiftCents?: number;
}

/** An amount that isn't given stays as it is: another register may just have entered it. */
export async function updateDriverShiftLedger(ledger: ShiftLedger): Promise<DriverShift> {
  await updateDriverShiftCashFields(ledger);
  return recalculateDriverShift(ledger.shiftId);
}
