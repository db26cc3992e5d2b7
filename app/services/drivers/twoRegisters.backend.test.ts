import { afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { cut, testBackend } from '../../../local-backend/testing';
import {
  call,
  insert,
  openRestaurant,
  placeOrder,
  read,
  type Restaurant,
  workplace,
} from '../../../supabase/tests/restaurant';
import { testTablet } from '../../../test/testTablet';

async function loadFleet() {
  const fleet = await import('../../store/drivers/fleet');
  return {
    ...fleet,
    ...(await import('../../store/drivers/follower')),
    ...(await import('.')).fleetOperations,
    fleet: () => fleet.useFleetStore.getState(),
  };
}
const { disk, ...secondTablet } = testTablet(loadFleet);
type Register = Awaited<ReturnType<typeof secondTablet.startApp>>;

let pier: Restaurant;
let terrace: number;
let hanna: number;
let marcus: number;
let first: Register;
let second: Register;

const open = async (register: Register, locationId = pier.location) => {
  register.setCurrentTenantScope({ businessId: pier.business, locationId });
  register.openFleet(pier.business, locationId);
  await vi.waitUntil(() => register.fleet().lastFetchTime);
};
const statusesIn = (register: Register) =>
  register.fleet().deliveryAssignments.map(({ order_id: id, status }) => [id, status]);
const shownOn = (register: Register) => expect.poll(() => statusesIn(register));
const statusOf = (register: Register, key: string) => register.fleet().driversByKey.get(key)?.status;

beforeAll(async () => {
  pier = await openRestaurant();
  terrace = await insert('locations', { business_id: pier.business, name: 'Terrace' });
  const driver = { assigned_business_id: pier.business, status: 'available' };
  marcus = await insert('driver_profiles', { ...driver, name: 'Marcus Cole' });
  hanna = await insert('driver_profiles', { ...driver, name: 'Hanna Weiss' });
  first = await testTablet(loadFleet).startApp(workplace(pier));
  second = await secondTablet.startApp(workplace(pier));
});
beforeEach(async () => {
  const { db } = await testBackend();
  for (const table of ['delivery_assignments', 'charges', 'orders']) {
    await db.query(`delete from public.${table} where business_id = $1`, [pier.business]);
  }
  await db.query(`update public.driver_profiles set status = 'available' where id in ($1, $2)`, [
    hanna,
    marcus,
  ]);
  await open(first);
  await open(second);
});
afterEach(async () => {
  (await testBackend()).faults.clear();
  for (const register of [first, second]) register.leaveFleet();
});

it('lists drivers by name and shows what the other register does with them', async () => {
  expect(
    second
      .fleet()
      .drivers.map(({ name }) => name)
      .filter((name) => / (Cole|Weiss)$/.test(name)),
  ).toEqual(['Hanna Weiss', 'Marcus Cole']);
  const order = await placeOrder(pier, 1000);
  await first.assignDeliveryDriver(order, `profile:${marcus}`);
  await shownOn(second).toEqual([[order, 'assigned']]);
  await expect
    .poll(() => second.fleet().driverShifts)
    .toMatchObject([{ driver_id: marcus, driver: { name: 'Marcus Cole' } }]);
  await expect.poll(() => statusOf(second, `profile:${marcus}`)).toBe('on_delivery');
});

it('doesn’t read a list for each of seven orders that go out together', async () => {
  const orders = await Promise.all(Array.from({ length: 7 }, () => placeOrder(pier, 1000)));
  // Only the reads of the second register count.
  first.leaveFleet();
  const requests = vi.spyOn(globalThis, 'fetch');
  for (const p_order_id of orders) {
    await call(pier.staff, 'assign_delivery_driver', { p_order_id, p_driver_id: hanna });
  }
  await expect.poll(() => second.fleet().deliveryAssignments.length).toBe(7);
  const reads = requests.mock.calls
    .map(([address]) => new Request(address).url)
    .filter((url) => /delivery_assign/.test(url));
  requests.mockRestore();
  expect(reads.length).toBeLessThan(4);
});

it('takes no order from a driver whom it doesn’t show yet, and says who has it', async () => {
  const order = await placeOrder(pier, 1000);
  await first.assignDeliveryDriver(order, hanna, 1, 'internal', null);
  await expect(second.assignDeliveryDriver(order, marcus, 1, 'internal', null)).rejects.toThrow(
    'Hanna Weiss has got this order meanwhile.',
  );
  await expect(second.unassignDeliveryDriver(order, null)).rejects.toThrow(/Hanna/);
  expect(await read('orders', order)).toMatchObject({ driver_profile_id: hanna });
  await second.assignDeliveryDriver(order, marcus, 1, 'internal', hanna);
  expect(await read('orders', order)).toMatchObject({ driver_profile_id: marcus });
});

it('completes only the deliveries that were counted and are still his when a driver comes back', async () => {
  const orders = [await placeOrder(pier, 1000), await placeOrder(pier, 1000), await placeOrder(pier, 1000)];
  await first.assignDeliveryDriver(orders[0], hanna);
  await first.assignDeliveryDriver(orders[2], hanna);
  await shownOn(first).toHaveLength(2);
  // The newest first.
  const counted = first.fleet().deliveryAssignments.map(({ id }) => id);
  await second.unassignDeliveryDriver(orders[2]);
  await second.assignDeliveryDriver(orders[1], hanna);
  expect(await first.markDriverReturned(hanna, { completeActiveDeliveries: counted })).toEqual({
    completedCount: 1,
    driverName: 'Hanna Weiss',
    isAvailable: false,
  });
  await shownOn(second).toEqual([
    [orders[1], 'assigned'],
    [orders[0], 'delivered'],
  ]);
  expect(await read('driver_profiles', hanna)).toMatchObject({ status: 'on_delivery' });
});

it('catches up with what happened while it was cut off', async () => {
  await second.supabase.realtime.disconnect();
  const order = await placeOrder(pier, 1000);
  await first.assignDeliveryDriver(order, hanna);
  await shownOn(first).toHaveLength(1);
  second.supabase.realtime.connect();
  await expect.poll(() => statusesIn(second)).toEqual([[order, 'assigned']]);
});

it('never shows a late answer of the location that was left', async () => {
  await first.assignDeliveryDriver(await placeOrder(pier, 1000), hanna);
  await shownOn(second).toHaveLength(1);
  await cut({ kind: 'slow', target: 'delivery_assignments', ms: 500, times: 2 });
  const late = second.fetchDeliveryAssignments();
  const scope = { businessId: pier.business, locationId: terrace };
  second.setCurrentTenantScope(scope);
  await second.resetScopeCaches({ ...scope, scopeVersion: second.bumpScopeVersion() });
  expect(second.fleet()).toMatchObject({ drivers: [], driverShifts: [], deliveryAssignments: [] });
  expect(await late).toEqual([]);
  expect(statusesIn(second)).toEqual([]);
});

it('shows the drivers at once at the next start, also without a network', async () => {
  await vi.waitUntil(() => [...disk.keys()].some((key) => key.startsWith('drivers_cache')));
  await cut({ kind: 'lose-request', target: 'driver_profiles', times: 9 });
  await open(second);
  expect(second.fleet()).toMatchObject({ loading: false });
  expect(second.getDriverById(hanna)).toMatchObject({ name: 'Hanna Weiss' });
  await expect.poll(() => second.fleet().error).toBeTruthy();
});

it('gives an employee who drives a profile with the first order', async () => {
  const data = { name: 'Ines Varga', phone: '5550123', status: 'available' };
  const employee = await insert('employees', { business_id: pier.business, role: 'driver', data });
  void first.fetchDrivers();
  await vi.waitFor(() =>
    expect(first.getDriverById(`emp:${employee}`)).toMatchObject({ name: 'Ines Varga', phone: '5550123' }),
  );
  const order = await placeOrder(pier, 1000);
  await first.assignDeliveryDriver(order, `emp:${employee}`);
  expect(await read('orders', order)).toMatchObject({ driver_id: employee });
  void first.fetchDrivers();
  await vi.waitFor(() => expect(first.getDriverById(`emp:${employee}`)).toBeNull());

  // Switched off, neither the profile nor the employee can be sent out. What he still owes can be settled.
  const { db } = await testBackend();
  await db.query('update public.driver_profiles set active = false where employee_id = $1', [employee]);
  void first.fetchDrivers();
  await vi.waitFor(() =>
    expect(first.fleet().drivers.filter(({ name }) => name === 'Ines Varga')).toEqual([]),
  );
  await first.unassignDeliveryDriver(order);
  const shiftOf = (name: string) => first.fleet().driverShifts.find(({ driver }) => driver?.name === name);
  await vi.waitFor(() => expect(shiftOf('Ines Varga')).toBeDefined());
  await first.settleDriverShift(shiftOf('Ines Varga')?.id ?? 0);
  await vi.waitFor(() => expect(shiftOf('Ines Varga')).toBeUndefined());
});

it('remembers who has brought an open order, however many deliveries came after it', async () => {
  const [old, busy] = [await placeOrder(pier, 1000), await placeOrder(pier, 1000)];
  await first.assignDeliveryDriver(old, hanna);
  const { db } = await testBackend();
  await db.query(`update public.orders set closed = true where id = $1`, [busy]);
  await db.query(
    `insert into public.delivery_assignments (order_id, business_id, location_id, status, assigned_at)
     select $1, $2, $3, 'delivered', now() + i * interval '1 minute' from generate_series(1, 260) i`,
    [busy, pier.business, pier.location],
  );
  await first.fetchDeliveryAssignments();
  // The list is read once more for each change that the backend tells of, and only the newest answer counts.
  const orders = () => first.fleet().deliveryAssignments.map(({ order_id: id }) => id);
  await expect.poll(() => [orders().length, orders().at(-1)]).toEqual([251, old]);
});

it('takes a status back that the backend refused', async () => {
  const change = first.updateDriverStatus(marcus, 'asleep');
  expect(statusOf(first, `profile:${marcus}`)).toBe('asleep');
  await expect(change).rejects.toBeDefined();
  await expect.poll(() => statusOf(first, `profile:${marcus}`)).toBe('available');
});
