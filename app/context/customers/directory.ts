import { create } from 'zustand';
import type { NewCustomer } from '../../data/customersRepo';
import type { Customer, Id } from '../../data/types';
import { type CustomerRecord, customerService } from '../../services/CustomerService';
import { type Failure, failureOf } from '../../services/failure';

export interface Directory {
  customers: CustomerRecord[];
  loading: boolean;
  error: Failure | null;
}

const EMPTY: Directory = { customers: [], loading: false, error: null };

export const useDirectory = create<Directory>(() => EMPTY);

let isOpen = false;
let latestRequest = 0;

/** Starts anew for a business or a user; what was asked before is no longer shown. */
export function openDirectory(businessId: number | null, isAuthenticated: boolean): void {
  isOpen = isAuthenticated && businessId !== null;
  latestRequest += 1;
  useDirectory.setState(EMPTY);
  customerService.clearCache();
}

/** Every caller gets its own answer; only the latest one is shown. */
async function runCustomerSearch(term: string): Promise<CustomerRecord[]> {
  latestRequest += 1;
  const request = latestRequest;
  const settle = (outcome: Partial<Directory>) => {
    if (request === latestRequest) useDirectory.setState({ ...outcome, loading: false });
  };
  useDirectory.setState({ loading: true });
  try {
    const customers = await customerService.searchCustomers(term);
    settle({ customers, error: null });
    return customers;
  } catch (error) {
    settle({ error: failureOf(error) });
    return [];
  }
}

async function loadCustomers(): Promise<CustomerRecord[]> {
  if (!isOpen) return [];
  useDirectory.setState({ error: null });
  return runCustomerSearch('');
}

async function searchCustomers(term = ''): Promise<CustomerRecord[]> {
  return isOpen ? runCustomerSearch(term) : [];
}

const changeList = (change: (customers: CustomerRecord[]) => CustomerRecord[]) =>
  useDirectory.setState(({ customers }) => ({ customers: change(customers) }));

async function createCustomer(input: NewCustomer): Promise<CustomerRecord> {
  const created = await customerService.createCustomer(input);
  changeList((customers) => [created, ...customers.filter(({ id }) => id !== created.id)]);
  return created;
}

async function updateCustomer(customerId: Id, patch: Partial<Customer>): Promise<CustomerRecord> {
  const updated = await customerService.updateCustomer(customerId, patch);
  changeList((customers) => customers.map((known) => (known.id === updated.id ? updated : known)));
  return updated;
}

/** The same functions for ever, so that a screen can search as an effect of what is typed. */
export const directoryOperations = {
  searchCustomers,
  createCustomer,
  updateCustomer,
  getCustomerById: (customerId: Id) => customerService.getCustomerById(customerId),
  refreshCustomers: loadCustomers,
  loadCustomers,
};
