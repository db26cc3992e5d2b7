import type { PaymentEntry } from '../../../app/services/checkout/paying/entries';
import { toCents } from '../../../app/shared/formatters';
import { type NumberLike, readCents } from '../../../app/shared/numbers';
import { PAYMENT_METHODS } from '../../../app/shared/vocab';
import type { PaymentCompletion } from './types';

type Tenders = readonly PaymentEntry[];

/** Amounts that not every kind of tender has; the ones in cents count before the ones in dollars. */
interface Amounts {
  amount?: number;
  amountCents?: number;
  charged_total?: number;
  tipCents?: number;
  fee?: number;
  received?: number;
  receivedCents?: number;
  change?: number;
  changeCents?: number;
}

const inCents = (cents: NumberLike, dollars: NumberLike) => readCents(cents ?? toCents(dollars ?? 0));
const sumOf = (tenders: Tenders, amountOf: (tender: Amounts) => number) =>
  tenders.reduce((sum, tender) => sum + amountOf(tender), 0);
const isCash = (tender: PaymentEntry) => tender.method === PAYMENT_METHODS.CASH;

export interface PaymentSums {
  /** Dollars, as are the next two. */
  paidAmount: number;
  remainingAmount: number;
  totalFees: number;
  totalTipCents: number;
  /** All that was taken, fees and tips included. */
  totalChargedCents: number;
  cashReceivedCents: number;
  cashChangeCents: number;
  isReady: boolean;
}

export function sumUp(tenders: Tenders, totalAmount: number): PaymentSums {
  const cash = tenders.filter(isCash);
  const paidCents = toCents(sumOf(tenders, ({ amount }) => amount ?? 0));
  const remainingCents = Math.max(0, toCents(totalAmount) - paidCents);
  return {
    paidAmount: paidCents / 100,
    remainingAmount: remainingCents / 100,
    totalFees: toCents(sumOf(tenders, ({ fee }) => fee ?? 0)) / 100,
    totalTipCents: sumOf(tenders, ({ tipCents }) => readCents(tipCents)),
    totalChargedCents: sumOf(tenders, (tender) =>
      inCents(tender.amountCents, tender.charged_total ?? tender.amount),
    ),
    cashReceivedCents: sumOf(cash, (tender) =>
      inCents(tender.receivedCents, tender.received ?? tender.amount),
    ),
    cashChangeCents: sumOf(cash, ({ changeCents, change }) => inCents(changeCents, change)),
    isReady: remainingCents === 0,
  };
}

/** The customer pays the service fee once; a card that was given back takes it along. */
export const includesServiceFee = (tenders: Tenders): boolean =>
  tenders.every((tender) => isCash(tender) || !tender.serviceFeeCents);

export function toCompletion(tenders: Tenders, totalAmount: number): PaymentCompletion {
  const sums = sumUp(tenders, totalAmount);
  return {
    payments: tenders,
    totalPaid: sums.paidAmount,
    totalAmount,
    totalFees: sums.totalFees,
    totalTipCents: sums.totalTipCents,
    totalTip: sums.totalTipCents / 100,
    cashReceivedCents: sums.cashReceivedCents,
    cashChangeCents: sums.cashChangeCents,
    remainingAmount: 0,
    timestamp: new Date().toISOString(),
  };
}
