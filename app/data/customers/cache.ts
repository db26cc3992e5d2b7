import type { Customer, Id } from '../types';

const GREATEST_SIZE = 100;

/** By business, then by customer; a Map keeps its order, so the first entry is the one unused for longest. */
const customersByBusiness = new Map<string, Map<number, Customer>>();

export function upsertCustomerCache(businessId: Id, customer: Customer): void {
  const customers = customersByBusiness.get(String(businessId)) ?? new Map<number, Customer>();
  customersByBusiness.set(String(businessId), customers);
  const { id } = customer;
  customers.delete(id);
  customers.set(id, customer);
  const [unusedForLongest] = customers.keys();
  if (customers.size > GREATEST_SIZE && unusedForLongest !== undefined) customers.delete(unusedForLongest);
}

export function getCachedCustomer(businessId: Id, customerId: Id): Customer | null {
  const customer = customersByBusiness.get(String(businessId))?.get(Number(customerId));
  if (!customer) return null;
  upsertCustomerCache(businessId, customer);
  return customer;
}

export function dropCachedCustomer(businessId: Id, customerId: Id): void {
  customersByBusiness.get(String(businessId))?.delete(Number(customerId));
}

export function clearCustomerCache(businessId?: Id | null): void {
  if (businessId == null) customersByBusiness.clear();
  else customersByBusiness.delete(String(businessId));
}
