import type { Call } from './edgeFunction.ts';
import { optionalId, requiredId } from './fields.ts';
import { callProcedure } from './procedures.ts';
import { Refusal } from './refusal.ts';

interface StoredAccount {
  test_mode: boolean;
  stripe_account_id: string | null;
  incremental_authorization: boolean | null;
}

export interface PaymentAccount {
  businessId: number;
  locationId: number | null;
  livemode: boolean;
  accountId: string;
  /** More than a card holds can be taken from it later. */
  mayRaiseHolds: boolean;
}

/** Who is paid: the account of the business's own mode, whatever the request says about either. */
export async function readPaymentAccount({ userId, backend, body }: Call): Promise<PaymentAccount> {
  const businessId = requiredId(body, 'business_id');
  const locationId = optionalId(body, 'location_id');
  const account = await callProcedure<StoredAccount>(backend, 'pos_payment_account', {
    p_user_id: userId,
    p_business_id: businessId,
    p_location_id: locationId,
  });
  if (!account.stripe_account_id) {
    throw new Refusal(
      400,
      'Stripe account is not configured for this business mode.',
      'PAYMENTS_NOT_CONFIGURED',
    );
  }
  return {
    businessId,
    locationId,
    livemode: !account.test_mode,
    accountId: account.stripe_account_id,
    mayRaiseHolds: account.incremental_authorization === true,
  };
}
