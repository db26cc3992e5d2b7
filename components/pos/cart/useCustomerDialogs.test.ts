import { act, renderHook } from '@testing-library/react';
import { expect, it } from 'vitest';
import type { CustomerRecord } from '../../../app/services/CustomerService';
import { addressOf } from '../../../app/store/cart/deliveryAddress';
import { useCartStore } from '../../../app/store/cart/store';
import { useCustomerDialogs } from './useCustomerDialogs';

const [oak, elm, ash] = ['1 Oak St', '2 Elm St', '3 Ash St'].map((street) => ({ street }));
const ann = (...addresses: object[]) =>
  ({ id: 5, name: 'Ann', created_at: '2027-01-01', default_address: 0, addresses }) as CustomerRecord;

it.each([
  ['goes to a new address once that is saved', null, ash],
  ['stays with the address that was chosen while a new one was being saved', 1, elm],
])('an order %s', (_what, chosenMeanwhile, expected) => {
  act(() => useCartStore.getState().setSelectedCustomer(ann(oak, elm)));
  const { result } = renderHook(() => useCustomerDialogs('delivery'));
  act(() => result.current.addAddress());
  // What the dialog had when "Add Address" was pressed there.
  const { submitAddress } = result.current;
  if (chosenMeanwhile !== null) act(() => result.current.chooseAddress(chosenMeanwhile));
  act(() => submitAddress(ann(oak, elm, ash)));
  expect(addressOf(useCartStore.getState().selectedCustomer)).toEqual(expected);
});

it('gives a guest of the web shop, who is on no list yet, an address in their own form', () => {
  const guest = { name: 'Ann', phone: '+18025550201' };
  act(() => useCartStore.getState().setSelectedCustomer(guest));
  const { result } = renderHook(() => useCustomerDialogs('delivery'));
  act(() => result.current.addAddress());
  expect(result.current).toMatchObject({ dialog: 'customer', editedCustomer: guest });
});
