import {
  recalculateDriverShiftRpc,
  settleDriverShiftRpc,
  updateDriverShiftCashFields,
} from '../../data/drivers/shifts';
import type { DriverShift, Id } from '../../data/types';
import { translate } from '../../i18n/translate';
import { textField } from '../../shared/fields';
import { readShifts, useFleetStore } from '../../store/drivers/fleet';
import { isUnanswered } from '../supabase/errors';

const ASK_AGAIN_MS = 1000;
/** A settled shift can't be changed any more. */
const NO_SUCH_ROW = 'PGRST116';

/** Nobody said whether the shift was settled; the same question can be asked again. */
export class NotKnownSettledError extends Error {}

function raiseExplained(error: unknown): never {
  if (isUnanswered(error))
    throw new NotKnownSettledError(translate('fleet.notKnownSettled'), { cause: error });
  if (textField(error, 'code') !== 'PT409') throw error;
  throw new Error(translate('fleet.alreadySettled'), { cause: error });
}

interface SettleQuestion {
  /** What the screen showed: the backend books these figures, or refuses when they have changed. */
  shown?: Partial<DriverShift>;
  /** Made when somebody is asked. Without it nothing tells a repetition from another register. */
  key?: string;
}

/** Pays a shift out for good. */
export async function settleDriverShift(
  shiftId: Id,
  settledAmountCents: number | null = null,
  notes: string | null = null,
  question: SettleQuestion = {},
): Promise<Partial<DriverShift>> {
  const ask = () =>
    settleDriverShiftRpc({
      shiftId,
      settledAmountCents,
      notes: notes || 'Settled at POS register',
      ...question,
    });
  const answer = await ask()
    .catch(async (error: unknown) => {
      if (!question.key || !isUnanswered(error)) throw error;
      await new Promise((resolve) => {
        setTimeout(resolve, ASK_AGAIN_MS);
      });
      return ask();
    })
    .catch(raiseExplained);
  await readShifts();
  return answer;
}

export async function recalculateDriverShift(shiftId: Id): Promise<DriverShift> {
  const answer = await recalculateDriverShiftRpc(shiftId);
  await readShifts();
  return answer;
}

/** Hourly pay grows by the minute, but is only booked with a delivery. */
export async function recalculateHourlyShifts(): Promise<void> {
  const hourly = useFleetStore.getState().driverShifts.filter(({ driver }) => driver?.base_hourly_cents);
  if (hourly.length === 0) return;
  await Promise.allSettled(hourly.map(({ id }) => recalculateDriverShiftRpc(id)));
  await readShifts();
}

interface ShiftLedger {
  shiftId: Id;
  startingCashFloatCents?: number;
  cashDroppedDuringShiftCents?: number;
}

/** An amount that isn't given stays as it is: another register may just have entered it. */
export async function updateDriverShiftLedger({ shiftId, ...amounts }: ShiftLedger): Promise<DriverShift> {
  // The backend refuses to change nothing.
  if (Object.keys(amounts).length > 0) {
    await updateDriverShiftCashFields({ shiftId, ...amounts }).catch((error: unknown) => {
      if (textField(error, 'code') !== NO_SUCH_ROW) throw error;
      throw new Error(translate('fleet.alreadySettled'), { cause: error });
    });
  }
  return recalculateDriverShift(shiftId);
}
