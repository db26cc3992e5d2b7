import type { PaymentEntry } from '../../../app/services/checkout/paying/entries';
import { openAmountCents } from '../../../app/services/payments/openIntentRecords';
import { PaysRecordedOrderError, voidIntent } from '../../../app/services/payments/openIntents';
import { isUnanswered } from '../../../app/services/supabase/errors';
import { formatMoneyCents } from '../../../app/shared/formatters';
import { inTime } from '../../../platform/timeLimit';

export interface CardPayment {
  intentId: string;
  stripeAccountId: string | null;
  /** The tender that it became. */
  tender?: PaymentEntry;
}

export function cardPaymentOf(tender: PaymentEntry): CardPayment | null {
  if (tender.method === 'cash') return null;
  const { intent_id: intentId, stripeAccountId } = tender;
  return intentId ? { intentId, stripeAccountId, tender } : null;
}

export type Outcome =
  | 'released'
  /** It pays an order that the backend has recorded. */
  | 'recorded'
  /** Nobody knows. */
  | 'unreachable'
  | 'refused';

async function tryRelease(card: CardPayment, isRepeated = false): Promise<Outcome> {
  try {
    await voidIntent(card.intentId, card.stripeAccountId);
    return 'released';
  } catch (error) {
    if (error instanceof PaysRecordedOrderError) return 'recorded';
    if (!isUnanswered(error)) return 'refused';
    // Staff need not hear of a single call that got lost.
    return isRepeated ? 'unreachable' : tryRelease(card, true);
  }
}

/** A dead network takes half a minute to be noticed, with the next customer waiting. */
const LONGEST_WAIT_MS = 10_000;

export async function releaseCard(card: CardPayment): Promise<Outcome> {
  return inTime(tryRelease(card), LONGEST_WAIT_MS).catch(() => 'unreachable');
}

/** "$12.50 (•••• 4242)"; a card that is no tender yet has no digits. */
export function describeCard({ intentId, tender }: CardPayment): string {
  return tender && tender.method !== 'cash'
    ? `${formatMoneyCents(tender.amountCents)} (•••• ${tender.last4})`
    : formatMoneyCents(openAmountCents(intentId));
}
