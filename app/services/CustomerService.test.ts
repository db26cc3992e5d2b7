import { beforeEach, expect, it, vi } from 'vitest';
import { answerWith, sent, type SentRequest, sentTo } from '../data/testing';
import type { Customer } from '../data/types';
import { resetScopeCaches, setCurrentTenantScope } from '../utils/authStorage';
import { customerService } from './CustomerService';

vi.mock('./supabase/client', async () => (await import('../data/testing')).recordingClient);

const [first, second, added] = [{ street: '1 Oak St' }, { street: '2 Elm St' }, { street: '3 Ash St' }];
let stored: Customer;

/** A table with one customer. */
const table = ({ method, body }: SentRequest) => {
  if (method !== 'GET') stored = { ...stored, ...(body as Partial<Customer>) };
  return [stored];
};

beforeEach(async () => {
  await resetScopeCaches();
  setCurrentTenantScope({ businessId: 7 });
  stored = {
    id: 5,
    business_id: 7,
    name: 'Ann',
    phone: '+5550100199',
    email: null,
    addresses: [first, second],
    default_address: 1,
    created_at: '2027-01-01T00:00:00Z',
  };
  answerWith(table);
});

it.each([
  ['   ', 25, null],
  [' 555', 30, '555'],
  ['(((', 30, null],
])('searches for %j with a limit of %s', async (query, p_limit, p_text) => {
  await customerService.searchCustomers(query);
  expect(sent[0]?.body).toMatchObject({ p_business_id: 7, p_limit, p_text });
});

it.each<[Customer['addresses'], number | null, unknown[], unknown]>([
  [[first, second], 1, [first, second], second],
  [[first, second], 9, [first, second], first],
  [[first, ''], 1, [first, null], first],
  [
    [JSON.stringify(second), '12 Elm St', '1600'],
    0,
    [second, { street: '12 Elm St' }, { street: '1600' }],
    second,
  ],
  [null, null, [], null],
])('reads the addresses %j with the default %j', (addresses, default_address, read, defaultAddress) => {
  const customer = customerService.transformCustomer({ ...stored, addresses, default_address });
  expect(customer).toMatchObject({ addresses: read, defaultAddress });
});

it.each<[Customer['addresses'], number | null, number]>([
  [[], 3, 0],
  [[first, second], 1, 1],
  [[first], null, 0],
])('adds an address to %j; the default %j becomes %j', async (addresses, default_address, expected) => {
  stored = { ...stored, addresses, default_address };
  const { addresses: now } = await customerService.addCustomerAddress(5, added);
  expect(now).toEqual([...(addresses ?? []), added]);
  expect(stored.default_address).toBe(expected);
});

it('adds an address once when staff press again because the answer got lost', async () => {
  await customerService.addCustomerAddress(5, { ...added, lat: 44.9, lng: -123 });
  const again = await customerService.addCustomerAddress(5, { lng: -123, lat: 44.9, ...added });
  expect(again.addresses).toHaveLength(3);
  // The end of the list is where the order then goes.
  expect((await customerService.addCustomerAddress(5, first)).addresses.at(-1)).toEqual(first);
});

it('keeps an address that another tablet added since the customer was read', async () => {
  await customerService.getCustomerById(5);
  stored = { ...stored, addresses: [first, second, added] };
  await customerService.updateCustomerAddress(5, 0, { street: '1 Oak Street' });
  expect(stored.addresses).toEqual([{ street: '1 Oak Street' }, second, added]);
  expect(sentTo('customers', 'PATCH')[0]?.body).not.toHaveProperty('default_address');
});

it('does nothing without a business', async () => {
  setCurrentTenantScope({ businessId: null });
  expect(await customerService.searchCustomers('Ann')).toEqual([]);
  expect(await customerService.deleteCustomer(5)).toBe(false);
  await expect(customerService.createCustomer({ name: 'Ann' })).rejects.toThrow(
    'Missing active business ID to create customer.',
  );
  await expect(customerService.addCustomerAddress(5, added)).rejects.toThrow('Customer not found');
  expect(sent).toEqual([]);
});
