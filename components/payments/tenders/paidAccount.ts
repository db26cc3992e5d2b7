import { fetchMerchantForBusiness } from '../../../app/data/payments/merchants';
import type { Merchant } from '../../../app/data/types';
import { translate } from '../../../app/i18n/translate';
import { isUsableStripeAccountId } from '../../../app/shared/processorAccounts';

interface PaidAccount {
  merchant: Merchant | null;
  stripeAccountId: string;
}

interface Known {
  businessId: number;
  locationId: number | null;
  merchant?: Merchant | null;
  stripeAccountId?: string | null;
}

const usable = (id?: string | null) => (isUsableStripeAccountId(id) ? id.trim() : null);

/** Whom the card pays: as far as known already, else as the backend says. */
export async function findPaidAccount({ businessId, locationId, ...known }: Known): Promise<PaidAccount> {
  const accountId = usable(known.stripeAccountId);
  if (known.merchant && accountId) return { merchant: known.merchant, stripeAccountId: accountId };
  const found = await fetchMerchantForBusiness(businessId, locationId);
  const stripeAccountId = usable(found.stripeAccountId);
  if (!stripeAccountId) throw new Error(translate('payments.errors.stripeNotConfigured'));
  return { merchant: found.merchant, stripeAccountId };
}

/** The processor's secret for one payment starts with the payment's id. */
export const intentIdIn = (clientSecret: string) => clientSecret.split('_secret')[0] ?? '';
