import { comparable } from '../../app/shared/fields';
import { type NumberLike, readCents } from '../../app/shared/numbers';
import { readTypedCents } from '../../app/shared/typedAmount';

/** @public Named here for other programs. */
export type { ChangeDueSummary, PaymentEntry } from '../../app/services/checkout/paying/entries';

/** The bills and coins that change is given in, highest first. */
export const USD_DENOMINATIONS = Object.freeze([
  { label: '$100', valueCents: 10000 },
  { label: '$50', valueCents: 5000 },
  { label: '$20', valueCents: 2000 },
  { label: '$10', valueCents: 1000 },
  { label: '$5', valueCents: 500 },
  { label: '$1', valueCents: 100 },
  { label: '25c', valueCents: 25 },
  { label: '10c', valueCents: 10 },
  { label: '5c', valueCents: 5 },
  { label: '1c', valueCents: 1 },
]);

export interface CashTenderSummary {
  dueCents: number;
  receivedCents: number;
  /** What the cash pays of the order; the rest is change. */
  appliedCents: number;
  changeCents: number;
  remainingCents: number;
  isPartial: boolean;
  isExact: boolean;
}

export interface DenominationCount {
  label: string;
  valueCents: number;
  count: number;
}

export interface QuickTenderSuggestion {
  key: string;
  amountCents: number;
  isExact: boolean;
}

/** Drivers carry no change, so a delivery can't be paid in cash at the counter. */
export function isCashAllowedForFulfillment(fulfillmentType?: string | null): boolean {
  return comparable(fulfillmentType) !== 'delivery';
}

export const parseDollarInputToCents = (text?: string | null): number => readTypedCents(text ?? '') ?? 0;

export function formatCentsToInputValue(cents?: NumberLike): string {
  return (readCents(cents) / 100).toFixed(2);
}

export function computeCashTenderSummary(due?: NumberLike, received?: NumberLike): CashTenderSummary {
  const dueCents = readCents(due);
  const receivedCents = readCents(received);
  return {
    dueCents,
    receivedCents,
    appliedCents: Math.min(dueCents, receivedCents),
    changeCents: Math.max(0, receivedCents - dueCents),
    remainingCents: Math.max(0, dueCents - receivedCents),
    isPartial: receivedCents > 0 && receivedCents < dueCents,
    isExact: receivedCents > 0 && receivedCents === dueCents,
  };
}

export function computeUsdChangeBreakdown(change?: NumberLike): DenominationCount[] {
  let leftCents = readCents(change);
  return USD_DENOMINATIONS.flatMap(({ label, valueCents }) => {
    const count = Math.floor(leftCents / valueCents);
    leftCents -= count * valueCents;
    return count > 0 ? [{ label, valueCents, count }] : [];
  });
}

const FIXED_TENDERS_CENTS = [500, 1000, 2000, 5000, 10000];
const ROUNDING_STEPS_CENTS = [100, 500, 1000, 2000];
const MOST_SUGGESTIONS = 5;

const suggest = (amountCents: number): QuickTenderSuggestion => ({
  key: String(amountCents),
  amountCents,
  isExact: false,
});

/** What a customer is likely to hand over: the exact amount, or the next round ones. */
export function buildQuickTenderSuggestions(due?: NumberLike): QuickTenderSuggestion[] {
  const dueCents = readCents(due);
  if (dueCents === 0) return FIXED_TENDERS_CENTS.map(suggest);

  const roundedUp = ROUNDING_STEPS_CENTS.map((step) => Math.ceil(dueCents / step) * step);
  const larger = [...new Set([...roundedUp, ...FIXED_TENDERS_CENTS])]
    .filter((cents) => cents > dueCents)
    .toSorted((a, b) => a - b)
    .slice(0, MOST_SUGGESTIONS);
  return [{ key: 'exact', amountCents: dueCents, isExact: true }, ...larger.map(suggest)];
}

const MOST_WHOLE_DIGITS = 6;

/** The text after one press on the keypad: a digit, ".", "BACKSPACE" or "CLEAR". */
export function applyKeypadInput(current: string | null | undefined, key: string): string {
  const text = current ?? '';
  if (key === 'CLEAR') return '';
  if (key === 'BACKSPACE') return text.slice(0, -1);
  const point = text.indexOf('.');
  if (key === '.') return point >= 0 ? text : `${text || '0'}.`;
  if (!/^\d$/.test(key)) return text;
  if (text === '0') return key;
  const isFull = point >= 0 ? text.length - point > 2 : text.length >= MOST_WHOLE_DIGITS;
  return isFull ? text : text + key;
}

export function addBillCentsToInput(current?: string | null, bill?: NumberLike): string {
  const sumCents = parseDollarInputToCents(current) + readCents(bill);
  return sumCents === 0 ? '' : formatCentsToInputValue(sumCents);
}
