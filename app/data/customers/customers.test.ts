import { beforeEach, describe, expect, it, vi } from 'vitest';
import { setCurrentTenantScope } from '../../utils/authStorage';
import {
  createCustomerRecord,
  deleteCustomerRecord,
  fetchCustomerById,
  searchCustomers,
  updateCustomerRecord,
  type NewCustomer,
} from '../customersRepo';
import { answerWith, sent } from '../testing';
import type { Customer } from '../types';
import { clearCustomerCache, getCachedCustomer, upsertCustomerCache } from './cache';

vi.mock('../../services/supabase/client', async () => (await import('../testing')).recordingClient);

beforeEach(() => {
  answerWith(() => []);
  clearCustomerCache();
  setCurrentTenantScope({ businessId: 1 });
});

const customer = (id: number, name = `Guest ${id}`): Customer => ({
  id,
  business_id: 1,
  name,
  phone: null,
  email: null,
  addresses: [],
  default_address: 0,
  created_at: '2027-01-01T00:00:00Z',
});

describe('searching', () => {
  it.each([
    ['  ', null, null],
    ['%_,', null, null],
    ['(555) 12-34', '555 12-34', '5551234'],
    ['+1 802 555 0206', '+1 802 555 0206', '8025550206'],
    ['55', '55', null],
    ['12 Harbor', '12 Harbor', null],
    ['back\\slash', 'back\\\\slash', null],
  ])('looks for "%s" as the text %j and the phone %j', async (query, p_text, p_digits) => {
    await searchCustomers({ query });
    expect(sent[0].body).toEqual({ p_business_id: 1, p_text, p_digits, p_limit: 25 });
  });

  it.each([
    [0, 25],
    [null, 25],
    ['many', 25],
    [500, 100],
    [-4, 1],
  ])('with the limit %s reads %s rows', async (limit, rows) => {
    await searchCustomers({ limit });
    expect(sent[0].body).toMatchObject({ p_limit: rows });
  });
});

describe('recently seen customers', () => {
  it('are a hundred for each business, the least used leaving first', () => {
    upsertCustomerCache(2, customer(1));
    for (let id = 1; id <= 100; id += 1) upsertCustomerCache(1, customer(id));
    getCachedCustomer(1, 1);
    upsertCustomerCache(1, customer(101));
    expect(getCachedCustomer(1, 1)).not.toBeNull();
    expect(getCachedCustomer(1, 2)).toBeNull();
    clearCustomerCache(1);
    expect(getCachedCustomer(1, 1)).toBeNull();
    expect(getCachedCustomer(2, 1)).not.toBeNull();
  });

  it('are answered without a request, unless the newest row is wanted', async () => {
    upsertCustomerCache(1, customer(7, 'Before'));
    answerWith(() => [customer(7, 'Now')]);
    expect(await fetchCustomerById('7')).toMatchObject({ name: 'Before' });
    expect(await fetchCustomerById(7, null, { fresh: true })).toMatchObject({ name: 'Now' });
    expect(await fetchCustomerById(7)).toMatchObject({ name: 'Now' });
    expect(sent).toHaveLength(1);
  });

  it('stay as they were after a refused change, and leave when deleted', async () => {
    upsertCustomerCache(1, customer(7, 'Before'));
    await expect(updateCustomerRecord(7, { name: 'After' })).rejects.toMatchObject({ code: 'PGRST116' });
    expect(getCachedCustomer(1, 7)).toMatchObject({ name: 'Before' });
    expect(await deleteCustomerRecord(7)).toBe(true);
    expect(getCachedCustomer(1, 7)).toBeNull();
  });
});

it.each<[NewCustomer, unknown[]]>([
  [{ address: ' 12 Harbor Rd ' }, [{ street: '12 Harbor Rd' }]],
  [{ address: { formatted: '12 Harbor Rd, Salem' } }, [{ formatted: '12 Harbor Rd, Salem' }]],
  [{ address: { city: 'Salem' } }, []],
  [{ address: '  ' }, []],
  [{ address: 'unused', addresses: [null, { street: 'Elm St' }, ''] }, [{ street: 'Elm St' }]],
])('stores the addresses of %o', async (input, addresses) => {
  answerWith(() => customer(1));
  await createCustomerRecord({ ...input, name: '' });
  expect(sent[0].body).toMatchObject({
    p_business_id: 1,
    p_name: null,
    p_addresses: addresses,
    p_default_address: 0,
  });
});
