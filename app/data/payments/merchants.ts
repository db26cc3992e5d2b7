/*
 * Works out which merchant takes the card payments of a business, which of its processor accounts
 * applies in test or live mode, and where the card reader is registered. The merchant lookup reads
 * the business's test mode, then tries the merchant named by the location and falls back to one
 * found by business. The account ids are derived from that row without a further query. The
 * terminal lookup stands apart and takes its mode from the caller.
 */
import { supabase } from '../../services/supabase/client';
import { isUsableStripeAccountId, resolveStripeAccountId } from '../../shared/processorAccounts';
import { dataOf, rowsOf } from '../answers';
import { requireBusinessId, resolveLocationId } from '../scope';
import type { Id, Merchant, TerminalLocation } from '../types';
import type { MerchantAccountInfo, MerchantAccounts } from './types';

const MERCHANT_COLUMNS =
  'id, business_id, name, status, charges_enabled, payouts_enabled, auto_capture, account_type, stripe_account_id, related_accounts, data, descriptor';

export function deriveMerchantAccounts(merchant: Merchant | null, testMode: boolean): MerchantAccounts {
  // With testMode true the stripeAccountId equals the testAccountId, otherwise the liveAccountId.
  // A missing merchant or an unusable id gives null.
  const accountOf = (test: boolean) => {
    const id = merchant && resolveStripeAccountId(merchant, test);
    return id && isUsableStripeAccountId(id) ? id.trim() : null;
  };
  return {
    stripeAccountId: accountOf(testMode),
    liveAccountId: accountOf(false),
    testAccountId: accountOf(true),
  };
}

/** Who takes the card payments: the location's own merchant, else the first one of the business. */
export async function fetchMerchantForBusiness(
  businessId?: Id | null,
  locationId?: Id | null,
): Promise<MerchantAccountInfo> {
  const business = requireBusinessId(businessId);
  const location = resolveLocationId(locationId);
  const { stripe_test_mode: mode } = dataOf<{ stripe_test_mode: boolean | null }>(
    await supabase.from('businesses').select('id, stripe_test_mode').eq('id', business).single(),
  );
  const testMode = Boolean(mode);
  // The business-wide query is sent only when the location yields no merchant, be it for want of a
  // location, a merchant_id or a row with that id.
  const merchant =
    (location && (await fetchMerchantOfLocation(business, location))) || (await fetchFirstMerchant(business));
  return {
    businessId: business,
    locationId: location,
    testMode,
    merchant,
    ...deriveMerchantAccounts(merchant, testMode),
  };
}

async function fetchMerchantOfLocation(businessId: number, locationId: number): Promise<Merchant | null> {
  // Filtering by business as well makes a location of another business read as null.
  const location = dataOf<{ merchant_id: number | null } | null>(
    await supabase
      .from('locations')
      .select('id, merchant_id')
      .eq('id', locationId)
      .eq('business_id', businessId)
      .maybeSingle(),
  );
  if (!location?.merchant_id) return null;
  const query = supabase.from('merchants').select(MERCHANT_COLUMNS).eq('id', location.merchant_id);
  return dataOf<Merchant | null>(await query.maybeSingle());
}

async function fetchFirstMerchant(businessId: number): Promise<Merchant | null> {
  const query = supabase.from('merchants').select(MERCHANT_COLUMNS).eq('business_id', businessId);
  // Ordering by id keeps the choice stable between calls: the lowest id wins.
  return rowsOf<Merchant>(await query.order('id', { ascending: true }).limit(1))[0] ?? null;
}

/** Where the card reader is registered with the payment processor, in test or live mode if one is asked for. */
export async function fetchTerminalLocation({
  businessId,
  locationId,
  testMode = null,
}: {
  businessId?: Id | null;
  locationId?: Id | null;
  testMode?: boolean | null;
} = {}): Promise<TerminalLocation | null> {
  const business = requireBusinessId(businessId);
  const read = (liveMode: boolean | null) => {
    let query = supabase.from('terminal_locations').select('*').eq('business_id', business);
    if (locationId) query = query.eq('location_id', Number(locationId));
    if (liveMode !== null) query = query.eq('livemode', liveMode);
    return query.order('created_at', { ascending: false }).limit(1).maybeSingle();
  };
  // The column holds the opposite of testMode, so true asks for livemode false. Null leaves the
  // filter out, and the newest row of either mode is taken.
  const liveMode = typeof testMode === 'boolean' ? !testMode : null;
  const answer = await read(liveMode);
  // Only a missing livemode column leads to a second read without the mode; other errors stay in
  // the first answer.
  const again = liveMode !== null && answer.error && isMissingModeColumn(answer.error);
  return dataOf<TerminalLocation | null>(again ? await read(null) : answer);
}

function isMissingModeColumn({ code, message }: { code: string; message: string }): boolean {
  // 42703 is the Postgres code for an undefined column. The message is checked too, for errors
  // that carry another code.
  const text = message.toLowerCase();
  return code === '42703' || (text.includes('livemode') && text.includes('does not exist'));
}
