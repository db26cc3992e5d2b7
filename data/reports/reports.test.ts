import { beforeEach, describe, expect, it, vi } from 'vitest';
import { answerWith, refusal, sent, sentTo } from '../../app/data/testing';
import { resetCurrentTenantScope, setCurrentTenantScope } from '../../app/utils/authStorage';
import { fetchDriverDeliveryOrders, fetchDriverProfileOrEmployee } from './drivers';
import { fetchOrderDetailForReceipt } from './fullOrder';
import { fetchShiftOrdersAndCharges } from './sales';
import { fetchTaxRowForLocation } from './taxRow';

vi.mock(
  '../../app/services/supabase/client',
  async () => (await import('../../app/data/testing')).recordingClient,
);

beforeEach(() => {
  answerWith(() => []);
  setCurrentTenantScope({ businessId: 1, locationId: null });
});

describe('the driver of a report', () => {
  const people = ({ target }: { target: string }) =>
    target === 'employees' ? [{ id: 7, data: null }] : [{ id: 7, name: 'Ana', status: 'offline' }];

  it.each([
    [{ driverProfileId: 7 }, { source: 'driver_profiles', name: 'Ana', driver_profile_id: 7 }],
    [{ employeeId: '7' }, { source: 'employees', name: 'Driver #7', status: 'available', employee_id: 7 }],
  ])('is looked up where its id belongs: %o', async (ids, expected) => {
    answerWith(people);
    expect(await fetchDriverProfileOrEmployee(ids)).toMatchObject(expected);
    expect(sent).toHaveLength(1);
  });

  it('is nobody when the read fails', async () => {
    answerWith(() => refusal('08000', 503));
    expect(await fetchDriverProfileOrEmployee({ driverProfileId: 7, employeeId: 8 })).toBeNull();
  });

  it.each([
    [{ driverProfileId: 7 }, '(driver_profile_id.eq.7)'],
    [{ employeeId: 8 }, '(and(driver_profile_id.is.null,driver_id.eq.8))'],
    [
      { driverProfileId: 7, employeeId: 8 },
      '(driver_profile_id.eq.7,and(driver_profile_id.is.null,driver_id.eq.8))',
    ],
  ])('gets only the orders of %o', async (ids, condition) => {
    await fetchDriverDeliveryOrders({ ...ids, startIso: 'S' });
    expect(sent[0].filters.or).toBe(condition);
  });

  it('gets no orders without an id', async () => {
    expect(await fetchDriverDeliveryOrders({ startIso: 'S' })).toEqual([]);
    expect(sent).toHaveLength(0);
  });
});

it('says when a sales period holds more than it reads', async () => {
  answerWith(({ target }) => (target === 'orders' ? Array.from({ length: 1000 }, () => ({})) : [{}]));
  const { truncated } = await fetchShiftOrdersAndCharges({ startIso: 'S', endIso: null });
  expect(truncated).toMatchObject({ orders: true, charges: false });
  expect(sentTo('orders')[0].filters).toMatchObject({ created_at: 'gte.S' });
  expect(sentTo('orders')[0].filters).not.toHaveProperty('location_id');
});

it('misses the business before it misses the order', async () => {
  expect(await fetchOrderDetailForReceipt({ orderId: null })).toBeNull();
  resetCurrentTenantScope();
  await expect(fetchOrderDetailForReceipt({ orderId: null })).rejects.toThrow(
    'Missing active business_id in TenantScope.',
  );
});

describe('the tax row of a location', () => {
  it.each([
    [{ zip: '97301-1234', state: 'Oregon' }, ['cs.{97301}', 'eq.OR']],
    [{ postcode: '97301', state: 'or' }, ['eq.OR']],
    [{ city: 'Salem' }, []],
    ['12 Harbor Rd, OR 97301', []],
  ])('is sought by ZIP, then by state: %o', async (address, sought) => {
    expect(await fetchTaxRowForLocation({ address })).toBeNull();
    expect(sent.map(({ filters }) => filters.zipcodes ?? filters.state)).toEqual(sought);
  });

  it('is not that of the state when the read by ZIP fails', async () => {
    answerWith(({ filters }) => (filters.zipcodes ? refusal('08000', 503) : [{ id: 3 }]));
    expect(await fetchTaxRowForLocation({ address: { zip: 97301, state: 'OR' } })).toBeUndefined();
  });
});
