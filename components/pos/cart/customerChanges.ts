import type { CustomerRecord } from '../../../app/services/CustomerService';
import {
  addressIndexOf,
  addressOf,
  chooseAddress,
  keepAddress,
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

/** After an address was changed, or added at the end of the list to be used at once. */
export const takeWithAddress = (customer: CustomerRecord, isNew: boolean): void =>
  changeCustomer(customer.id, (held) => {
    if (isNew) return chooseAddress(customer, customer.addresses.length - 1);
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
