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
  'change a delivery fee': async (person) => {
    const { db } = await testBackend();
    const order = await placeOrder(harbor, 1000);
    const { rows } = await db.query<{ id: number }>(
      'select id from public."orderFulfillment" where order_id = $1',
      [order],
    );
    await changes(person, 'orderFulfillment', 'fee = 1', rows[0]?.id ?? 0);
  },
  'cancel an order': async (person) =>
    changes(person, 'orders', `status = 'cancelled'`, await placeOrder(harbor, 1000)),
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
  'close an order that is owed': async (person) =>
    changes(person, 'orders', `status = 'done', closed = true`, await placeOrder(harbor, 1000)),
  'call an unpaid order returned': async (person) => {
    const order = await placeOrder(harbor, 1000);
    await changes(harbor.staff, 'orders', `status = 'cancelled', closed = true`, order);
    await changes(person, 'orders', 'is_returned = true', order);
  },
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

test('the kitchen goes on with orders, and closes what is paid', async () => {
  const cook = await employ('cook');
  const { order_id: order } = await paidOrder();
  for (const values of [`status = 'in-process'`, `status = 'ready'`, `status = 'done', closed = true`]) {
    await changes(cook, 'orders', values, order);
  }
  const unpaid = await placeOrder(harbor, 1000);
  await changes(cook, 'orders', `status = 'done'`, unpaid);
  expect(await read('orders', unpaid)).toMatchObject({ status: 'done', closed: false });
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
    for (const p_new_status of ['picked_up', 'delivered']) {
      await call(rider, 'update_delivery_status', { p_assignment_id: id, p_new_status });
    }
    expect(await read('orders', order_id)).toMatchObject({ payment_status: 'paid', payment_method: 'cash' });
    expect(await call(rider, 'recalculate_driver_shift', { p_shift_id: shift_id })).toMatchObject({
      total_cash_orders_collected_cents: 1000,
    });
  },
);
