import { supabase } from '../../services/supabase/client';
import { dataOf, isMissingProcedure } from '../answers';
import { requireBusinessId, resolveLocationId } from '../scope';
import type { Id } from '../types';
import { fetchBusinessPaymentConfig, fetchWebsiteStripeTestMode } from './businessConfig';
import { deriveMerchantAccounts, fetchMerchantForBusiness } from './merchants';
import type { PosBootstrapContext } from './types';

const PROCEDURE = 'get_pos_bootstrap_context';

export const EMPTY_CONTEXT: PosBootstrapContext = {
  business: null,
  location: null,
  merchant: null,
  website: null,
  working_hours: null,
  terminal_location: null,
  testMode: false,
  stripeAccountId: null,
  liveAccountId: null,
  testAccountId: null,
};

const inFlight = new Map<string, Promise<PosBootstrapContext>>();

/** The register's business, location and payment settings; callers at the same time share one request. */
export async function fetchPosBootstrapContext(
  businessId?: Id | null,
  locationId?: Id | null,
): Promise<PosBootstrapContext> {
  const business = requireBusinessId(businessId);
  const location = resolveLocationId(locationId);
  const key = `${business}:${location ?? 'none'}`;
  const pending = inFlight.get(key);
  if (pending) return pending;
  const request = readContext(business, location).finally(() => inFlight.delete(key));
  inFlight.set(key, request);
  return request;
}

async function readContext(businessId: number, locationId: number | null): Promise<PosBootstrapContext> {
  const answer = await supabase.rpc(PROCEDURE, { p_business_id: businessId, p_location_id: locationId });
  if (answer.error && isMissingProcedure(answer.error, PROCEDURE))
    return readFromTables(businessId, locationId);
  const { business, location, merchant, website, working_hours, terminal_location } = {
    ...EMPTY_CONTEXT,
    ...dataOf<Partial<PosBootstrapContext> | null>(answer),
  };
  const testMode = Boolean(business?.stripe_test_mode);
  return {
    business,
    location,
    merchant,
    website,
    working_hours,
    terminal_location,
    testMode,
    ...deriveMerchantAccounts(merchant, testMode),
  };
}

async function readFromTables(businessId: number, locationId: number | null): Promise<PosBootstrapContext> {
  const [business, account, website] = await Promise.all([
    fetchBusinessPaymentConfig(businessId),
    fetchMerchantForBusiness(businessId, locationId).catch(() => null),
    fetchWebsiteStripeTestMode(businessId).catch(() => null),
  ]);
  return {
    ...EMPTY_CONTEXT,
    business,
    merchant: account?.merchant ?? null,
    website,
    testMode: Boolean(business.stripe_test_mode ?? account?.testMode),
    stripeAccountId: account?.stripeAccountId ?? null,
    liveAccountId: account?.liveAccountId ?? null,
    testAccountId: account?.testAccountId ?? null,
  };
}
