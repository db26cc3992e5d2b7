import { beforeEach, describe, expect, it, vi } from 'vitest';
import { setCurrentTenantScope } from '../../utils/authStorage';
import { answerWith, refusal, sent, sentTo, type SentRequest } from '../testing';
import { cancelDeliveryAssignmentsForOrder } from './cancellation';
import { assignDeliveryDriverRpc } from './deliveries';
import { ensureDriverProfileForEmployee } from './employeeProfile';
import { fetchDriversForScope, updateDriverEmployeeData } from './roster';
import { fetchDriverShiftsForRange, updateDriverShiftCashFields } from './shifts';

vi.mock('../../services/supabase/client', async () => (await import('../testing')).recordingClient);

beforeEach(() => {
  answerWith(() => []);
  setCurrentTenantScope({ businessId: 1, locationId: 3 });
});

describe('taking the deliveries of a cancelled order off its driver', () => {
  const deliveries = [
    { id: 10, driver_id: 7, shift_id: 20 },
    { id: 11, driver_id: 8, shift_id: 20 },
  ];
  const isRead = ({ method, target }: SentRequest) => method === 'GET' && target === 'delivery_assignments';
  const cancelled = () => sentTo('delivery_assignments', 'PATCH').map(({ body }) => body);
  const calls = () => sent.map(({ method, target }) => `${method} ${target}`);

  it('only clears the order when nothing is on the way', async () => {
    expect(await cancelDeliveryAssignmentsForOrder(5)).toEqual({ cancelledCount: 0 });
    expect(calls()).toEqual(['GET delivery_assignments', 'PATCH orders']);
    expect(sentTo('orders')[0].body).toMatchObject({ driver_id: null, driver_profile_id: null });
  });

  it('leaves drivers and shifts to the backend when it answers', async () => {
    answerWith((request) => (isRead(request) ? deliveries : []));
    const result = await cancelDeliveryAssignmentsForOrder({ orderId: 5, reason: 'Closed early' });
    expect(result).toEqual({ cancelledCount: 2 });
    expect(cancelled()).toMatchObject([{ status: 'cancelled', proof_of_delivery_note: 'Closed early' }]);
    expect(sentTo('driver_profiles')).toHaveLength(0);
  });

  it('cancels unseen when the deliveries cannot be read', async () => {
    answerWith((request) => (isRead(request) ? refusal('08000', 503) : []));
    await cancelDeliveryAssignmentsForOrder(5);
    expect(sentTo('rpc/unassign_delivery_driver')).toHaveLength(1);
    expect(cancelled()).toMatchObject([{ status: 'cancelled', driver_id: null, shift_id: null }]);
  });

  it('does the work itself when the procedure fails, freeing only drivers without another delivery', async () => {
    const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
    answerWith((request) => {
      const { method, target, filters } = request;
      if (target === 'rpc/unassign_delivery_driver') return refusal('P0001');
      if (target === 'driver_shifts') return [{ id: 20, status: 'open' }];
      if (method !== 'HEAD') return isRead(request) ? deliveries : [];
      const count = filters.driver_id === 'eq.7' ? 0 : 1;
      return new Response(null, { headers: { 'content-range': `*/${count}` } });
    });
    expect(await cancelDeliveryAssignmentsForOrder(5)).toEqual({ cancelledCount: 2 });
    expect(warn).toHaveBeenCalledOnce();
    expect(sentTo('orders', 'PATCH')).toHaveLength(1);
    expect(sentTo('driver_profiles', 'PATCH').map(({ filters }) => filters)).toEqual([
      { id: 'eq.7', status: 'eq.on_delivery' },
    ]);
    expect(sentTo('rpc/recalculate_driver_shift').map(({ body }) => body)).toEqual([{ p_shift_id: 20 }]);
  });
});

it('lists who may drive for the location', async () => {
  const profile = (id: number, pool: string, locations: number[] | string) => ({
    id,
    driver_pool_type: pool,
    assigned_location_ids: locations,
  });
  answerWith(({ target }) =>
    target === 'employees'
      ? [
          { id: 1, location_id: null },
          { id: 2, location_id: 3 },
          { id: 3, location_id: 4 },
          { id: 4, location_id: 3, profile: { id: 9 } },
          { id: 5, location_id: 3, profile: [{ id: 10 }] },
        ]
      : [
          profile(1, 'pooled', [5]),
          profile(2, 'internal', [1, 3]),
          profile(3, 'internal', [4]),
          profile(4, 'internal', []),
          // Other programs write a text in place of a list.
          profile(5, 'internal', '[4]'),
        ],
  );
  const { profiles, employees } = await fetchDriversForScope();
  expect(profiles.map(({ id }) => id)).toEqual([1, 2, 4, 5]);
  expect(employees.map(({ id }) => id)).toEqual([1, 2]);
});

describe('the profile of an employee who drives', () => {
  const created = () => sentTo('driver_profiles', 'POST').map(({ body }) => body);

  it('is found before one is made', async () => {
    answerWith(({ filters }) => (filters.user_id ? [{ id: 9 }] : []));
    const employee = { employeeId: 4, userId: 'u-1' };
    expect(await ensureDriverProfileForEmployee({ employee })).toEqual({ id: 9 });
    expect(created()).toEqual([]);
  });

  it.each([
    [
      { id: '4', phone: 'N/A', raw: { data: { full_name: 'Ana', phone: '+1555' } } },
      { employee_id: 4, name: 'Ana', phone: '+1555', assigned_location_ids: [3] },
    ],
    [
      { id: null, location_id: 6 },
      { employee_id: null, name: 'Driver', phone: null, assigned_location_ids: [6] },
    ],
  ])('is made from what is known of %o', async (employee, expected) => {
    answerWith(({ method }) => (method === 'POST' ? [{ id: 9 }] : []));
    await ensureDriverProfileForEmployee({ employee });
    expect(created()).toMatchObject([{ ...expected, assigned_business_id: 1, status: 'available' }]);
  });
});

it('keeps the rest of an employee record', async () => {
  answerWith(() => [{ id: 4, data: { name: 'Ana', status: 'offline' } }]);
  await updateDriverEmployeeData({ employeeId: 4, patch: { status: 'available' } });
  expect(sentTo('employees', 'PATCH')[0].body).toEqual({ data: { name: 'Ana', status: 'available' } });
});

it.each([
  [{ startingCashFloatCents: -50 }, { starting_cash_float_cents: 0 }],
  [{ startingCashFloatCents: 250.5 }, { starting_cash_float_cents: 251 }],
  [{ cashDroppedDuringShiftCents: '900' }, { cash_dropped_during_shift_cents: 900 }],
])('writes only the cash that is given: %o', async (amounts, expected) => {
  answerWith(() => [{ id: 20 }]);
  await updateDriverShiftCashFields({ shiftId: 20, ...amounts });
  expect(sent[0].body).toEqual(expected);
});

it('reads the shifts that touch a period', async () => {
  await fetchDriverShiftsForRange({ endIso: 'E', includeClosed: false });
  await fetchDriverShiftsForRange({ startIso: 'S', endIso: 'E' });
  expect(sent[0].filters).toMatchObject({
    started_at: 'lt.E',
    status: 'in.(open,pending_settlement)',
    limit: '200',
  });
  expect(sent[1].filters.or).toContain('and(started_at.gte.S,started_at.lt.E)');
  expect(sent[1].filters).not.toHaveProperty('status');
});

it('assigns with the usual distance and no driver when none is named', async () => {
  await assignDeliveryDriverRpc({ orderId: '5', driverProfileId: null, poolSource: 'elsewhere' });
  expect(sent[0].body).toEqual({
    p_order_id: 5,
    p_driver_id: null,
    p_distance_miles: 2.5,
    p_pool_source: null,
  });
});
