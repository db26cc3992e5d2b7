import { supabase } from '../services/supabase/client';
import { isRecord } from '../shared/fields';
import { dataOf, rowsOf } from './answers';
import { dropCachedCustomer, getCachedCustomer, upsertCustomerCache } from './customers/cache';
import { searchLimit, searchTerms } from './customers/search';
import { requireBusinessId } from './scope';
import type { Customer, CustomerAddressEntry, Id, Order } from './types';

export { clearCustomerCache, getCachedCustomer, upsertCustomerCache } from './customers/cache';

const CUSTOMER_COLUMNS = 'id, business_id, name, phone, email, addresses, default_address, created_at';
const CUSTOMER_ORDER_SELECT =
  '*, orderItems(*, item:items(id, name, price, imgs)), orderFulfillment(*), transaction:transactions(id, status, charged, total, charges(id, payment_method, amount, status))';

export const PHONE_IS_REGISTERED = 'PT409';

function remember(businessId: number, customer: Customer): Customer {
  upsertCustomerCache(businessId, customer);
  return customer;
}

export async function searchCustomers({
  query = '',
  businessId,
  limit,
}: {
  query?: string | null;
  businessId?: Id | null;
  limit?: number | string | null;
} = {}): Promise<Customer[]> {
  const business = requireBusinessId(businessId);
  const rows = rowsOf<Customer>(
    await supabase.rpc('search_customers', {
      p_business_id: business,
      ...searchTerms((query ?? '').trim()),
      p_limit: searchLimit(limit),
    }),
  );
  return rows.map((customer) => remember(business, customer));
}

/** `fresh` reads past the cache, which another tablet's changes don't reach. Read so before writing back a part. */
export async function fetchCustomerById(
  customerId: Id | null | undefined,
  businessId: Id | null = null,
  { fresh = false } = {},
): Promise<Customer | null> {
  if (!customerId) return null;
  const business = requireBusinessId(businessId);
  const cached = fresh ? null : getCachedCustomer(business, customerId);
  if (cached) return cached;
  const query = supabase
    .from('customers')
    .select(CUSTOMER_COLUMNS)
    .eq('business_id', business)
    .eq('id', Number(customerId));
  const customer = dataOf<Customer | null>(await query.maybeSingle());
  if (!customer) dropCachedCustomer(business, customerId);
  return customer && remember(business, customer);
}

export interface NewCustomer {
  name?: string | null;
  phone?: string | null;
  email?: string | null;
  addresses?: (CustomerAddressEntry | string | null)[] | null;
  /** The only address, for a caller that has no list. */
  address?: CustomerAddressEntry | string | null;
  default_address?: number | null;
}

function addressesOf({ addresses, address }: NewCustomer): (CustomerAddressEntry | string)[] {
  const listed = (Array.isArray(addresses) ? addresses : []).flatMap((entry) => entry || []);
  if (listed.length > 0) return listed;
  const only = typeof address === 'string' ? { street: address.trim() } : address;
  return isRecord(only) && (only.street || only.formatted) ? [only] : [];
}

/** Rejects with `PHONE_IS_REGISTERED` as its code when another customer of the business has the phone. */
export async function createCustomerRecord(
  input: NewCustomer,
  businessId: Id | null = null,
): Promise<Customer> {
  const business = requireBusinessId(businessId);
  const answer = await supabase.rpc('add_customer', {
    p_business_id: business,
    p_name: input.name || null,
    p_phone: input.phone || null,
    p_email: input.email || null,
    p_addresses: addressesOf(input),
    p_default_address: input.default_address ?? 0,
  });
  return remember(business, dataOf<Customer>(answer));
}

export async function updateCustomerRecord(
  customerId: Id,
  patch: Partial<Customer>,
  businessId: Id | null = null,
): Promise<Customer> {
  const business = requireBusinessId(businessId);
  const query = supabase
    .from('customers')
    .update(patch)
    .eq('id', Number(customerId))
    .eq('business_id', business);
  return remember(business, dataOf<Customer>(await query.select().single()));
}

export async function deleteCustomerRecord(customerId: Id, businessId: Id | null = null): Promise<true> {
  const business = requireBusinessId(businessId);
  const query = supabase.from('customers').delete().eq('id', Number(customerId)).eq('business_id', business);
  dataOf(await query);
  dropCachedCustomer(business, customerId);
  return true;
}

/** What a customer ordered at any location of the business, newest first; parked carts are left out. */
export async function fetchCustomerOrders({
  customerId,
  businessId,
  limit = 50,
}: {
  customerId: Id | null | undefined;
  businessId?: Id | null;
  limit?: number;
}): Promise<Order[]> {
  if (!customerId) return [];
  const query = supabase
    .from('orders')
    .select(CUSTOMER_ORDER_SELECT)
    .eq('business_id', requireBusinessId(businessId))
    .eq('customer_id', Number(customerId))
    .neq('status', 'abandoned')
    .order('created_at', { ascending: false })
    .limit(limit);
  return rowsOf<Order>(await query);
}
