import { type CheckoutAnswer, invokeCancel, invokeRefund } from '../../../data/payments/functions';
import type { Id } from '../../../data/types';
import { type NumberLike, readWhole } from '../../../shared/numbers';
import { getCurrentTenantScope } from '../../../utils/authStorage';

export interface CancelOrRefundInput {
  intentId?: string | null;
  stripeAccountId?: string | null;
  transactionId?: Id | null;
  orderId?: Id | null;
  amountCents?: NumberLike;
  isReturned?: boolean;
  actionType?: 'cancel' | 'refund';
  businessId?: Id | null;
  testMode?: boolean | null;
  /** For a cancellation that may have to be repeated: only its own repetition gets the answer once more. */
  idempotencyKey?: string | null;
}

/** Gives a card payment or a hold up, or pays money of an order back. */
export function cancelOrRefund(input: CancelOrRefundInput): Promise<CheckoutAnswer | null> {
  const scope = getCurrentTenantScope();
  const shared = {
    transaction_id: Number(input.transactionId) || undefined,
    order_id: Number(input.orderId) || undefined,
    is_returned: input.isReturned ?? false,
    business_id: Number(input.businessId ?? scope.businessId),
  };
  if (input.actionType === 'refund') {
    const amount = input.amountCents == null ? undefined : readWhole(input.amountCents);
    return invokeRefund({ ...shared, amount });
  }
  const cancellation = {
    ...shared,
    intent_id: input.intentId ?? undefined,
    stripe_account_id: input.stripeAccountId ?? undefined,
    test_mode: input.testMode ?? scope.stripeTestMode,
  };
  return invokeCancel(cancellation, input.idempotencyKey);
}
