import { readCents, readWhole } from '../../shared/numbers';
import type { CardTenderInput, CashTenderInput, TenderInputs } from './types';

const intentOf = (card: CardTenderInput) => card.intent_id ?? card.intentId ?? card.paymentIntentId;

/** The card payments among the tenders. */
export const intentsOf = ({ payments }: TenderInputs): string[] =>
  (payments ?? []).map(intentOf).filter((intent) => intent != null);

function toCardTender(card: CardTenderInput, key: string) {
  const base = card.base_amount ?? card.baseAmountCents;
  const tip = card.tip_cents ?? card.tipCents;
  return {
    intent_id: intentOf(card),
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
