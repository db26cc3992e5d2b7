import { supabase } from '../../services/supabase/client';
import { getCurrentTenantScope } from '../../utils/authStorage';
import { dataOf } from '../answers';
import { followChanges, type RowChange } from '../changeFeed';
import { requireBusinessId } from '../scope';
import type { Business, Id, JsonRecord, Website } from '../types';

const PAYMENT_COLUMNS =
  'id, name, stripe_test_mode, processing_fee_payer, service_fee_payer, pos_customer_service_fee_cents, pos_processing_fee_fixed_cents, pos_processing_fee_percent, online_customer_service_fee_cents, processing_fee_fixed_cents, processing_fee_percent, restaurant_order_fee_cents, keyed_in_processing_fee_percent, keyed_in_processing_fee_fixed_cents, foreign_card_surcharge_percent, foreign_card_fee_payer';

export async function fetchBusinessPaymentConfig(businessId?: Id | null): Promise<Business> {
  const query = supabase.from('businesses').select(PAYMENT_COLUMNS).eq('id', requireBusinessId(businessId));
  return dataOf<Business>(await query.single());
}

/** The payment mode of the business's website, which is set apart from the register's. */
export async function fetchWebsiteStripeTestMode(businessId?: Id | null): Promise<Website | null> {
  const query = supabase.from('websites').select('id, stripe_test_mode');
  return dataOf<Website | null>(
    await query.eq('business_id', requireBusinessId(businessId)).limit(1).maybeSingle(),
  );
}

export async function setBusinessPaymentMode({
  businessId,
  testMode,
}: {
  businessId?: Id | null;
  testMode: boolean;
}): Promise<Partial<Business> | null> {
  const parameters = { p_business_id: requireBusinessId(businessId), p_test_mode: testMode };
  return dataOf<Partial<Business> | null>(await supabase.rpc('set_business_payment_mode', parameters));
}

/** Follows the fees and the payment mode of a business until the returned function is called. */
export function subscribeBusinessPaymentConfig({
  businessId,
  onUpdate,
}: {
  businessId?: Id | null;
  onUpdate?: (business: Business) => void;
}): () => void {
  const id = Number(businessId || getCurrentTenantScope().businessId);
  if (!id) return () => {};
  let changes = 0;
  const onChange = (change: RowChange) => {
    if (!isBusiness(change.new)) return;
    changes += 1;
    onUpdate?.(change.new);
  };
  // What changed while the connection was down is never sent again.
  const readAnew = () => {
    const known = changes;
    // An answer from before a change would undo it: staff have gone live, and are back in test mode for a minute.
    const take = (business: Business) => known === changes && onUpdate?.(business);
    fetchBusinessPaymentConfig(id).then(take, () => {});
  };
  return followChanges(
    `business-config-${id}`,
    [{ table: 'businesses', filter: `id=eq.${id}`, onChange }],
    readAnew,
  );
}

function isBusiness(row: Partial<JsonRecord>): row is JsonRecord & Business {
  return typeof row.id === 'number';
}
