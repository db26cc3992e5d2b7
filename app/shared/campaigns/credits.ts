import { type NumberLike, readNumber, readWhole } from '../numbers';

export const EMAIL_BLAST_MAX_RECIPIENTS_PER_CREDIT = 1200;
export const EMAIL_BLAST_CREDIT_PRICE_CENTS = 999;
const MAX_CREDITS_PER_PURCHASE = 100;

/** @public For other programs; nothing here uses it. */
export function calculateEmailBlastCreditsNeeded(recipients: NumberLike): number {
  const count = Math.trunc(readNumber(recipients));
  return count > 0 ? Math.ceil(count / EMAIL_BLAST_MAX_RECIPIENTS_PER_CREDIT) : 0;
}

export function calculateEmailBlastPurchaseTotals(credits: NumberLike) {
  const creditQuantity = Math.min(MAX_CREDITS_PER_PURCHASE, Math.max(1, readWhole(credits)));
  return {
    creditQuantity,
    maxRecipientsPerCredit: EMAIL_BLAST_MAX_RECIPIENTS_PER_CREDIT,
    maxTotalEmails: creditQuantity * EMAIL_BLAST_MAX_RECIPIENTS_PER_CREDIT,
    unitPriceCents: EMAIL_BLAST_CREDIT_PRICE_CENTS,
    totalPriceCents: creditQuantity * EMAIL_BLAST_CREDIT_PRICE_CENTS,
  };
}

/** @public For other programs; nothing here uses it. */
export type EmailBlastPurchase = ReturnType<typeof calculateEmailBlastPurchaseTotals>;
