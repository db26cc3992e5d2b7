import { type CustomerRecord, customerService } from '../../app/services/CustomerService';
import { formatCustomerAddressDisplay } from '../../app/services/googlePlaces/addressText';
import type { CartCustomer } from '../../app/store/cart/types';

interface FullCustomer {
  customer: CustomerRecord;
  /** Where the address that came with the order stands in the customer's list; -1 when it doesn't. */
  addressIndex: number;
}

const lineOf = (address: unknown) => formatCustomerAddressDisplay(address).toLowerCase();

/**
 * An order taken back into the cart brings its customer with one address only, the order's own.
 * Changed as it is, that would overwrite the first one on record.
 */
export async function loadFullCustomer({ id, addresses }: CartCustomer): Promise<FullCustomer | null> {
  const customer = await customerService.getCustomerById(id);
  if (!customer) return null;
  const orderLine = lineOf(addresses?.[0]);
  return { customer, addressIndex: customer.addresses.findIndex((address) => lineOf(address) === orderLine) };
}
