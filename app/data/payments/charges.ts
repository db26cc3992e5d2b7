import { supabase } from '../../services/supabase/client';
import { getCurrentTenantScope } from '../../utils/authStorage';
import { dataOf, rowsOf } from '../answers';
import { chunksOf } from '../ids';
import { readNewestFirst } from '../pages';
import { requireBusinessId } from '../scope';
import type { Charge, Id, IsoTime, Transaction } from '../types';

const CHARGE_COLUMNS =
  'id, order_id, transaction_id, business_id, location_id, payment_method, amount, status, refunded, livemode, processor_transaction_id, data, processing_fee_cents, platform_fee_cents, stripe_fee_cents, total_fee_cents, net_amount_cents, card_country, is_international_card, foreign_card_fee_cents, created_at';

export type ChargeMethod = Pick<Charge, 'transaction_id' | 'payment_method' | 'status'>;

interface ChargeQuery<Query> {
  or: (conditions: string) => Query;
}

/**
 * Leaves out what test cards have paid once the business is live: nobody gets that money. Until its payment mode is known,
 * they count, as they do in test mode.
 */
export function withoutTestCards<Query extends ChargeQuery<Query>>(query: Query, businessId: number): Query {
  const { business, stripeTestMode } = getCurrentTenantScope();
  const isLive = business?.id === businessId && !stripeTestMode;
  return isLive ? query.or('processor_transaction_id.is.null,livemode.is.true') : query;
}

/** The charges of a period, its end not included, newest first. */
export async function fetchChargesForLocation({
  businessId,
  locationId,
  startIso,
  endIso,
}: {
  businessId?: Id | null;
  locationId?: Id | null;
  startIso?: IsoTime | null;
  endIso?: IsoTime | null;
} = {}): Promise<Charge[]> {
  const business = requireBusinessId(businessId);
  return readNewestFirst<Charge>(() => {
    let query = withoutTestCards(
      supabase.from('charges').select(CHARGE_COLUMNS).eq('business_id', business),
      business,
    );
    if (locationId) query = query.eq('location_id', Number(locationId));
    if (startIso) query = query.gte('created_at', startIso);
    return endIso ? query.lt('created_at', endIso) : query;
  });
}

export async function fetchPaymentMethodsForTransactions(
  transactionIds: readonly Id[] = [],
): Promise<ChargeMethod[]> {
  return readByTransactions(transactionIds, async (ids) => {
    const query = supabase.from('charges').select('transaction_id, payment_method, status');
    return rowsOf<ChargeMethod>(await query.in('transaction_id', ids));
  });
}

export async function fetchChargesForTransactions(transactionIds: readonly Id[] = []): Promise<Charge[]> {
  return readByTransactions(transactionIds, async (ids) => {
    const query = supabase.from('charges').select('*').in('transaction_id', ids);
    return rowsOf<Charge>(await query.order('created_at', { ascending: true }));
  });
}

/** A long list goes out in parts, since the address of a request has a greatest length. */
async function readByTransactions<Row>(
  transactionIds: readonly Id[],
  read: (ids: readonly Id[]) => Promise<Row[]>,
): Promise<Row[]> {
  return (await Promise.all(chunksOf(transactionIds, 200).map(read))).flat();
}

export async function fetchChargesForOrderId(orderId?: Id | null): Promise<Charge[]> {
  if (!orderId) return [];
  const query = supabase.from('charges').select('*').eq('order_id', Number(orderId));
  return rowsOf<Charge>(await query.order('created_at', { ascending: true }));
}

/** The charge that a card payment became once it paid an order. */
export async function fetchChargeOfIntent(intentId: string): Promise<Charge | null> {
  const query = supabase.from('charges').select('*').eq('processor_transaction_id', intentId);
  return dataOf<Charge | null>(await query.limit(1).maybeSingle());
}

export async function fetchTransactionWithCharges(transactionId?: Id | null): Promise<Transaction | null> {
  if (!transactionId) return null;
  const query = supabase.from('transactions').select('*, charges(*)').eq('id', Number(transactionId));
  return dataOf<Transaction | null>(await query.maybeSingle());
}
