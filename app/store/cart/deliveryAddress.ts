import type { CustomerAddressEntry } from '../../data/types';
import { formatCustomerAddressDisplay } from '../../services/googlePlaces/addressText';
import type { CartCustomer } from './types';

type StoredAddress = CustomerAddressEntry | string | null | undefined;

// The cart's copy of the customer says which address the order goes to: `default_address` is the chosen one, and below
// 0 it is the order's own `address`, which is on no list. So the choice outlasts a change of tab and a restart.

const OWN_ADDRESS = -1;

export const addressIndexOf = (customer: CartCustomer | null): number => customer?.default_address ?? 0;

/** Where the order goes. */
export function addressOf(customer: CartCustomer | null): StoredAddress {
  const listed = customer?.addresses ?? [];
  return listed[addressIndexOf(customer)] ?? customer?.address ?? listed[0];
}

export const lineOf = (address: unknown): string | null => formatCustomerAddressDisplay(address) || null;

export const chooseAddress = <Customer extends CartCustomer>(customer: Customer, index: number) => ({
  ...customer,
  default_address: index,
  address: null,
});

/** Lets an order keep its address, whether its customer lists that or not; without one the customer's usual one holds. */
export function keepAddress<Customer extends CartCustomer>(customer: Customer, address: StoredAddress) {
  const line = lineOf(address)?.toLowerCase();
  if (!line) return customer;
  const listed = customer.addresses ?? [];
  const index = listed.findIndex((entry) => lineOf(entry)?.toLowerCase() === line);
  return index >= 0 ? chooseAddress(customer, index) : { ...customer, default_address: OWN_ADDRESS, address };
}
