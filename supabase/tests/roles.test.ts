import { randomUUID } from 'node:crypto';
import { beforeAll, expect, test } from 'vitest';
import { POS_ALLOWED_ROLES, STAFF_ROLES } from '../../app/shared/vocab';
import { testBackend } from '../../local-backend/testing';
import { ask, call, insert, openRestaurant, placeOrder, read, type Restaurant } from './restaurant';

let harbor: Restaurant;
let driver: number;

beforeAll(async () => {
  harbor = await openRestaurant();
  driver = await addDriver();
});

const addDriver = (profile: object = {}) =>
  insert('driver_profiles', { assigned_business_id: harbor.business, ...profile });

async function employ(role: string): Promise<string> {
  const { db } = await testBackend();
  const person = randomUUID();
  await db.query('insert into auth.users (id, email) values ($1, $2)', [person, `${person}@example.com`]);
  await insert('employees', { user_id: person, business_id: harbor.business, role });
  return person;
}

const money = (person: string, name: string, request: object, results: object = {}) =>
  call(null, `pos_${name}`, { p_user_id: person, p_request: request, p_key: randomUUID(), ...results });
const payInCash = (person: string, order_id: number) =>
  money(person, 'record_checkout', { order_id, cash_payments: [{ amount: 1000 }] }, { p_card_payments: [] });

async function paidOrder() {
  const order_id = await placeOrder(harbor, 1000);
  await payInCash(harbor.staff, order_id);
  return { order_id };
}

async function send(p_driver_id = driver) {
  const order = await placeOrder(harbor, 1000);
  return call<{ id: number; order_id: number; shift_id: number }>(harbor.staff, 'assign_delivery_driver', {
    p_order_id: order,
    p_driver_id,
  });
}

async function endedShift(): Promise<number> {
  const { id, shift_id } = await send();
  await call(harbor.staff, 'update_delivery_status', { p_assignment_id: id, p_new_status: 'delivered' });
  return shift_id;
}

const REFUSED_RIGHT = '42501';

/** Row security refuses a change by not finding the row. */
async function changes(person: string, table: string, values: string, id: number) {
  const met = await ask(person, `update "${table}" set ${values} where id = ${id}`);
  if (met === 0) throw Object.assign(new Error('Not found'), { code: REFUSED_RIGHT });
}

async function wayToGuest(): Promise<number> {
  const { db } = await testBackend();
  const { rows } = await db.query<{ id: number }>(
    'select id from public."orderFulfillment" where order_id = $1',
    [await placeOrder(harbor, 1000)],
  );
  return rows[0]?.id ?? 0;
}

const MOVES: Record<string, (person: string) => Promise<unknown>> = {
  'take an order': (person) => placeOrder({ ...harbor, staff: person }, 1000),
  'replace the dishes': async (person) =>
    call(person, 'replace_order_items', {
      p_order_id: await placeOrder(harbor, 1000),
      p_items: [{ name: 'Bread', price: 200 }],
    }),
  'change a total': async (person) => changes(person, 'orders', 'total = 1', await placeOrder(harbor, 1000)),
  'change a fee of the restaurant’s': async (person) =>
    changes(person, 'orders', 'restaurant_fee_cents = 1', await placeOrder(harbor, 1000)),
  'change a delivery fee': async (person) =>
    changes(person, 'orderFulfillment', 'fee = 1', await wayToGuest()),
  'move a guest away from the driver, who is paid by the mile': async (person) =>
    changes(person, 'orderFulfillment', `address = '{"lat": 34, "lng": -118}'`, await wayToGuest()),
  'move an order away from the driver': async (person) =>
    changes(person, 'orders', `delivery_address = '{"lat": 34}'`, await placeOrder(harbor, 1000)),
  'add a driver': async (person) => {
    await ask(person, `insert into driver_profiles (assigned_business_id) values (${harbor.business})`);
  },
  'cancel an order': async (person) =>
    changes(person, 'orders', `status = 'cancelled'`, await placeOrder(harbor, 1000)),
  'send a parked cart to the kitchen': async (person) =>
    changes(person, 'orders', `status = 'pending'`, await placeOrder(harbor, 1000, { status: 'abandoned' })),
  'call an order paid': async (person) =>
    changes(person, 'orders', `status = 'paid'`, await placeOrder(harbor, 1000)),
  'book cash': async (person) => payInCash(person, await placeOrder(harbor, 1000)),
  'take a card': (person) =>
    call(null, 'pos_payment_account', { p_user_id: person, p_business_id: harbor.business }),
  'capture a card': async (person) => money(person, 'begin_capture', await paidOrder()),
  'cancel a paid order': async (person) => money(person, 'begin_cancel', await paidOrder()),
  'give up a card payment': (person) =>
    money(person, 'begin_cancel', { business_id: harbor.business, intent_id: randomUUID() }),
  'refund an order': async (person) => money(person, 'begin_refund', await paidOrder()),
  'count a driver’s cash': async (person) =>
    changes(person, 'driver_shifts', 'cash_dropped_during_shift_cents = 1000', await endedShift()),
  'call a delivery paid with less': async (person) =>
    call(person, 'update_delivery_status', {
      p_assignment_id: (await send(await addDriver())).id,
      p_new_status: 'delivered',
      p_cash_collected_cents: 1,
    }),
  'report a colleague’s delivery': async (person) =>
    call(person, 'update_delivery_status', {
      p_assignment_id: (await send(await addDriver())).id,
      p_new_status: 'delivered',
      p_cash_collected_cents: 999_999,
    }),
  'send a driver, who is paid by the mile': async (person) =>
    call(person, 'assign_delivery_driver', {
      p_order_id: await placeOrder(harbor, 1000),
      p_driver_id: await addDriver(),
      p_distance_miles: 5000,
    }),
  'take a driver off, who has the cash': async (person) =>
    call(person, 'unassign_delivery_driver', { p_order_id: (await send(await addDriver())).order_id }),
  'cancel a delivery by hand': async (person) =>
    changes(
      person,
      'delivery_assignments',
      `status = 'cancelled', driver_id = null, shift_id = null`,
      (await send(await addDriver())).id,
    ),
  'let a guest fetch what a driver has': async (person) =>
    changes(person, 'orders', `fulfillment_type = 'dine-in'`, (await send(await addDriver())).order_id),
  'close an order that is owed': async (person) =>
    changes(person, 'orders', `status = 'done', closed = true`, await placeOrder(harbor, 1000)),
  'call an unpaid order returned': async (person) => {
    const order = await placeOrder(harbor, 1000);
    await changes(harbor.staff, 'orders', `status = 'cancelled', closed = true`, order);
    await changes(person, 'orders', 'is_returned = true', order);
  },
  'open an order of earlier days again': async (person) => {
    const { business: business_id, location: location_id } = harbor;
    const created_at = new Date(Date.now() - 25 * 3_600_000);
    const order = { business_id, location_id, status: 'done', closed: true, created_at };
    await changes(person, 'orders', 'closed = false', await insert('orders', order));
  },
  ...Object.fromEntries(
    [
      'customer_id = null',
      `instructions = 'For Ann'`,
      'table_number = 9',
      `service_fee_payer = 'merchant'`,
      `processing_fee_payer = 'customer'`,
    ].map((values) => [
      `write on an order: ${values}`,
      async (person: string) => {
        const customer_id = await insert('customers', { business_id: harbor.business, name: 'Bo' });
        await changes(person, 'orders', values, await placeOrder(harbor, 1000, { customer_id }));
      },
    ]),
  ),
  'settle a driver’s shift': async (person) =>
    call(person, 'settle_driver_shift', { p_shift_id: await endedShift() }),
};

test.each([...Object.values(STAFF_ROLES), '', ' Cashier '])(
  'money moves as the register lets somebody in: "%s"',
  async (role) => {
    const person = await employ(role);
    const done: string[] = [];
    for (const [name, move] of Object.entries(MOVES)) {
      await move(person).then(
        () => done.push(name),
        (error: { code?: string }) => {
          if (error.code !== REFUSED_RIGHT) throw error;
        },
      );
    }
    const isLetIn = ['', ...POS_ALLOWED_ROLES].includes(role.trim().toLowerCase());
    expect(done).toEqual(isLetIn ? Object.keys(MOVES) : []);
  },
);

test('only staff of the register change the guests’ directory', async () => {
  const guest = await insert('customers', { business_id: harbor.business, name: 'Ann' });
  const [cook, cashier] = [await employ('cook'), await employ('cashier')];
  const remove = `delete from customers where id = ${guest}`;
  expect(await ask(cook, `select from customers where id = ${guest}`)).toBe(1);
  expect(await ask(cook, remove)).toBe(0);
  expect(await ask(cashier, remove)).toBe(1);
});

test('what is earned and paid is shown to staff of the register, and to each driver his own', async () => {
  const rider = await employ('driver');
  const own = await send(await addDriver({ user_id: rider }));
  await payInCash(harbor.staff, own.order_id);
  const others = await send(await addDriver());
  const sees = async (person: string) => [
    await ask(person, `select from driver_shifts where id = ${own.shift_id}`),
    await ask(person, `select from driver_shifts where id = ${others.shift_id}`),
    await ask(person, `select from charges where order_id = ${own.order_id}`),
  ];
  expect(await sees(await employ('cook'))).toEqual([0, 0, 0]);
  expect(await sees(rider)).toEqual([1, 0, 0]);
  expect(await sees(await employ('cashier'))).toEqual([1, 1, 1]);
  const recalculate = call(rider, 'recalculate_driver_shift', { p_shift_id: others.shift_id });
  await expect(recalculate).rejects.toMatchObject({ code: REFUSED_RIGHT });
});

test('the kitchen goes on with orders, closes what is paid, also twice, and takes that back', async () => {
  const { db } = await testBackend();
  const cook = await employ('cook');
  const { order_id: order } = await paidOrder();
  // Ordered ahead: it counts from when it was finished.
  await db.query(`update public.orders set created_at = now() - interval '3 days' where id = $1`, [order]);
  const done = `status = 'done', closed = true`;
  for (const values of [
    `status = 'in-process'`,
    `status = 'ready'`,
    done,
    done,
    `status = 'ready', closed = false`,
  ]) {
    await changes(cook, 'orders', values, order);
  }
  const unpaid = await placeOrder(harbor, 1000);
  await changes(cook, 'orders', `status = 'done'`, unpaid);
  expect(await read('orders', unpaid)).toMatchObject({ status: 'done', closed: false });
});

test('a change of all orders by the kitchen passes parked carts by', async () => {
  const [parked, sold] = [
    await placeOrder(harbor, 1000, { status: 'abandoned' }),
    await placeOrder(harbor, 1000),
  ];
  await ask(await employ('cook'), `update orders set status = 'ready' where id in (${parked}, ${sold})`);
  expect([await read('orders', parked), await read('orders', sold)]).toMatchObject([
    { status: 'abandoned' },
    { status: 'ready' },
  ]);
});

test.each([
  ['profile', async (user_id: string) => ({ user_id })],
  [
    'employee',
    async (user_id: string) => {
      const { db } = await testBackend();
      const { rows } = await db.query<{ id: number }>('select id from public.employees where user_id = $1', [
        user_id,
      ]);
      return { employee_id: rows[0]?.id };
    },
  ],
])(
  'drivers report their own deliveries, known by their %s, cash at the door included',
  async (_, profile) => {
    const rider = await employ('driver');
    const { id, order_id, shift_id } = await send(await addDriver(await profile(rider)));
    const slip = { p_assignment_id: id, p_new_status: 'delivered', p_cash_collected_cents: 10_000 };
    await expect(call(rider, 'update_delivery_status', slip)).rejects.toThrow('Please check the amount.');
    for (const p_new_status of ['picked_up', 'delivered']) {
      await call(rider, 'update_delivery_status', { p_assignment_id: id, p_new_status });
    }
    expect(await read('orders', order_id)).toMatchObject({ payment_status: 'paid', payment_method: 'cash' });
    expect(await call(rider, 'recalculate_driver_shift', { p_shift_id: shift_id })).toMatchObject({
      total_cash_orders_collected_cents: 1000,
    });
  },
);
