import { toCents } from '../../shared/formatters';
import { type NumberLike, readCents, readWhole } from '../../shared/numbers';
import { PAYMENT_METHODS } from '../../shared/vocab';
import type { OrderSnapshot } from './flow';

/** A tender as payment dialogs hand it over; amounts in cents count before those in dollars. */
interface TakenTender {
  method: string;
  intent_id?: string | null;
  intentId?: string | null;
  paymentIntentId?: string | null;
  /** Dollars. */
  amount?: NumberLike;
  amountCents?: NumberLike;
  baseAmountCents?: NumberLike;
  tipCents?: NumberLike;
  serviceFeeCents?: NumberLike;
  processingFeeCents?: NumberLike;
  /** Dollars. */
  received?: NumberLike;
  receivedCents?: NumberLike;
  /** Dollars. */
  change?: NumberLike;
  changeCents?: NumberLike;
}

const { CARD, CARD_PRESENT, KEYED_IN, CASH } = PAYMENT_METHODS;
const CARD_METHODS: readonly string[] = [CARD, CARD_PRESENT, KEYED_IN, 'card-ui'];

const inCents = (cents: NumberLike, dollars: NumberLike) =>
  cents == null ? toCents(dollars ?? 0) : readWhole(cents);

const toCardPayment = (tender: TakenTender) => ({
  intent_id: tender.intent_id ?? tender.intentId ?? tender.paymentIntentId,
  method: tender.method,
  base_amount: inCents(tender.baseAmountCents, tender.amount),
  tip_cents: readCents(tender.tipCents),
  amount: inCents(tender.amountCents, tender.amount),
});

const toCashPayment = ({ amount, amountCents, received, change }: TakenTender) => ({
  amount: inCents(amountCents, amount),
  ...(received != null && { received: toCents(received) }),
  ...(change != null && { change: toCents(change) }),
});

/** What an order is paid with and what it comes to, with the fees and tips of its cards. */
export function sumUpSale({ serviceFee, total }: OrderSnapshot, taken: readonly TakenTender[]) {
  const sum = (centsOf: (tender: TakenTender) => number, tenders = taken) =>
    tenders.reduce((cents, tender) => cents + centsOf(tender), 0);
  const cards = taken.filter(({ method }) => CARD_METHODS.includes(method));
  const cash = taken.filter(({ method }) => method === CASH);
  const addedFeeCents = sum(({ serviceFeeCents }) => readWhole(serviceFeeCents));
  const processingFeeCents = sum((tender) => readWhole(tender.processingFeeCents));
  const tipCents = sum((tender) => readCents(tender.tipCents));
  return {
    payments: cards.map(toCardPayment),
    cashPayments: cash.map(toCashPayment),
    paymentMethod: cards[0]?.method ?? CASH,
    customerServiceFeeCents: toCents(serviceFee) + addedFeeCents,
    processingFeeCents,
    tipCents,
    totalCents: toCents(total) + addedFeeCents + processingFeeCents + tipCents,
    cashTender: {
      receivedCents: sum(
        ({ receivedCents, received, amount }) => inCents(receivedCents, received ?? amount),
        cash,
      ),
      changeCents: sum(({ changeCents, change }) => inCents(changeCents, change), cash),
    },
  };
}

export type Sale = ReturnType<typeof sumUpSale>;
