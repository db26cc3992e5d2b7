import type { CustomerRecord } from '../../../app/services/CustomerService';
import {
  addressIndexOf,
  addressOf,
  chooseAddress,
  keepAddress,
  lineOf,
} from '../../../app/store/cart/deliveryAddress';
import { useCartStore } from '../../../app/store/cart/store';
import type { CartCustomer } from '../../../app/store/cart/types';
import { loadFullCustomer } from '../../customers/fullCustomer';

/** Changes the order's customer. An answer that comes after the order got another one changes nothing. */
function changeCustomer(customerId: number, change: (held: CartCustomer) => CartCustomer): void {
  const { selectedCustomer, setSelectedCustomer } = useCartStore.getState();
  if (selectedCustomer?.id === customerId) setSelectedCustomer(change(selectedCustomer));
}

/** After a correction of name, phone or e-mail. */
export const takeCorrected = (customer: CustomerRecord): void =>
  changeCustomer(customer.id, (held) => keepAddress(customer, addressOf(held)));

/**
 * After an address was changed, or added at the end of the list. A new one is used at once, unless the order has got
 * another since it had that of `before`.
 */
export const takeWithAddress = (
  customer: CustomerRecord,
  isNew: boolean,
  before: CartCustomer | null,
): void =>
  changeCustomer(customer.id, (held) => {
    const address = addressOf(held);
    if (isNew) {
      return lineOf(address) === lineOf(addressOf(before))
        ? chooseAddress(customer, customer.addresses.length - 1)
        : keepAddress(customer, address);
    }
    const index = addressIndexOf(held);
    return index < 0 ? keepAddress(customer, held.address) : chooseAddress(customer, index);
  });

/** Whether only what an order says of its customer is known: of the addresses, that is a single one. */
export const isStub = (customer: CartCustomer | null): boolean =>
  Boolean(customer?.id) && !customer?.created_at;

/** Gets the rest of such a customer. The order keeps its address. */
export async function completeCustomer(customer: CartCustomer): Promise<CustomerRecord | null> {
  const full = await loadFullCustomer(customer);
  if (full) takeCorrected(full.customer);
  return full?.customer ?? null;
}
