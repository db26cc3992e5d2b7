import { randomUUID } from 'node:crypto';
import { beforeAll, describe, expect, test } from 'vitest';
import { testBackend } from '../../local-backend/testing';
import { ask, call, insert, openRestaurant, placeOrder, read, type Restaurant } from './restaurant';

let harbor: Restaurant;
let market: Restaurant;
const foreign = { item_id: 0, customer_id: 0 };

beforeAll(async () => {
  harbor = await openRestaurant();
  market = await openRestaurant();
  foreign.item_id = await insert('items', { business_id: market.business, name: 'Cake' });
  foreign.customer_id = await insert('customers', { business_id: market.business, name: 'Ann' });
});

const payload = (more: object = {}) => ({
  business_id: harbor.business,
  location_id: harbor.location,
  items: [{ name: 'Soup', quantity: 2, price: 500, salesTax: 60 }],
  salesTax: 60,
  ...more,
});
const create = (p_payload: object, p_idempotency_key: string) =>
  call<{ id: number }>(harbor.staff, 'create_pos_order_idempotent', { p_payload, p_idempotency_key });

const rewrite = (p_order_id: number, p_payload: object, p_idempotency_key: string) =>
  call(harbor.staff, 'rewrite_pos_order', { p_order_id, p_payload, p_idempotency_key });

const payInCash = (order_id: number, amount: number, more: object = {}) =>
  call(null, 'pos_record_checkout', {
    p_user_id: harbor.staff,
    p_request: { order_id, cash_payments: [{ amount }], ...more },
    p_key: randomUUID(),
    p_card_payments: [],
  });

async function cancel(order: number) {
  const { db } = await testBackend();
  return db.query(`update public.orders set status = 'cancelled', closed = true where id = $1`, [order]);
}

async function countOrders(): Promise<number> {
  const { db } = await testBackend();
  const { rows } = await db.query<{ count: number }>('select count(*)::int as count from public.orders');
  return rows[0]?.count ?? 0;
}

test('a repeated request gets the order that the first one placed, also at the same moment', async () => {
  const order = payload({ fulfillment_type: 'delivery', delivery_fee: 300, tip: 200, table_number: 7 });
  const [first, second] = await Promise.all([create(order, 'twice'), create(order, 'twice')]);
  expect(first).toMatchObject({
    status: 'draft',
    subTotal: 1000,
    total: 1560,
    table_number: 7,
    closed: false,
    orderItems: [{ name: 'Soup', quantity: 2, subTotal: 1000, modifiers: [] }],
    orderFulfillment: [{ method: 'delivery', fee: 300, status: 'pending' }],
  });
  expect(second).toEqual(first);
});

describe('the key of a cart', () => {
  const soups = (quantity: number, more: object = {}) =>
    payload({ items: [{ name: 'Soup', quantity, price: 500 }], salesTax: 30 * quantity, ...more });

  test('keeps one order through a refused sale, a change, saving it and sending it to the kitchen', async () => {
    const { id } = await create(soups(1), 'cart');
    const steps: [object, object][] = [
      [
        soups(2, { status: 'abandoned', table_number: 7 }),
        { status: 'abandoned', total: 1060, table_number: 7 },
      ],
      [soups(3, { status: 'draft' }), { status: 'draft', total: 1590, table_number: 7 }],
      [soups(3, { status: 'pending' }), { status: 'pending', total: 1590 }],
      // What the kitchen has got is no cart any more.
      [soups(4, { status: 'abandoned' }), { status: 'pending', total: 2120, orderItems: [{ quantity: 4 }] }],
    ];
    for (const [order, expected] of steps)
      expect(await create(order, 'cart')).toMatchObject({ id, ...expected });
  });

  test('undoes no work of others when a request is repeated later', async () => {
    const { id } = await create(soups(1, { status: 'pending' }), 'late cart');
    await rewrite(id, soups(2), 'another tablet');
    expect(await create(soups(1, { status: 'pending' }), 'late cart')).toMatchObject({ total: 1060 });
  });

  test.each([
    ['paid', payInCash],
    ['cancelled', cancel],
  ])('gives the order back as it is once others have %s it', async (name, end) => {
    const { id } = await create(soups(1), name);
    await end(id, 530);
    expect(await create(soups(2), name)).toMatchObject({ id, total: 530 });
  });
});

describe('an order that was taken back into a cart', () => {
  test('changes whole, and keeps its place in the kitchen', async () => {
    const { id } = await create(payload({ status: 'pending', customer: { name: 'Bo' } }), 'kitchen');
    const items = [{ name: 'Tea', quantity: 1, price: 250 }];
    const tea = payload({
      status: 'abandoned',
      fulfillment_type: 'delivery',
      delivery_fee: 300,
      salesTax: 15,
      items,
    });
    await expect(rewrite(id, { ...tea, items: ['Soup'] }, 'tea')).rejects.toThrow(/line/);
    expect(await read('orders', id)).toMatchObject({ total: 1060 });
    expect(await rewrite(id, tea, 'tea')).toMatchObject({
      status: 'pending',
      total: 565,
      orderItems: [{ name: 'Tea' }],
      // The cart can't hold a guest who is no customer.
      orderFulfillment: [{ method: 'delivery', fee: 300, contact: { name: 'Bo' } }],
    });
  });

  test.each([
    ['already paid', payInCash],
    ['cancelled', cancel],
  ])('can not be changed when it is %s', async (reason, end) => {
    const { id } = await create(payload(), `taken back, ${reason}`);
    await end(id, 1060);
    await expect(rewrite(id, payload({ salesTax: 0 }), randomUUID())).rejects.toThrow(reason);
    expect(await read('orders', id)).toMatchObject({ total: 1060 });
  });
});

describe('an order that the kitchen has made', () => {
  const soup = (quantity: number, more: object = {}) => ({ name: 'Soup', quantity, price: 500, ...more });
  const cheese = { name: 'Cheese', price: 100, price_cents: 100, quantity: 1, group_id: null };
  // As the web shop and other programs write it down.
  const chosen = { id: 7, name: 'Extras', items: ['1* Cheese'] };
  const plain = { name: 'Cheese', items: null };

  test.each<[string, object[], object]>([
    ['unchanged', [soup(2, { modifiers: [cheese] })], { status: 'ready', orderItems: [{ done: true }] }],
    ['with less', [soup(1, { modifiers: [cheese] })], { status: 'ready', orderItems: [{ done: true }] }],
    ['with more', [soup(3, { modifiers: [cheese] })], { status: 'pending', orderItems: [{ done: false }] }],
    [
      'with another dish',
      [soup(2, { modifiers: [cheese] }), { name: 'Tea', quantity: 1, price: 250 }],
      { status: 'pending', orderItems: [{ done: true }, { name: 'Tea', done: false }] },
    ],
    [
      'with the same once more on a line of its own',
      [soup(2, { modifiers: [cheese] }), soup(1, { modifiers: [cheese] })],
      { status: 'pending', orderItems: [{ done: true }, { done: false }] },
    ],
    [
      'with another wish',
      [soup(2, { modifiers: [cheese], instructions: 'hot' })],
      { status: 'pending', orderItems: [{ done: false }] },
    ],
  ])('comes back %s', async (_, items, expected) => {
    const { db } = await testBackend();
    for (const modifier of [chosen, plain]) {
      const { id } = await create(
        payload({ status: 'pending', items: [soup(2, { modifiers: [modifier] })] }),
        randomUUID(),
      );
      await db.query(`update public.orders set status = 'ready' where id = $1`, [id]);
      await db.query(`update public."orderItems" set done = true where order_id = $1`, [id]);
      expect(await rewrite(id, payload({ status: 'pending', items }), randomUUID())).toMatchObject(expected);
    }
  });
});

const HOUR_MS = 3_600_000;

test.each<[string, (id: number, taken: object) => Promise<unknown>]>([
  ['paid', (id, taken) => payInCash(id, 1060, taken)],
  ['sent to the kitchen', (id, taken) => rewrite(id, payload({ status: 'pending', ...taken }), randomUUID())],
])('an order that was saved days ago counts for the time at which it is %s', async (_, sell) => {
  const { db } = await testBackend();
  for (const [taken, hoursAgo] of [
    [{}, 0],
    [{ taken_at: new Date(Date.now() - HOUR_MS).toISOString() }, 1],
  ] as const) {
    const { id } = await create(payload({ status: 'abandoned' }), randomUUID());
    await db.query(`update public.orders set created_at = now() - interval '3 days' where id = $1`, [id]);
    await sell(id, taken);
    const { created_at } = await read<{ created_at: string }>('orders', id);
    expect(Math.abs(Date.now() - hoursAgo * HOUR_MS - Date.parse(created_at))).toBeLessThan(60_000);
  }
});

test.each([
  ['an hour ago', -HOUR_MS, -HOUR_MS],
  ['nine days ago', -9 * 24 * HOUR_MS, 0],
  ['tomorrow', 24 * HOUR_MS, 0],
])(
  'an order and its cash that a tablet took %s count for a time that can be true',
  async (_, taken, counted) => {
    const taken_at = new Date(Date.now() + taken).toISOString();
    const { id } = await create(payload({ taken_at }), randomUUID());
    await payInCash(id, 1060, { taken_at });
    const { db } = await testBackend();
    const { rows } = await db.query<{ created_at: Date }>(
      `select created_at from public.orders where id = $1 union all select created_at from public.charges where order_id = $1`,
      [id],
    );
    expect(rows).toHaveLength(2);
    for (const { created_at } of rows)
      expect(Math.abs(created_at.getTime() - Date.now() - counted)).toBeLessThan(60_000);
  },
);

test('a change carries the time of the backend, whatever clock a tablet goes by', async () => {
  const order = await placeOrder(harbor, 1000);
  const start = Date.now();
  await ask(harbor.staff, `update public.orders set updated_at = '2020-01-01', tip = 5 where id = ${order}`);
  const { updated_at: changed, tip } = await read<{ updated_at: string; tip: number }>('orders', order);
  expect(tip).toBe(5);
  expect(Date.parse(changed)).toBeGreaterThanOrEqual(start);
});

test('numbers count up at each location', async () => {
  const pier = await insert('locations', { business_id: harbor.business, name: 'Island' });
  const numberAt = async (location_id: number) =>
    (await read('orders', await placeOrder(harbor, 100, { location_id })))['number'];
  expect(await numberAt(pier)).toBe(1);
  const here = Number(await numberAt(harbor.location));
  expect(await numberAt(pier)).toBe(2);
  expect(await numberAt(harbor.location)).toBe(here + 1);
});

test.each<[string, () => object, RegExp]>([
  ['a negative tip', () => payload({ tip: -1 }), /tip/],
  ['half a cent', () => payload({ salesTax: 10.5 }), /salesTax/],
  ['an amount as text', () => payload({ discount: '100' }), /discount/],
  ['a line of none', () => payload({ items: [{ name: 'Soup', quantity: 0, price: 500 }] }), /quantity/],
  ['a line that is none', () => payload({ items: ['Soup'] }), /line/],
  ['a negative price', () => payload({ items: [{ name: 'Soup', quantity: 1, price: -5 }] }), /price/],
  ['an unknown item', () => payload({ items: [{ item_id: 99_999_999, quantity: 1 }] }), /item/],
  ['an item of others', () => payload({ items: [{ item_id: foreign.item_id, quantity: 1 }] }), /item/],
  ['an unknown customer', () => payload({ customer_id: 99_999_999 }), /customer/],
  ['a customer of others', () => payload({ customer_id: foreign.customer_id }), /customer/],
  ['a location of others', () => payload({ location_id: market.location }), /access/],
  ['others', () => payload({ business_id: market.business, location_id: market.location }), /access/],
  ['a status of later', () => payload({ status: 'done' }), /status/],
])('an order with %s is refused whole', async (_case, order, message) => {
  const before = await countOrders();
  const key = randomUUID();
  await expect(create(order(), key)).rejects.toThrow(message);
  expect(await countOrders()).toBe(before);
  // The refused request has not used its key up.
  await expect(create(payload(), key)).resolves.toMatchObject({ total: 1060 });
});

test('an order taken offline arrives although its item and customer are gone', async () => {
  const { db } = await testBackend();
  const item_id = await insert('items', { business_id: harbor.business, name: 'Stew' });
  const customer_id = await insert('customers', { business_id: harbor.business, name: 'Bo' });
  await db.query('delete from public.items where id = $1', [item_id]);
  await db.query('delete from public.customers where id = $1', [customer_id]);
  const items = [{ item_id, name: 'Stew', quantity: 1, price: 700 }];
  expect(await create(payload({ items, customer_id, customer: { name: 'Bo' } }), 'late')).toMatchObject({
    customer_id: null,
    orderFulfillment: [{ contact: { name: 'Bo' } }],
    orderItems: [{ item_id: null, name: 'Stew', total: 700 }],
  });
});

test('lines are replaced whole, and not any more once the order is paid', async () => {
  const order = await placeOrder(harbor, 500);
  const replace = (p_items: object[]) =>
    call(harbor.staff, 'replace_order_items', { p_order_id: order, p_items });
  expect(await replace([{ name: 'Tea', quantity: 1, price: 250, modifiers: null }])).toMatchObject({
    order_id: order,
    total: 250,
  });
  await payInCash(order, 250);
  await expect(replace([{ name: 'Cake', quantity: 1, price: 900 }])).rejects.toThrow(/already paid/);
});
