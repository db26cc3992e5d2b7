import type { DriverShift } from '../../../app/data/types';
import { translate } from '../../../app/i18n/translate';
import { fleetOperations } from '../../../app/services/drivers';
import { readTypedCents } from '../../../app/shared/typedAmount';
import { type LedgerEdit, setBoardState } from '../board/boardState';
import { activeDeliveriesOfShift } from '../board/deliveries';
import { settlementOf } from '../shifts/settlement';
import { runChange, tell } from './change';

const { recalculateDriverShift, settleDriverShift, updateDriverShiftLedger } = fleetOperations;

const SETTLEMENT_FAILED = [
  'dispatch.toasts.settlementErrorTitle',
  'dispatch.toasts.settlementErrorMsg',
] as const;
const SETTLED_TEXTS = {
  floatHeld: 'collectedFromDriver',
  driverOwes: 'collectedFromDriver',
  restaurantOwes: 'paidToDriver',
  even: 'settledEvenly',
} as const;

/** Asks with figures of this moment: hourly pay has gone on since they were last worked out. */
export async function requestSettle(shift: DriverShift): Promise<void> {
  const work = async (isHere: () => boolean) => {
    const counted = await recalculateDriverShift(shift.id);
    if (isHere()) setBoardState({ confirmSettleShift: { ...shift, ...counted } });
  };
  await runChange('settle', shift.id, work, SETTLEMENT_FAILED);
}

const SHOWN = [
  'base_hourly_pay_cents',
  'total_deliveries',
  'total_driver_tips_cents',
  'total_cash_orders_collected_cents',
  'starting_cash_float_cents',
  'cash_dropped_during_shift_cents',
  'net_settlement_cents',
] as const satisfies readonly (keyof DriverShift)[];

/** What was on the screen when the amount was confirmed; the backend refuses when any of it has changed since. */
const shownOf = (shift: DriverShift): Partial<DriverShift> =>
  Object.fromEntries(SHOWN.map((field) => [field, shift[field]]));

export async function settleShiftFlow(shift: DriverShift): Promise<void> {
  setBoardState({ confirmSettleShift: null });
  const { length: count } = activeDeliveriesOfShift(shift);
  if (count > 0) {
    tell(
      'error',
      'dispatch.toasts.cannotSettleActiveDeliveriesTitle',
      translate('dispatch.toasts.cannotSettleActiveDeliveriesMsg', { count }),
    );
    return;
  }
  const work = async (isHere: () => boolean) => {
    const confirmedCents = Math.abs(shift.net_settlement_cents ?? 0);
    const settled = await settleDriverShift(
      shift.id,
      confirmedCents,
      'Settled at POS Dispatch',
      shownOf(shift),
    );
    if (!isHere()) return;
    const { kind, amount } = settlementOf(settled);
    const text = translate(`dispatch.toasts.${SETTLED_TEXTS[kind]}`, { amount });
    tell('success', 'dispatch.toasts.shiftSettledTitle', text);
  };
  await runChange('settle', shift.id, work, SETTLEMENT_FAILED);
}

export async function recalculateShiftFlow(shiftId: number): Promise<void> {
  const work = async (isHere: () => boolean) => {
    await recalculateDriverShift(shiftId);
    if (!isHere()) return;
    tell(
      'success',
      'dispatch.toasts.shiftRecalculatedTitle',
      translate('dispatch.toasts.shiftRecalculatedMsg'),
    );
  };
  await runChange('recalculate', shiftId, work, [
    'dispatch.toasts.recalculateFailedTitle',
    'dispatch.toasts.recalculateFailedMsg',
  ]);
}

const toInput = (cents: number | null) => ((cents ?? 0) / 100).toFixed(2);

export function startLedgerEdit(shift: DriverShift): void {
  const found = {
    float: toInput(shift.starting_cash_float_cents),
    drops: toInput(shift.cash_dropped_during_shift_cents),
  };
  setBoardState({ ledgerEdit: { shiftId: shift.id, ...found, found } });
}

/** Saves only what was changed here: another register may have entered the other amount meanwhile. */
export async function saveShiftLedgerFlow({ shiftId, float, drops, found }: LedgerEdit): Promise<void> {
  const [floatCents, dropsCents] = [readTypedCents(float), readTypedCents(drops)];
  if (floatCents === null || dropsCents === null) {
    tell('error', 'dispatch.toasts.invalidAmountTitle', translate('dispatch.toasts.invalidAmountMsg'));
    return;
  }
  const work = async (isHere: () => boolean) => {
    await updateDriverShiftLedger({
      shiftId,
      ...(floatCents !== readTypedCents(found.float) && { startingCashFloatCents: floatCents }),
      ...(dropsCents !== readTypedCents(found.drops) && { cashDroppedDuringShiftCents: dropsCents }),
    });
    if (!isHere()) return;
    setBoardState({ ledgerEdit: null });
    tell(
      'success',
      'dispatch.toasts.shiftLedgerUpdatedTitle',
      translate('dispatch.toasts.shiftLedgerUpdatedMsg'),
    );
  };
  await runChange('saveLedger', shiftId, work, [
    'dispatch.toasts.updateFailedTitle',
    'dispatch.toasts.updateFailedMsg',
  ]);
}
