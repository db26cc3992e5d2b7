/*
 * Sends plain SQL as a signed-in person and checks how far the database lets it reach. Two
 * restaurants are set up once with guests, employees, drivers, orders and deliveries, and the ids
 * of these rows are kept under short names that the statements refer to. One table of cases must
 * change exactly one row each, the other must change nothing or be refused. Separate tests cover
 * people who no longer work anywhere, tables without row security, and an order request that is
 * repeated. The cases share the prepared rows, so a change made by one is there for those after
 * it.
 */
import { randomUUID } from 'node:crypto';
import { beforeAll, describe, expect, test } from 'vitest';
import { testBackend } from '../../local-backend/testing';
import { ask as askPlainly, call, insert, openRestaurant, placeOrder, type Restaurant } from './restaurant';

// Plain SQL under the rights of a person: whatever a request asks for, it can't reach further.

let harbor: Restaurant;
/**
 * The other restaurant, whose guest and employee the staff of harbor must not get hold of.
 */
let market: Restaurant;
/**
 * Filled by name while the tests are prepared. A name must be set before a statement that mentions
 * it is sent, since ask puts in whatever is stored here.
 */
const ids: Record<string, number> = {};

beforeAll(async () => {
  // The person who sends nearly all the statements below is a cashier, so what is allowed and
  // refused there is measured for that role.
  harbor = await openRestaurant('cashier');
  market = await openRestaurant();
  const at = { business_id: harbor.business };
  ids['customer'] = await insert('customers', { ...at, name: 'Ann' });
  ids['foreignCustomer'] = await insert('customers', { business_id: market.business, name: 'Secret guest' });
  ids['foreignEmployee'] = await insert('employees', { business_id: market.business, role: 'driver' });
  ids['cook'] = await insert('employees', { ...at, role: 'cook', data: { name: 'Cy' } });
  ids['driver'] = await insert('employees', { ...at, role: 'driver' });
  ids['profile'] = await insert('driver_profiles', { assigned_business_id: harbor.business });
  // Belongs to no business, unlike the profile above; a register may still set such a driver free.
  ids['pooled'] = await insert('driver_profiles', { driver_pool_type: 'pooled' });
  ids['order'] = await placeOrder(harbor, 1000);
  ids['paid'] = await placeOrder(harbor, 1000);
  // Called as the backend itself, with the staff member named in the arguments. It leaves an order
  // paid in full, 1000 of 1000 in cash, for the cases about paid orders.
  await call(null, 'pos_record_checkout', {
    p_user_id: harbor.staff,
    p_request: { order_id: ids['paid'], cash_payments: [{ amount: 1000 }] },
    p_key: randomUUID(),
    p_card_payments: [],
  });
  ids['cancelled'] = await placeOrder(harbor, 1000);
  await ask(harbor.staff, `update orders set status = 'cancelled', closed = true where id = :cancelled`);
  // Gives a new order to the one prepared driver and keeps the delivery's id under the given name.
  // The shift is stored under the same name each time, so the last call decides which one it is.
  const assign = async (name: string) => {
    const order = await placeOrder(harbor, 1000);
    const delivery = await call<{ id: number; shift_id: number }>(harbor.staff, 'assign_delivery_driver', {
      p_order_id: order,
      p_driver_id: ids['profile'],
    });
    ids[name] = delivery.id;
    ids['shift'] = delivery.shift_id;
  };
  // This shift is begun and ended at once, so that the case about working on after the end has a
  // completed row to try.
  await ask(harbor.staff, 'insert into work_shifts (user_id) values (auth.uid())');
  await ask(harbor.staff, `update work_shifts set status = 'completed'`);
  await assign('delivery');
  await assign('delivered');
  // One delivery is ended and the other stays open, because the cases below need one of each.
  await call(harbor.staff, 'update_delivery_status', {
    p_assignment_id: ids['delivered'],
    p_new_status: 'delivered',
  });
});

/** `:name` stands for an id. */
const ask = (person: string, sql: string) =>
  askPlainly(
    person,
    sql.replaceAll(/:([a-zA-Z]+)/g, (_all, name: string) => String(ids[name])),
  );

test('somebody who works nowhere any more sees no restaurant’s rows', async () => {
  const { db } = await testBackend();
  const former = await openRestaurant();
  // This was the person's only tie to the restaurant. The account remains, so they can still sign
  // in but work nowhere.
  await db.query('delete from public.admins where user_id = $1', [former.staff]);
  // The names come from the catalog, so a table added later is checked without a change here.
  const tables = await db.query<{ name: string }>(
    `select tablename as name from pg_tables where schemaname = 'public' order by 1`,
  );
  // A table that shows at least one row gives its name, any other an empty list, which flat()
  // removes. Promise.all keeps the sorted order, so the result can be compared as it is.
  const seen = await Promise.all(
    tables.rows.map(async ({ name }) =>
      (await ask(former.staff, `select 1 from "${name}"`)) > 0 ? name : [],
    ),
  );
  expect(seen.flat()).toEqual(['app_releases', 'taxes']);
  // Being unable to see rows is not enough: the update has no condition and must still meet none,
  // although driver profiles exist.
  expect(await ask(former.staff, `update driver_profiles set status = 'offline'`)).toBe(0);
});

test('no table lacks row security, not even one that is still empty', async () => {
  const { db } = await testBackend();
  // Counting visible rows can't tell an empty table from a guarded one, so this asks the catalog
  // whether row security is switched on.
  const open = await db.query(
    `select tablename from pg_tables where schemaname = 'public' and not rowsecurity`,
  );
  expect(open.rows).toEqual([]);
});

test('somebody who was dismissed ends the shift that is open, and begins none', async () => {
  const { db } = await testBackend();
  const former = await openRestaurant();
  const begin = () => ask(former.staff, 'insert into work_shifts (user_id) values (auth.uid())');
  // The shift has to begin before the dismissal, since afterwards the same insert is refused.
  await begin();
  await db.query('delete from public.admins where user_id = $1', [former.staff]);
  expect(await ask(former.staff, `update work_shifts set status = 'completed'`)).toBe(1);
  // 42501 is PostgreSQL's code for insufficient privilege, which it also reports when a new row
  // breaks a row security policy.
  await expect(begin()).rejects.toMatchObject({ code: '42501' });
});

describe('a register can', () => {
  test.each([
    [
      'rewrite an unpaid order',
      'update orders set total = 900, tip = 10, customer_id = :customer where id = :order',
    ],
    ['finish a paid order', `update orders set status = 'done', closed = true where id = :paid`],
    ['take the driver off', 'update orders set driver_id = null, driver_profile_id = null where id = :order'],
    ['tick off a line', 'update "orderItems" set done = true where order_id = :order'],
    ['correct an address', `update "orderFulfillment" set address = '"1 Pier"' where order_id = :order`],
    ['set a driver free', `update driver_profiles set status = 'available' where id = :profile`],
    ['set a pooled driver free', `update driver_profiles set status = 'available' where id = :pooled`],
    ['note a driver’s status', `update employees set data = '{"status": "offline"}' where id = :driver`],
    ['count a driver’s cash', 'update driver_shifts set starting_cash_float_cents = 500 where id = :shift'],
  ])('%s', async (_what, sql) => {
    // Exactly one row must be met. Row security hides rows without an error, so a statement that
    // merely runs could have changed nothing.
    expect(await ask(harbor.staff, sql)).toBe(1);
  });
});

describe('nobody can', () => {
  // Some cases would alter little or nothing if they went through, such as setting a location to
  // itself: there it is the writing of the column that must fail. Several inserts select from a
  // row the person can see, so that they carry a valid business and differ only in the forbidden
  // value.
  test.each([
    ['call an order paid', `update orders set payment_status = 'paid' where id = :order`],
    ['lend an order another payment', 'update orders set transaction_id = null where id = :paid'],
    ['move an order', `update orders set location_id = location_id where id = :order`],
    ['cook a cancelled order', `update orders set status = 'in-process' where id = :cancelled`],
    ['complete a cancelled order', `update orders set status = 'done', closed = true where id = :cancelled`],
    ['open a cancelled order again', 'update orders set closed = false where id = :cancelled'],
    ['cancel a paid order without its payment', `update orders set status = 'cancelled' where id = :paid`],
    ['put a paid order back among the carts', `update orders set status = 'abandoned' where id = :paid`],
    ['lower what a paid order brought', 'update orders set total = 100 where id = :paid'],
    ['owe a guest money', 'update orders set tip = -900 where id = :order'],
    [
      'put another restaurant’s guest on an order',
      'update orders set customer_id = :foreignCustomer where id = :order',
    ],
    [
      'give an order a driver without a delivery',
      'update orders set driver_profile_id = :profile where id = :order',
    ],
    ['take an order out of the books', 'delete from orders where id = :order'],
    ['change a price behind the kitchen', 'update "orderItems" set price = 1 where order_id = :order'],
    [
      'choose a new guest’s number',
      'insert into customers (id, business_id) select id + 1, business_id from customers where id = :customer',
    ],
    [
      'choose a work shift’s number',
      'insert into work_shifts (id, user_id) values (gen_random_uuid(), auth.uid())',
    ],
    [
      'begin a work shift yesterday',
      `insert into work_shifts (user_id, clock_in) values (auth.uid(), now() - interval '1 day')`,
    ],
    ['have worked 99 hours', 'update work_shifts set total_hours = 99'],
    [
      'work on after the end of a shift',
      `update work_shifts set status = 'active' where status = 'completed'`,
    ],
    ['write a payment', `insert into charges (business_id, amount, status) values (1, 1, 'succeeded')`],
    [
      'point a delivery at another order',
      'update delivery_assignments set order_id = :paid where id = :delivery',
    ],
    [
      'hand a delivery to another shift',
      'update delivery_assignments set shift_id = :shift where id = :delivery',
    ],
    [
      'take back a finished delivery',
      `update delivery_assignments set status = 'cancelled' where id = :delivered`,
    ],
    ['settle a shift by hand', `update driver_shifts set status = 'settled' where id = :shift`],
    [
      'drop less than no cash',
      'update driver_shifts set cash_dropped_during_shift_cents = -1 where id = :shift',
    ],
    ['promote anybody', `update employees set role = 'owner' where id = :cook`],
    ['rename a colleague', `update employees set data = '{"name": "X"}' where id = :cook`],
    ['raise a driver’s pay', 'update driver_profiles set rate_per_mile_cents = 9000 where id = :profile'],
    [
      'add a driver with a pay of their choice',
      'insert into driver_profiles (assigned_business_id, base_hourly_cents) select assigned_business_id, 9000 from driver_profiles where id = :profile',
    ],
    [
      'offer a driver to every restaurant',
      `insert into driver_profiles (assigned_business_id, driver_pool_type) select assigned_business_id, 'pooled' from driver_profiles where id = :profile`,
    ],
    [
      'claim another restaurant’s driver',
      'insert into driver_profiles (assigned_business_id, employee_id) select assigned_business_id, :foreignEmployee from driver_profiles where id = :profile',
    ],
  ])('%s', async (_what, sql) => {
    // A refusal shows itself in two ways: as a count of 0 when row security hides the row, or as
    // an error, which is turned into its code here so that both can be compared alike.
    const met = await ask(harbor.staff, sql).catch((error: { code: string }) => error.code);
    // Besides 0 these are missing privilege, invalid parameter, violated check and an exception
    // raised by a database function. A misspelt column (42703) or a syntax error (42601) is not
    // among them, so a broken statement can't pass for a refusal.
    expect([0, '42501', '22023', '23514', 'P0001']).toContain(met);
  });
});

test('a repeated order never brings another restaurant’s guest along', async () => {
  // The same key for both calls makes the second one a repeat, answered for the order that the
  // first one created.
  const key = randomUUID();
  const create = () =>
    call<{ id: number }>(harbor.staff, 'create_pos_order_idempotent', {
      p_payload: { business_id: harbor.business, location_id: harbor.location, items: [] },
      p_idempotency_key: key,
    });
  ids['mine'] = (await create()).id;
  // Whether this is refused doesn't matter here, so an error is swallowed. What counts is the next
  // answer, whichever way the update went.
  await ask(harbor.staff, 'update orders set customer_id = :foreignCustomer where id = :mine').catch(
    () => {},
  );
  // The whole answer is searched as text, so the guest's name would be found at any depth.
  expect(JSON.stringify(await create())).not.toContain('Secret guest');
});
