/*
 * Runs the repositories against a test backend with a real database, signed in as the owner of one
 * small restaurant. The rows are prepared once, their ids are kept in a shared object, and the
 * tenant scope is set so that calls without a business or location find theirs. Nothing is reset
 * between tests: orders, customers and shifts left by one are there for the next, so the order of
 * the tests matters.
 */
import type { SupabaseClient } from '@supabase/supabase-js';
import { beforeAll, describe, expect, it, vi } from 'vitest';
import * as reportsRepo from '../../data/reportsRepo';
import { signIn, testBackend } from '../../local-backend/testing';
import { setCurrentTenantScope } from '../utils/authStorage';
import * as customersRepo from './customersRepo';
import * as driversRepo from './driversRepo';
import * as menuRepo from './menuRepo';
import * as ordersRepo from './ordersRepo';
import * as paymentsRepo from './paymentsRepo';

/**
 * Vitest runs mock factories before the module's own code, so the object has to be hoisted with
 * them. It serves as the mocked client module, and beforeAll fills in its client once someone is
 * signed in.
 */
const device = vi.hoisted(() => ({ supabase: undefined as SupabaseClient | undefined }));
vi.mock('../services/supabase/client', () => device);
vi.mock('../../platform/storage', () => ({ storage: {} }));

const EMAIL = 'repositories@example.com';
const USER_ID = '5d0c3b52-8a6f-4a53-9d0e-0f6a4f5b7c11';
const START = '2020-01-01T00:00:00Z';
/**
 * The zeros are replaced during setup, so these ids may be read only inside tests and functions
 * that run after it.
 */
const ids = {
  business: 0,
  location: 0,
  customer: 0,
  item: 0,
  variable: 0,
  employee: 0,
  profile: 0,
  order: 0,
};

async function prepareRestaurant() {
  const { db } = await testBackend();
  // Inserts a row past the repositories and returns its id. json_populate_record turns the JSON
  // into the column types of the table, so objects such as an employee's data and lists such as
  // zipcodes need no casts. Only the given columns are named, which leaves the others to their
  // defaults. Table and column names go into the SQL as text and must come from this code.
  const insert = async (table: string, row: Record<string, unknown>) => {
    const names = Object.keys(row).map((name) => `"${name}"`);
    const { rows } = await db.query<{ id: number }>(
      `insert into ${table} (${names.join()}) select ${names.join()} from json_populate_record(null::${table}, $1) returning id`,
      [JSON.stringify(row)],
    );
    return rows[0].id;
  };
  await insert('auth.users', { id: USER_ID, email: EMAIL, aud: 'authenticated', role: 'authenticated' });
  const business_id = (ids.business = await insert('businesses', { name: 'Harbor' }));
  // The owner row ties the signed-in user to the business.
  await insert('admins', { user_id: USER_ID, business_id, role: 'owner' });
  const menu_id = await insert('menus', { business_id, name: 'Menu' });
  const working_hours_id = await insert('working_hours', { business_id });
  ids.location = await insert('locations', { business_id, name: 'Pier', menu_id, working_hours_id });
  // The quotes and the dot have a meaning in PostgREST filters, so searching for this name shows
  // whether they are escaped. The phone has no country code, which the search test relies on as
  // well.
  ids.customer = await insert('customers', { business_id, name: 'Ann "Bo" O.Neil', phone: '+5551234567' });
  ids.item = await insert('items', { business_id, name: 'Soup', price: 500 });
  ids.variable = await insert('items', { business_id, name: 'Pizza', type: 'variable' });
  // The variation belongs to Pizza through its parent, which is how it is found when only Pizza is
  // asked for.
  await insert('items', { business_id, name: 'Large', type: 'variation', parent: ids.variable, price: 900 });
  // Only the soup is put on the menu, so the bundle test can expect exactly one item id.
  await db.query('insert into menu_items (menu_id, item_id) values ($1, $2)', [menu_id, ids.item]);
  ids.employee = await insert('employees', { business_id, role: 'driver', data: { name: 'Dee' } });
  ids.profile = await insert('driver_profiles', { assigned_business_id: business_id, name: 'Dee' });
  await insert('taxes', { state: 'OR', zipcodes: ['97301'] });
}

/**
 * Places a delivery of two soups through the repository, under a key that identifies the request.
 * The new id is taken from the order in the answer or else from the answer itself, and 0 is
 * returned if neither has one.
 */
const placeOrder = async (key: string, status = 'pending') => {
  const payload = {
    business_id: ids.business,
    location_id: ids.location,
    customer_id: ids.customer,
    status,
    fulfillment_type: 'delivery',
    items: [{ item_id: ids.item, quantity: 2, price: 500 }],
  };
  const answer = await ordersRepo.createOrderIdempotent(payload, key);
  return answer.order?.id ?? answer.id ?? 0;
};

beforeAll(async () => {
  // The steps build on each other: the rows give the ids, the sign-in gives the client, and the
  // scope must be set before the first order is placed.
  await prepareRestaurant();
  device.supabase = await signIn(EMAIL);
  setCurrentTenantScope({ businessId: ids.business, locationId: ids.location });
  ids.order = await placeOrder('order-1');
});

describe('every query is understood by the backend', () => {
  // The table is built while tests are collected, before beforeAll has run. Each query is
  // therefore wrapped in a function, so that it reads the ids and the client only when its test
  // runs.
  it.each<[string, () => Promise<unknown>]>([
    ['changed orders', () => ordersRepo.fetchOrdersDeltaForLocation({ updatedAfterIso: START })],
    ['saved orders', () => ordersRepo.fetchAbandonedOrders()],
    ['a location', () => ordersRepo.fetchLocationById(ids.location, { includeWorkingHours: true })],
    ['locations', () => ordersRepo.fetchLocationsForBusiness()],
    ['working hours', () => ordersRepo.fetchWorkingHoursById(1)],
    ['memberships', () => ordersRepo.fetchStaffMemberships(USER_ID)],
    ['all businesses', () => ordersRepo.fetchAllBusinesses()],
    ['businesses', () => ordersRepo.fetchBusinessesByIds([ids.business])],
    ['the open orders at clock-out', () => ordersRepo.fetchOpenOrdersSummaryForLocation(ids.location)],
    ['the open work shift', () => ordersRepo.fetchActiveWorkShift(USER_ID)],
    ['the work shifts of a week', () => ordersRepo.fetchWeeklyWorkShifts(USER_ID, START)],
    ['recent work shifts', () => ordersRepo.fetchRecentWorkShifts(USER_ID, START)],
    ['the latest release', () => ordersRepo.fetchLatestAppRelease()],
    ['kitchen flags', () => ordersRepo.updateAllOrderItemsDone({ orderId: ids.order, done: false })],
    ['drivers', () => driversRepo.fetchDriversForScope()],
    ['open driver shifts', () => driversRepo.fetchOpenDriverShifts()],
    [
      'driver shifts of a period',
      () => driversRepo.fetchDriverShiftsForRange({ startIso: START, endIso: START }),
    ],
    ['deliveries', () => driversRepo.fetchActiveDeliveryAssignments()],
    ['past orders', () => customersRepo.fetchCustomerOrders({ customerId: ids.customer })],
    ['a menu', () => menuRepo.fetchMenuByLocationId()],
    ['categories', () => menuRepo.fetchCategoriesByIds([1])],
    ['modifiers', () => menuRepo.fetchModifiersByIds([1])],
    ['an item', () => menuRepo.fetchSingleItemWithRelations(ids.item)],
    ['kitchen settings', () => menuRepo.fetchKitchenMenuSettings(ids.business)],
    ['items of categories', () => menuRepo.fetchItemIdsByCategories([1])],
    ['variations', () => menuRepo.fetchVariationIdsByParentIds([ids.variable])],
    ['order channels', () => reportsRepo.fetchOrderChannelsSummary({ startIso: START })],
    [
      'the delivery audit',
      () => reportsRepo.fetchDeliveryAuditAssignments({ startIso: START, endIso: START }),
    ],
  ])('%s', async (_what, query) => {
    // Null and empty lists pass too, so ids such as 1 need no matching row. What fails is a
    // rejected query or an undefined result.
    await expect(query()).resolves.toBeDefined();
  });
});

describe('orders', () => {
  it('come with customer, fulfillment, payment and lines, wherever they are read', async () => {
    // No payment has been made for this order, hence the null transaction.
    const whole = {
      id: ids.order,
      customer: { name: 'Ann "Bo" O.Neil' },
      orderFulfillment: [{ method: 'delivery' }],
      transaction: null,
      orderItems: [{ quantity: 2, item: { name: 'Soup' } }],
    };
    // An array in toMatchObject must also have the same length, so this needs order-1 to be the
    // only order so far. Tests that place more orders have to come later.
    expect(await ordersRepo.fetchOrdersForLocation({})).toMatchObject([whole]);
    expect(await ordersRepo.fetchOrderById(ids.order)).toMatchObject(whole);
    expect(await reportsRepo.fetchOrderDetailForReceipt({ orderId: ids.order })).toMatchObject(whole);
    const { orders } = await reportsRepo.fetchShiftOrdersAndCharges({ startIso: START });
    expect(orders).toMatchObject([{ id: ids.order, orderItems: [{ item: { name: 'Soup' } }] }]);
  });

  it('keep their lines when new ones are refused', async () => {
    // This replaces the line from the setup, so from here on the order holds three soups instead
    // of two.
    const [line] = await ordersRepo.replaceOrderItems(ids.order, [
      { item_id: ids.item, quantity: 3, price: 500 },
    ]);
    expect(line).toMatchObject({ order_id: ids.order, quantity: 3 });
    // The refused line has no item and a quantity of 0.
    await expect(ordersRepo.replaceOrderItems(ids.order, [{ quantity: 0 }])).rejects.toBeDefined();
    const order = await ordersRepo.fetchOrderById(ids.order);
    // The same id shows that the old line itself is still there, not a copy inserted again.
    expect(order?.orderItems).toMatchObject([{ id: line.id }]);
    // The flag goes in as the number 1 and comes back as a boolean.
    expect(await ordersRepo.updateOrderItemDone({ orderItemId: line.id, done: 1 })).toMatchObject({
      done: true,
    });
  });

  it('are abandoned only as drafts', async () => {
    const draft = await placeOrder('order-2', 'draft');
    expect(await ordersRepo.abandonOrder({ orderId: draft })).toMatchObject({ status: 'abandoned' });
    // The order from the setup is pending, not a draft. PGRST116 is PostgREST's code for a single
    // row that was asked for but not found, so the caller gets an error instead of a silent no-op.
    await expect(ordersRepo.abandonOrder({ orderId: ids.order })).rejects.toMatchObject({ code: 'PGRST116' });
    const fulfillment = { orderId: draft, updates: { instructions: 'Ring twice' } };
    expect(await ordersRepo.updateOrderFulfillment(fulfillment)).toMatchObject({ order_id: draft });
    // An order without a fulfillment gives null here, unlike the rejection above.
    expect(await ordersRepo.updateOrderFulfillment({ ...fulfillment, orderId: 999_999 })).toBeNull();
  });

  it('with a held card are neither finished nor closed at the end of the day', async () => {
    const { db } = await testBackend();
    const [held, free] = [await placeOrder('order-3'), await placeOrder('order-4')];
    // A charge in requires_capture is a hold: the card is authorized, but the money is not yet
    // collected.
    await db.query(
      `insert into charges (business_id, location_id, order_id, payment_method, amount, status)
       values ($1, $2, $3, 'keyed-in', 1000, 'requires_capture')`,
      [ids.business, ids.location, held],
    );
    // Both orders are marked as paid, so the hold is the only thing that tells them apart.
    await db.query(`update orders set payment_status = 'paid' where id in ($1, $2)`, [held, free]);
    const forToday = await placeOrder('order-6');
    // The preview below takes 2100-01-01 as today, so this order is due at 18:00 of that day and
    // must not be offered for closing.
    await db.query(`update orders set scheduled_time = '2100-01-01T18:00Z' where id = $1`, [forToday]);
    const preview = await ordersRepo.fetchCloseShiftPreview({ todayStartIso: '2100-01-01T00:00:00Z' });
    expect(preview.blockedByHold.map(({ id }) => id)).toEqual([held]);
    expect(preview.eligibleOrders.map(({ id }) => id)).not.toContain(forToday);

    // Neither call may touch the held order, which stays pending and open, while the free one ends
    // up done and closed.
    await ordersRepo.markShiftOpenOrdersDone(ids.location);
    await ordersRepo.closeTerminalOrdersForLocation(ids.location);
    expect(await ordersRepo.fetchOrderById(held)).toMatchObject({ status: 'pending', closed: false });
    expect(await ordersRepo.fetchOrderById(free)).toMatchObject({ status: 'done', closed: true });
    const stale = await placeOrder('order-5');
    // Of the three ids only the last counts: the first is held and the second was closed above.
    // The answer lists what this call closed, not what it was asked to close.
    expect(await ordersRepo.closeOrdersByIds({ orderIds: [held, free, stale] })).toEqual({
      closedCount: 1,
      closedIds: [stale],
    });
  });
});

it('asks the backend who may work and whose password is right', async () => {
  const member = { userId: USER_ID, businessId: ids.business, verifyAccess: true };
  // With verifyAccess the backend's own check is asked too, and raw keeps its answer with the
  // field names of the backend.
  expect(await ordersRepo.resolveStaffMembershipForBusiness(member)).toMatchObject({
    isAuthorized: true,
    raw: { is_authorized: true },
  });
  const guess = { locationId: ids.location, password: 'guess' };
  // A wrong password is an ordinary false, not a rejection.
  expect(await ordersRepo.verifyLocationAdminPassword(guess)).toBe(false);
});

it('clocks a person in and out', async () => {
  const shift = await ordersRepo.insertWorkShift({ user_id: USER_ID, location_id: ids.location });
  // The active shift must equal the inserted one in full, so both calls have to return the same
  // columns.
  expect(await ordersRepo.fetchActiveWorkShift(USER_ID)).toEqual(shift);
  const payload = { status: 'completed', clock_out_lat: 40.5 };
  await ordersRepo.updateWorkShift({ shiftId: shift.id, userId: USER_ID, payload });
  // total_hours is not part of the payload, and 0 fits a shift that ends moments after it began.
  expect(await ordersRepo.fetchWorkShiftById(shift.id)).toMatchObject({ ...payload, total_hours: 0 });
});

it('finds customers by any part of what is typed', async () => {
  // The stored phone is +5551234567. The second query is a part of it with a dash, and the third
  // adds a country code that the stored number lacks, yet both must find Ann.
  for (const query of ['"bo" o.neil', '555-1234', '+1 555 123 4567', 'Ann']) {
    const found = await customersRepo.searchCustomers({ query });
    expect(found.map(({ id }) => id)).toEqual([ids.customer]);
  }
  expect(await customersRepo.searchCustomers({ query: 'Zoe' })).toEqual([]);

  // The address is given as plain text and read back as the street of a first entry in addresses.
  const { id } = await customersRepo.createCustomerRecord({ name: 'Zoe', address: '12 Harbor Rd' });
  await customersRepo.updateCustomerRecord(id, { email: 'zoe@example.com' });
  expect(await customersRepo.fetchCustomerById(id, null, { fresh: true })).toMatchObject({
    email: 'zoe@example.com',
    addresses: [{ street: '12 Harbor Rd' }],
  });
  // Removing Zoe leaves Ann as the only customer again. A deleted customer then reads as null.
  await customersRepo.deleteCustomerRecord(id);
  expect(await customersRepo.fetchCustomerById(id)).toBeNull();
});

it('finds a phone, or a part of it, however it was stored', async () => {
  const { id } = await customersRepo.createCustomerRecord({ name: 'Lou', phone: '(802) 555-0999' });
  // The last query runs across the dash: 555-0999 has the digits 5550999, which contain 5550,
  // while the stored text does not. So the match has to be made on digits alone.
  for (const query of ['8025550999', '802-555-0999', '+1 802 555 0999', '5550']) {
    const found = await customersRepo.searchCustomers({ query });
    // The query stands on both sides so that a failure shows which spelling was not found.
    expect([query, found.map(({ name }) => name)]).toEqual([query, ['Lou']]);
  }
  await customersRepo.deleteCustomerRecord(id);
});

it('adds nobody twice, however the phone is written', async () => {
  const add = (phone: string) => customersRepo.createCustomerRecord({ name: 'Kim', phone });
  const { id } = await add('+8025550177');
  // Both spellings come down to the ten digits 8025550177 of the stored phone, once the
  // punctuation and the leading 1 are put aside.
  for (const same of ['(802) 555-0177', '+1 802 555 0177']) {
    await expect(add(same)).rejects.toMatchObject({ code: customersRepo.PHONE_IS_REGISTERED });
  }
  // Two guests may share a phone after one of them was changed.
  const other = await add('+8025550178');
  // Changing a customer is not held to the rule for new ones, so this second use of the number
  // goes through.
  await customersRepo.updateCustomerRecord(other.id, { phone: '+8025550177' });
  // Both holders of the number have to go before it can be registered anew.
  await customersRepo.deleteCustomerRecord(id);
  await customersRepo.deleteCustomerRecord(other.id);
  await expect(add('+8025550177')).resolves.toMatchObject({ name: 'Kim' });
});

it('reads the menu in one call, and items with their variations', async () => {
  expect(await menuRepo.fetchLocationMenuBundle()).toMatchObject({ item_ids: [ids.item] });
  const { items, variationItems } = await menuRepo.fetchItemsWithRelations(
    [ids.item, ids.variable],
    'pickup',
  );
  // Only the two requested items count here. Large was not asked for and comes separately, through
  // its parent Pizza.
  expect(items).toHaveLength(2);
  expect(variationItems).toMatchObject([{ name: 'Large' }]);
});

it('leaves out what test cards have paid once the business is live', async () => {
  const { db } = await testBackend();
  // The period lies in 2019, apart from the charges of other tests. The charges are created
  // exactly at its start, which therefore has to be included.
  const period = { startIso: '2019-01-01T00:00:00Z', endIso: '2019-02-01T00:00:00Z' };
  // The amounts 100, 200 and 400 give a different sum for every combination, so a total tells
  // which charges were counted.
  await db.query(
    `insert into charges (business_id, location_id, amount, status, processor_transaction_id, livemode, created_at)
     select $1, $2, amount, 'succeeded', intent, is_live, $3
     from (values (100, null, false), (200, 'pi_test', false), (400, 'pi_live', true)) c (amount, intent, is_live)`,
    [ids.business, ids.location, period.startIso],
  );
  const business = await paymentsRepo.fetchBusinessPaymentConfig();
  // In test mode all three count: 100 + 200 + 400 = 700. Live, the 200 paid by a test card drops
  // out and 500 remains. The 100 also has livemode false but no processor transaction, so it
  // stays.
  for (const [stripeTestMode, sum] of [
    [true, 700],
    [false, 500],
  ] as const) {
    setCurrentTenantScope({ business, stripeTestMode });
    const { charges } = await reportsRepo.fetchShiftOrdersAndCharges(period);
    // The report and the payments repository have to agree on the same sum.
    for (const counted of [charges, await paymentsRepo.fetchChargesForLocation(period)]) {
      expect(counted.reduce((total, { amount }) => total + amount, 0)).toBe(sum);
    }
  }
});

it('finds the tax row by ZIP or state', async () => {
  const row = { state: 'OR' };
  // The stored ZIP is 97301, so the part after the dash must not get in the way. The next address
  // has no ZIP and spells out the state that is stored as OR.
  expect(await reportsRepo.fetchTaxRowForLocation({ address: { zip: '97301-12' } })).toMatchObject(row);
  expect(await reportsRepo.fetchTaxRowForLocation({ address: { state: 'Oregon' } })).toMatchObject(row);
});

describe('drivers', () => {
  it('get a profile at their first delivery, and their own orders on the report', async () => {
    const employee = { id: ids.employee, name: 'Dee' };
    const profile = await driversRepo.ensureDriverProfileForEmployee({ employee });
    // A second call must return the same profile, not create another.
    expect(await driversRepo.ensureDriverProfileForEmployee({ employee })).toEqual(profile);
    expect(await driversRepo.fetchDriverProfileById(profile.id)).toEqual(profile);
    await driversRepo.updateDriverProfileStatus({ driverProfileId: profile.id, status: 'on_break' });
    await driversRepo.updateDriverEmployeeData({ employeeId: ids.employee, patch: { status: 'offline' } });

    const { db } = await testBackend();
    // The order gets the prepared profile, which is not the one ensured above, together with the
    // employee's id.
    await db.query('update orders set driver_profile_id = $1, driver_id = $2 where id = $3', [
      ids.profile,
      ids.employee,
      ids.order,
    ]);
    const ordersOf = async (who: reportsRepo.DriverIds) =>
      (await reportsRepo.fetchDriverDeliveryOrders({ ...who, startIso: START })).map(({ id }) => id);
    expect(await ordersOf({ driverProfileId: ids.profile })).toEqual([ids.order]);
    // The employee id matches the order's driver_id, but the order names another profile. The
    // profile decides, so the order is left out.
    expect(await ordersOf({ driverProfileId: profile.id, employeeId: ids.employee })).toEqual([]);
    expect(await reportsRepo.fetchDriverProfileOrEmployee({ driverProfileId: ids.profile })).toMatchObject({
      name: 'Dee',
    });
    expect(await reportsRepo.fetchDriverProfileOrEmployee({ employeeId: ids.employee })).toMatchObject({
      name: 'Dee',
    });
  });

  it('carry a delivery until it is delivered or its order is cancelled', async () => {
    const [delivered, cancelled] = [await placeOrder('order-5'), await placeOrder('order-6')];
    for (const orderId of [delivered, cancelled]) {
      await driversRepo.assignDeliveryDriverRpc({ orderId, driverProfileId: ids.profile });
    }
    // Searches the active deliveries only, so undefined means that the order has none under way.
    const deliveryOf = async (orderId: number) =>
      (await driversRepo.fetchActiveDeliveryAssignments()).find((each) => each.order_id === orderId);
    expect(await deliveryOf(delivered)).toMatchObject({ status: 'assigned', driver: { id: ids.profile } });

    expect(await driversRepo.cancelDeliveryAssignmentsForOrder(cancelled)).toEqual({ cancelledCount: 1 });
    expect(await deliveryOf(cancelled)).toBeUndefined();
    // The id has to be fetched while the delivery is still active, because this lookup no longer
    // finds it afterwards.
    const assignmentId = (await deliveryOf(delivered))?.id ?? 0;
    await driversRepo.updateDeliveryStatusRpc({
      assignmentId,
      newStatus: 'delivered',
      podNote: 'At the door',
    });

    // The test opens no driver shift itself and relies on one being open by now.
    const [shift] = await driversRepo.fetchOpenDriverShifts();
    const cash = { shiftId: shift.id, startingCashFloatCents: 2000 };
    expect(await driversRepo.updateDriverShiftCashFields(cash)).toMatchObject({
      starting_cash_float_cents: 2000,
    });
    // The totals are recalculated after the starting cash of 2000 cents is stored and before the
    // shift is settled.
    await driversRepo.recalculateDriverShiftRpc(shift.id);
    const settled = await driversRepo.settleDriverShiftRpc({ shiftId: shift.id });
    // Only the presence of a direction is checked, not which way the money goes.
    expect(settled).toMatchObject({ settlement_direction: expect.any(String) });
  });
});
