import type { CashTenderEntry } from '../../../app/services/checkout/paying/entries';
import { PAYMENT_METHODS } from '../../../app/shared/vocab';
import type { CashTenderSummary } from '../cashRules';

export function toCashEntry({
  appliedCents,
  receivedCents,
  changeCents,
  isPartial,
}: CashTenderSummary): CashTenderEntry {
  const now = new Date();
  return {
    id: now.getTime(),
    method: PAYMENT_METHODS.CASH,
    methodLabel: 'Cash',
    amount: appliedCents / 100,
    received: receivedCents / 100,
    change: changeCents / 100,
    amountCents: appliedCents,
    receivedCents,
    changeCents,
    fee: 0,
    isPartial,
    timestamp: now.toISOString(),
  };
}
