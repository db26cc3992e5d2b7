import { clearCustomerCache } from '../data/customers/cache';
import {
  createCustomerRecord,
  deleteCustomerRecord,
  fetchCustomerById,
  fetchCustomerOrders,
  type NewCustomer,
  searchCustomers,
  updateCustomerRecord,
} from '../data/customersRepo';
import type { Customer, CustomerAddressEntry, Id, Order } from '../data/types';
import { at, isRecord } from '../shared/fields';
import { registerResetOnScopeChange } from '../utils/authStorage';
import { getBusinessId } from './getBusinessId';

type StoredAddress = CustomerAddressEntry | string | null | undefined;

/** A customer with its addresses read; one that can't be read keeps its place as null. */
export interface CustomerRecord extends Customer {
  addresses: (CustomerAddressEntry | null)[];
  defaultAddress: CustomerAddressEntry | null;
}

const SEARCH_LIMIT = 30;
const NEWEST_LIMIT = 25;

/** Addresses were once stored as JSON texts, and before that as plain streets. */
function readAddressText(text: string): CustomerAddressEntry {
  try {
    const entry: unknown = JSON.parse(text);
    if (isRecord(entry)) return entry;
  } catch {
    // A plain street.
  }
  return { street: text };
}

const isSameAddress = (one: CustomerAddressEntry, other: CustomerAddressEntry) =>
  Object.keys({ ...one, ...other }).every((name) => at(one, name) === at(other, name));

/** The customers of the active business. */
export class CustomerService {
  constructor() {
    registerResetOnScopeChange(() => this.clearCache());
  }

  getBusinessId(): Promise<number | null> {
    return getBusinessId();
  }

  /** @public For other programs; nothing here uses it. */
  loadAllCustomers(): Promise<CustomerRecord[]> {
    return this.searchCustomers();
  }

  async searchCustomers(query = ''): Promise<CustomerRecord[]> {
    const businessId = await this.getBusinessId();
    if (!businessId) return [];
    const limit = query.trim() ? SEARCH_LIMIT : NEWEST_LIMIT;
    const customers = await searchCustomers({ query, businessId, limit });
    return customers.map((customer) => this.transformCustomer(customer));
  }

  async getCustomerById(customerId: Id | null | undefined): Promise<CustomerRecord | null> {
    return this.read(customerId, false);
  }

  /** @public For other programs; nothing here uses it. */
  async getCustomerOrders(customerId: Id | null | undefined): Promise<Order[]> {
    const businessId = customerId ? await this.getBusinessId() : null;
    return businessId ? fetchCustomerOrders({ customerId, businessId }) : [];
  }

  async createCustomer(customer: NewCustomer): Promise<CustomerRecord> {
    const businessId = await this.getBusinessId();
    if (!businessId) throw new Error('Missing active business ID to create customer.');
    return this.transformCustomer(await createCustomerRecord(customer, businessId));
  }

  async updateCustomer(customerId: Id, patch: Partial<Customer>): Promise<CustomerRecord> {
    const businessId = await this.getBusinessId();
    if (!businessId) throw new Error('Missing active business ID to update customer.');
    return this.transformCustomer(await updateCustomerRecord(customerId, patch, businessId));
  }

  async addCustomerAddress(customerId: Id, address: CustomerAddressEntry): Promise<CustomerRecord> {
    const customer = await this.readForWriting(customerId);
    const { addresses, default_address } = customer;
    const newest = addresses.at(-1);
    // Staff press again when an answer got lost.
    if (newest && isSameAddress(newest, address)) return customer;
    return this.updateCustomer(customerId, {
      addresses: [...addresses, address],
      default_address: addresses.length > 0 ? (default_address ?? 0) : 0,
    });
  }

  async updateCustomerAddress(
    customerId: Id,
    position: number,
    address: CustomerAddressEntry,
  ): Promise<CustomerRecord> {
    const addresses = [...(await this.readForWriting(customerId)).addresses];
    addresses[Math.min(position, addresses.length)] = address;
    return this.updateCustomer(customerId, { addresses });
  }

  /** @public For other programs; nothing here uses it. */
  async deleteCustomer(customerId: Id): Promise<boolean> {
    const businessId = await this.getBusinessId();
    return businessId ? deleteCustomerRecord(customerId, businessId) : false;
  }

  clearCache(): void {
    clearCustomerCache();
  }

  transformCustomer(customer: Customer): CustomerRecord;
  transformCustomer(customer: Customer | null | undefined): CustomerRecord | null;
  transformCustomer(customer: Customer | null | undefined): CustomerRecord | null {
    if (!customer) return null;
    const stored = Array.isArray(customer.addresses) ? customer.addresses : [];
    const addresses = stored.map((address) => this.parseAddress(address));
    const defaultAddress = addresses[customer.default_address ?? 0] ?? addresses[0] ?? null;
    return { ...customer, addresses, defaultAddress };
  }

  parseAddress(address: StoredAddress): CustomerAddressEntry | null {
    if (!address) return null;
    return typeof address === 'string' ? readAddressText(address) : address;
  }

  private async read(customerId: Id | null | undefined, fresh: boolean): Promise<CustomerRecord | null> {
    const businessId = customerId ? await this.getBusinessId() : null;
    if (!businessId) return null;
    return this.transformCustomer(await fetchCustomerById(customerId, businessId, { fresh }));
  }

  /** The whole list is written back, so it must hold what other tablets have added. */
  private async readForWriting(customerId: Id): Promise<CustomerRecord> {
    const customer = await this.read(customerId, true);
    if (!customer) throw new Error('Customer not found');
    return customer;
  }
}

export const customerService = new CustomerService();
/** @public Named here for other programs. */
export default customerService;
