/*
 * Settles driver shifts, recalculates them and corrects their cash ledger. Settling takes two
 * steps: the first has the figures worked out anew and puts a question with an idempotency key
 * into the board state, and the second sends the confirmed amount with that key. Keys without a
 * known answer are kept by shift, so that a later question about the same shift takes up the old
 * key instead of a new one. Changes go through changeShift, which puts the driver's name before
 * the texts and leaves the rest to runChange.
 */
import type { DriverShift } from '../../../app/data/types';
import { labelled } from '../../../app/i18n/labelled';
import { translate } from '../../../app/i18n/translate';
import { generateIdempotencyKey } from '../../../app/services/checkout/keys';
import { fleetOperations } from '../../../app/services/drivers';
import { NotKnownSettledError } from '../../../app/services/drivers/shifts';
import { formatCents } from '../../../app/shared/formatters';
import { readTypedCents } from '../../../app/shared/typedAmount';
import { openAfter } from '../../../app/store/openAfter';
import type { TranslationKey } from '../../../locales/types';
import { type LedgerEdit, setBoardState, type SettleQuestion } from '../board/boardState';
import { activeDeliveriesOfShift, heldOrdersOfShift } from '../board/deliveries';
import { settlementOf } from '../shifts/settlement';
import { type ChangeKind, runChange, type Tell, tell, type Work } from './change';

const { recalculateDriverShift, settleDriverShift, updateDriverShiftLedger } = fleetOperations;

const SETTLEMENT_FAILED = [
  'dispatch.toasts.settlementErrorTitle',
  'dispatch.toasts.settlementErrorMsg',
] as const;
/**
 * Keyed by the kind that settlementOf returns. Two kinds share a text, since in both the driver
 * hands over money.
 */
const SETTLED_TEXTS = {
  floatHeld: 'collectedFromDriver',
  driverOwes: 'collectedFromDriver',
  restaurantOwes: 'paidToDriver',
  even: 'settledEvenly',
} as const;

/** Several shifts are settled side by side: what came of each begins with its driver's name. */
async function changeShift(
  kind: ChangeKind,
  { id, driver }: Pick<DriverShift, 'id' | 'driver'>,
  work: Work,
  failed: readonly [TranslationKey, TranslationKey],
): Promise<void> {
  const name = driver?.name ?? '';
  // This wrapper names the driver in what the work itself tells. Errors that the work throws are
  // told by runChange, which adds the name on its own, so it does not appear twice. A fourth
  // argument to the teller would be lost here.
  const named: Work = (isHere, tellOutcome) =>
    work(isHere, (outcome, title, text) => tellOutcome(outcome, title, name ? labelled(name, text) : text));
  await runChange(kind, id, named, failed, name);
}

/** Keys of questions that nobody answered, by shift: they may have settled it all the same. */
const unansweredKeys = new Map<number, string>();

/** Asks with figures of this moment: hourly pay has gone on since they were last worked out. */
export async function requestSettle(shift: DriverShift): Promise<void> {
  const work = () =>
    openAfter(recalculateDriverShift(shift.id), (counted) => {
      // A key left from a lost answer is used again: the backend can then recognise the repeated
      // request as the same settlement.
      const key = unansweredKeys.get(shift.id) ?? generateIdempotencyKey('settle');
      const heldOrders = heldOrdersOfShift(shift);
      // The fresh figures are spread last and replace those of the shift that was passed in.
      setBoardState({ confirmSettleShift: { key, shift: { ...shift, ...counted }, heldOrders } });
    });
  await changeShift('settle', shift, work, SETTLEMENT_FAILED);
}

/**
 * Whatever is listed here is sent along for comparison, so a figure added to the question belongs
 * here too. The satisfies clause rejects names that DriverShift lacks.
 */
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

async function settle(question: SettleQuestion, isHere: () => boolean, tellOutcome: Tell): Promise<void> {
  const { shift, key } = question;
  // The amount is sent without its sign: -1250 becomes 1250, and null becomes 0. Who pays whom
  // remains visible in net_settlement_cents among the shown figures.
  const confirmedCents = Math.abs(shift.net_settlement_cents ?? 0);
  // Noted before the request leaves, so that the key is already kept if no answer comes.
  unansweredKeys.set(shift.id, key);
  try {
    const asked = { shown: shownOf(shift), key };
    const settling = settleDriverShift(shift.id, confirmedCents, 'Settled at POS Dispatch', asked);
    // Turns the outcome into a plain yes or no that does not reject: true means that nobody knows
    // whether the shift was settled. The question then opens again with its old key.
    const isUnknown = settling.then(
      () => false,
      (error: unknown) => error instanceof NotKnownSettledError,
    );
    const askAgain = (isAskedAgain: boolean) => {
      if (isAskedAgain) setBoardState({ confirmSettleShift: question });
    };
    await openAfter(isUnknown, askAgain, { goesOn: true });
    // The same promise as above, awaited for its result. A failure surfaces here and reaches the
    // catch below.
    const settled = await settling;
    // Done before the location is checked, because the answer is known even if nothing is shown of
    // it.
    unansweredKeys.delete(shift.id);
    if (!isHere()) return;
    const { kind, amount } = settlementOf(settled);
    const text = translate(`dispatch.toasts.${SETTLED_TEXTS[kind]}`, { amount });
    tellOutcome('success', 'dispatch.toasts.shiftSettledTitle', text);
  } catch (error) {
    // A definite refusal ends the key, and the next question gets a new one. After an unknown
    // outcome it stays. The error is thrown on because runChange is what tells it.
    if (!(error instanceof NotKnownSettledError)) unansweredKeys.delete(shift.id);
    throw error;
  }
}

/**
 * Closes a question whose shift another register has settled. After a lost answer it may have been this one: then the
 * question stays, since whoever confirms it again learns what became of it.
 */
export function endSettleQuestion({ shift }: SettleQuestion): void {
  if (unansweredKeys.has(shift.id)) return;
  setBoardState({ confirmSettleShift: null });
  tell('error', SETTLEMENT_FAILED[0], translate('fleet.alreadySettled'));
}

export async function settleShiftFlow(question: SettleQuestion): Promise<void> {
  const { shift } = question;
  setBoardState({ confirmSettleShift: null });
  // Counted at the moment of confirming, as the driver may have got an order while the question
  // was open. The key is untouched by this refusal.
  const { length: count } = activeDeliveriesOfShift(shift);
  if (count > 0) {
    tell(
      'error',
      'dispatch.toasts.cannotSettleActiveDeliveriesTitle',
      translate('dispatch.toasts.cannotSettleActiveDeliveriesMsg', { count }),
    );
    return;
  }
  const work: Work = (isHere, tellOutcome) => settle(question, isHere, tellOutcome);
  await changeShift('settle', shift, work, SETTLEMENT_FAILED);
}

export async function recalculateShiftFlow(shift: DriverShift): Promise<void> {
  const work: Work = async (isHere, tellOutcome) => {
    await recalculateDriverShift(shift.id);
    if (!isHere()) return;
    tellOutcome(
      'success',
      'dispatch.toasts.shiftRecalculatedTitle',
      translate('dispatch.toasts.shiftRecalculatedMsg'),
    );
  };
  await changeShift('recalculate', shift, work, [
    'dispatch.toasts.recalculateFailedTitle',
    'dispatch.toasts.recalculateFailedMsg',
  ]);
}

/** What fits into the backend's books, and more than any driver carries. */
const MOST_CENTS = 10_000_000;

/**
 * Cents to the text of an input: 1250 gives 12.50, and null gives 0.00.
 */
const toInput = (cents: number | null) => ((cents ?? 0) / 100).toFixed(2);

export function startLedgerEdit(shift: DriverShift): void {
  const found = {
    float: toInput(shift.starting_cash_float_cents),
    drops: toInput(shift.cash_dropped_during_shift_cents),
  };
  // The amounts go in twice: once to be edited, and once under found as the state to compare with
  // on saving.
  setBoardState({ ledgerEdit: { shiftId: shift.id, driver: shift.driver, ...found, found } });
}

/** Saves only what was changed here: another register may have entered the other amount meanwhile. */
export async function saveShiftLedgerFlow(edit: LedgerEdit): Promise<void> {
  const { shiftId, driver, float, drops, found } = edit;
  const [floatCents, dropsCents] = [readTypedCents(float), readTypedCents(drops)];
  if (floatCents === null || dropsCents === null) {
    tell('error', 'dispatch.toasts.invalidAmountTitle', translate('dispatch.toasts.invalidAmountMsg'));
    return;
  }
  // The larger amount decides for both. Exactly 10,000,000 cents, which is 100,000.00, still
  // passes.
  if (Math.max(floatCents, dropsCents) > MOST_CENTS) {
    const amount = formatCents(MOST_CENTS);
    tell('error', 'dispatch.toasts.invalidAmountTitle', translate('fleet.amountTooHigh', { amount }));
    return;
  }
  const work: Work = async (isHere, tellOutcome) => {
    // Spreading false adds no field, so an unchanged amount is left out. If the float goes from
    // 50.00 to 60.00 and the drops stay, just startingCashFloatCents with 6000 is sent.
    await updateDriverShiftLedger({
      shiftId,
      ...(floatCents !== readTypedCents(found.float) && { startingCashFloatCents: floatCents }),
      ...(dropsCents !== readTypedCents(found.drops) && { cashDroppedDuringShiftCents: dropsCents }),
    });
    if (!isHere()) return;
    // Closes the form just if it still belongs to this shift, since another may have been opened
    // during the request. After a failure this line is not reached, and the typed amounts stay.
    setBoardState(({ ledgerEdit }) => (ledgerEdit?.shiftId === shiftId ? { ledgerEdit: null } : {}));
    tellOutcome(
      'success',
      'dispatch.toasts.shiftLedgerUpdatedTitle',
      translate('dispatch.toasts.shiftLedgerUpdatedMsg'),
    );
  };
  await changeShift('saveLedger', { id: shiftId, driver }, work, [
    'dispatch.toasts.updateFailedTitle',
    'dispatch.toasts.updateFailedMsg',
  ]);
}
