import { toCents } from '../../../shared/formatters';
import { type NumberLike, readCents, readWhole } from '../../../shared/numbers';
import { METHOD_FACTS, type PaymentMethod } from '../../../shared/paymentMethods';
import { PAYMENT_METHODS } from '../../../shared/vocab';
import type { CartOrder } from '../placing/cartOrder';
import type { CardTenderInput, CashTenderInput, TenderInputs } from '../types';

/** A tender as payment dialogs hand it over; amounts in cents count before those in dollars. */
interface TakenTender {
  method: PaymentMethod;
  intent_id?: string | null;
  intentId?: string | null;
  paymentIntentId?: string | null;
  stripeAccountId?: string | null;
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

const isCard = ({ method }: TakenTender) => METHOD_FACTS[method].isCard;

const inCents = (cents: NumberLike, dollars: NumberLike) =>
  cents == null ? toCents(dollars ?? 0) : readWhole(cents);

const toCardPayment = (tender: TakenTender) => ({
  intent_id: tender.intent_id ?? tender.intentId ?? tender.paymentIntentId,
  stripe_account_id: tender.stripeAccountId,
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
export function sumUpSale(
  { serviceFee, total }: Pick<CartOrder, 'serviceFee' | 'total'>,
  taken: readonly TakenTender[],
) {
  const sum = (centsOf: (tender: TakenTender) => number, tenders = taken) =>
    tenders.reduce((cents, tender) => cents + centsOf(tender), 0);
  const cards = taken.filter(isCard);
  const cash = taken.filter((tender) => !isCard(tender));
  const addedFeeCents = sum(({ serviceFeeCents }) => readWhole(serviceFeeCents));
  const processingFeeCents = sum((tender) => readWhole(tender.processingFeeCents));
  const tipCents = sum((tender) => readCents(tender.tipCents));
  return {
    payments: cards.map(toCardPayment),
    cashPayments: cash.map(toCashPayment),
    paymentMethod: cards[0]?.method ?? cash[0]?.method ?? PAYMENT_METHODS.CASH,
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

const intentOf = (card: CardTenderInput) => card.intent_id ?? card.intentId ?? card.paymentIntentId;

/** The card payments among the tenders. */
export const intentsOf = ({ payments }: TenderInputs): string[] =>
  (payments ?? []).map(intentOf).filter((intent) => intent != null);

function toCardTender(card: CardTenderInput, key: string) {
  const base = card.base_amount ?? card.baseAmountCents;
  const tip = card.tip_cents ?? card.tipCents;
  return {
    intent_id: intentOf(card),
    // The business may change its payment mode before the order is paid.
    ...(card.stripe_account_id && { stripe_account_id: card.stripe_account_id }),
    method: card.method || 'card-present',
    ...(base != null && { base_amount: readWhole(base) }),
    ...(tip != null && { tip_cents: readCents(tip) }),
    amount: readWhole(card.amount ?? card.amountCents),
    idempotency_key: card.idempotency_key || key,
  };
}

function toCashTender({ received, change, ...cash }: CashTenderInput, key: string) {
  return {
    amount: readWhole(cash.amount ?? cash.amountCents),
    ...(received != null && { received: readWhole(received) }),
    ...(change != null && { change: readWhole(change) }),
    idempotency_key: cash.idempotency_key || key,
  };
}

/** The tenders of a checkout as the backend takes them, each with a key of its own. */
export const toTenders = ({ payments, cashPayments }: TenderInputs, checkoutKey: string) => ({
  payments: (payments ?? []).map((card, index) => toCardTender(card, `${checkoutKey}_card_${index}`)),
  cash_payments: (cashPayments ?? []).map((cash, index) =>
    toCashTender(cash, `${checkoutKey}_cash_${index}`),
  ),
});

/** Equal for the same money. What the customer handed over doesn't matter: after a restart it may be typed in anew. */
export const describeTenders = ({ payments, cashPayments }: TenderInputs): string =>
  JSON.stringify([
    payments?.map((card) => [intentOf(card), card.amount ?? card.amountCents]),
    cashPayments?.map((cash) => cash.amount ?? cash.amountCents),
  ]);
