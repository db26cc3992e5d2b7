import { randomUUID } from 'node:crypto';
import { beforeAll, describe, expect, test } from 'vitest';
import { testBackend } from '../../local-backend/testing';
import { call, insert, openRestaurant, placeOrder, read, type Restaurant } from './restaurant';

let harbor: Restaurant;

beforeAll(async () => {
  harbor = await openRestaurant();
});

const addDriver = (more: object = {}) =>
  insert('driver_profiles', { assigned_business_id: harbor.business, status: 'available', ...more });
const assign = (p_order_id: number, p_driver_id: number, more: object = {}) =>
  call(harbor.staff, 'assign_delivery_driver', { p_order_id, p_driver_id, ...more });
const setStatus = (p_assignment_id: unknown, p_new_status: string, more: object = {}) =>
  call(harbor.staff, 'update_delivery_status', { p_assignment_id, p_new_status, ...more });
const settle = (p_shift_id: unknown, more: object = {}) =>
  call(harbor.staff, 'settle_driver_shift', { p_shift_id, ...more });

async function change(order: number, values: string) {
  const { db } = await testBackend();
  await db.exec(`update public.orders set ${values} where id = ${order}`);
}

test('a driver is assigned once, however often it is asked', async () => {
  const employee = await insert('employees', { business_id: harbor.business, role: 'driver' });
  const [first, second] = [await addDriver({ employee_id: employee }), await addDriver()];
  const order = await placeOrder(harbor, 1500, {
    fulfillment_type: 'delivery',
    delivery_address: '1 Pier Road',
    customer: { name: 'Ann', phone: '5550100' },
  });
  const delivery = await assign(order, first);
  expect(delivery).toMatchObject({
    status: 'assigned',
    order_total_cents: 1500,
    is_cash_order: true,
    cash_to_collect_cents: 1500,
    pool_source: 'internal',
    distance_miles: 2.5,
    dropoff_address: '1 Pier Road',
    customer_name: 'Ann',
  });
  expect(await assign(order, first)).toEqual(delivery);
  expect(await read('orders', order)).toMatchObject({ driver_id: employee, driver_profile_id: first });
  expect(await read('driver_profiles', first)).toMatchObject({ status: 'on_delivery' });
  expect((await assign(await placeOrder(harbor, 100), first))['shift_id']).toBe(delivery['shift_id']);

  expect(await assign(order, second)).toMatchObject({ driver_id: second });
  expect(await read('delivery_assignments', delivery['id'])).toMatchObject({ status: 'cancelled' });
  await call(harbor.staff, 'unassign_delivery_driver', { p_order_id: order });
  expect(await read('orders', order)).toMatchObject({ driver_id: null, driver_profile_id: null });
  expect(await read('driver_profiles', second)).toMatchObject({ status: 'available' });
  expect(await read('driver_profiles', first)).toMatchObject({ status: 'on_delivery' });
});

test('an order that its guest fetches after all has no driver any more', async () => {
  const driver = await addDriver();
  const order = await placeOrder(harbor, 1000, { fulfillment_type: 'delivery' });
  const { id } = await assign(order, driver);
  const payload = {
    business_id: harbor.business,
    location_id: harbor.location,
    fulfillment_type: 'pickup',
    items: [{ name: 'Soup', quantity: 1, price: 1000 }],
  };
  const rewriting = { p_order_id: order, p_payload: payload, p_idempotency_key: randomUUID() };
  expect(await call(harbor.staff, 'rewrite_pos_order', rewriting)).toMatchObject({ driver_profile_id: null });
  expect(await read('delivery_assignments', id)).toMatchObject({ status: 'cancelled' });
  expect(await read('driver_profiles', driver)).toMatchObject({ status: 'available' });
});

test('a driver who is on his way hears of another guest and address', async () => {
  const content = { fulfillment_type: 'delivery', customer: { name: 'Ann', phone: '5550100' } };
  const order = await placeOrder(harbor, 1000, { ...content, delivery_address: { street: '1 Pier Road' } });
  const { id } = await assign(order, await addDriver());
  const payload = {
    ...content,
    business_id: harbor.business,
    location_id: harbor.location,
    customer: { name: 'Ben', phone: '5550111' },
    delivery_address: { street: '9 Harbor Road' },
    items: [{ name: 'Soup', quantity: 1, price: 1000 }],
  };
  const rewriting = { p_order_id: order, p_payload: payload, p_idempotency_key: randomUUID() };
  await call(harbor.staff, 'rewrite_pos_order', rewriting);
  expect(await read('delivery_assignments', id)).toMatchObject({
    status: 'assigned',
    dropoff_address: { street: '9 Harbor Road' },
    customer_name: 'Ben',
    customer_phone: '5550111',
  });
});

test('nobody takes an order from a driver whom the register doesn’t show yet', async () => {
  const [hanna, marcus] = [await addDriver({ name: 'Hanna' }), await addDriver({ name: 'Marcus' })];
  const order = await placeOrder(harbor, 1000);
  const delivery = await assign(order, hanna, { p_shown_driver_id: 0 });
  const refused = { code: 'PT409', detail: 'Hanna' };
  await expect(assign(order, marcus, { p_shown_driver_id: 0 })).rejects.toMatchObject(refused);
  const takeOff = (p_shown_driver_id: number) =>
    call(harbor.staff, 'unassign_delivery_driver', { p_order_id: order, p_shown_driver_id });
  await expect(takeOff(marcus)).rejects.toMatchObject(refused);
  // Asked again after its answer was lost.
  expect(await assign(order, hanna, { p_shown_driver_id: 0 })).toEqual(delivery);

  expect(await assign(order, marcus, { p_shown_driver_id: hanna })).toMatchObject({ driver_id: marcus });
  expect(await takeOff(marcus)).toMatchObject({ cancelled_count: 1 });
  const { id } = await assign(order, hanna, { p_shown_driver_id: 0 });
  await setStatus(id, 'delivered');
  await expect(takeOff(hanna)).rejects.toThrow(/already delivered/);
});

test('impossible deliveries are refused', async () => {
  const [order, driver] = [await placeOrder(harbor, 1000), await addDriver()];
  const others = await insert('driver_profiles', {
    assigned_business_id: (await openRestaurant()).business,
  });
  await expect(assign(order, others)).rejects.toThrow(/Driver not found/);
  await expect(assign(order, 99_999_999)).rejects.toThrow(/Driver not found/);
  for (const p_distance_miles of [-1, 'NaN']) {
    await expect(assign(order, driver, { p_distance_miles })).rejects.toThrow(/distance/);
  }
  const { id } = await assign(order, driver);
  await expect(setStatus(id, 'lost')).rejects.toThrow(/lost/);
  await expect(setStatus(id, 'delivered', { p_cash_collected_cents: -1 })).rejects.toThrow(/negative/);
  await setStatus(id, 'delivered');
  await expect(setStatus(id, 'picked_up')).rejects.toThrow(/already delivered/);
  await expect(assign(order, driver)).rejects.toThrow(/already delivered/);
  await change(order, `status = 'done'`);
  await expect(assign(order, driver)).rejects.toThrow(/"done" status/);
});

describe('a shift', () => {
  test.each([
    ['per_mile', { total_mileage_pay_cents: 518, total_fixed_pay_cents: 0, total_commission_pay_cents: 0 }],
    ['fixed_fee', { total_mileage_pay_cents: 0, total_fixed_pay_cents: 400, total_commission_pay_cents: 0 }],
    [
      'percentage_commission',
      { total_mileage_pay_cents: 0, total_fixed_pay_cents: 0, total_commission_pay_cents: 200 },
    ],
    ['hybrid', { total_mileage_pay_cents: 518, total_fixed_pay_cents: 400, total_commission_pay_cents: 200 }],
  ])('pays %s', async (compensation_type, pay) => {
    const driver = await addDriver({ compensation_type });
    const order = await placeOrder(harbor, 2000, { tip: 300 });
    const delivery = await assign(order, driver, { p_distance_miles: 3.45 });
    await setStatus(delivery['id'], 'delivered');
    const earned = Object.values(pay).reduce((sum, cents) => sum + cents, 300);
    expect(await read('driver_shifts', delivery['shift_id'])).toMatchObject({
      ...pay,
      total_deliveries: 1,
      total_driver_tips_cents: 300,
      total_gross_earnings_cents: earned,
      total_cash_orders_collected_cents: 2300,
      net_settlement_cents: 2300 - earned,
      settlement_direction: 'DRIVER_PAYS_RESTAURANT',
    });
  });

  test.each([
    [1500, 'DRIVER_PAYS_RESTAURANT', 1100],
    [400, 'EVEN_SETTLEMENT', 0],
    [100, 'RESTAURANT_PAYS_DRIVER', -300],
  ])('with %i cents collected ends as %s', async (cents, direction, net) => {
    const delivery = await assign(
      await placeOrder(harbor, 5000),
      await addDriver({ compensation_type: 'fixed_fee' }),
    );
    await expect(settle(delivery['shift_id'])).rejects.toThrow(/active deliveries/);
    await setStatus(delivery['id'], 'delivered', { p_cash_collected_cents: cents });
    await expect(settle(delivery['shift_id'], { p_settled_amount_cents: 9 })).rejects.toThrow(/\$0.09/);
    expect(await settle(delivery['shift_id'], { p_notes: 'Counted' })).toMatchObject({
      status: 'settled',
      settlement_direction: direction,
      net_settlement_cents: net,
      settlement_notes: 'Counted',
      ended_at: expect.any(String),
    });
  });

  test('counts float and drops, and the tip that a card gives afterwards', async () => {
    const order = await placeOrder(harbor, 1000);
    const { id, shift_id } = await assign(order, await addDriver({ compensation_type: 'fixed_fee' }));
    await setStatus(id, 'delivered');
    await change(order, 'tip = 250');
    const { db } = await testBackend();
    await db.query(
      'update public.driver_shifts set starting_cash_float_cents = 2000, cash_dropped_during_shift_cents = 700 where id = $1',
      [shift_id],
    );
    expect(await call(harbor.staff, 'recalculate_driver_shift', { p_shift_id: shift_id })).toMatchObject({
      total_cash_held_cents: 2300,
      total_gross_earnings_cents: 650,
      net_settlement_cents: 1650,
    });
  });
});

describe('cash from the door pays the order', () => {
  const chargesOf = async (order: number) => {
    const { db } = await testBackend();
    const { rows } = await db.query(
      'select payment_method, amount, status from public.charges where order_id = $1',
      [order],
    );
    return rows;
  };
  const payByCard = (order: number) =>
    call(null, 'pos_begin_checkout', {
      p_user_id: harbor.staff,
      p_request: { order_id: order, payments: [{ intent_id: randomUUID(), amount: 1200 }] },
      p_key: randomUUID(),
    });

  test.each([
    ['delivered', async (_order: number, id: unknown) => setStatus(id, 'delivered')],
    ['done in the kitchen', async (order: number) => change(order, `status = 'done'`)],
  ])('once it is %s', async (_what, end) => {
    const order = await placeOrder(harbor, 1200);
    const { id, shift_id } = await assign(order, await addDriver());
    await end(order, id);
    await setStatus(id, 'delivered');
    expect(await chargesOf(order)).toEqual([{ payment_method: 'cash', amount: 1200, status: 'succeeded' }]);
    expect(await read('orders', order)).toMatchObject({ payment_status: 'paid', payment_method: 'cash' });
    expect(await read('delivery_assignments', id)).toMatchObject({ is_cash_order: true });
    expect(await read('driver_shifts', shift_id)).toMatchObject({ total_cash_orders_collected_cents: 1200 });
    await expect(payByCard(order)).rejects.toThrow(/already paid/);
  });

  test('but not when the guest gave none', async () => {
    const order = await placeOrder(harbor, 1200);
    const { id } = await assign(order, await addDriver());
    await setStatus(id, 'delivered', { p_cash_collected_cents: 0 });
    expect(await chargesOf(order)).toEqual([]);
    expect(await payByCard(order)).toMatchObject({ intents: [{ action: 'verify' }] });
  });
});

describe('a delivery follows its order', () => {
  test('done in the kitchen: delivered, with the cash booked in full', async () => {
    const [order, driver] = [await placeOrder(harbor, 1200), await addDriver()];
    const { id, shift_id } = await assign(order, driver);
    await change(order, `status = 'done'`);
    expect(await read('delivery_assignments', id)).toMatchObject({
      status: 'delivered',
      cash_collected_cents: 1200,
      proof_of_delivery_note: '[POS_KDS_DONE]',
    });
    expect(await read('driver_profiles', driver)).toMatchObject({ status: 'available' });
    await expect(settle(shift_id)).resolves.toMatchObject({ status: 'settled' });
  });

  test('cancelled: off the driver’s shift', async () => {
    const [order, driver] = [await placeOrder(harbor, 1200), await addDriver()];
    const { id, shift_id } = await assign(order, driver);
    await change(order, `status = 'cancelled'`);
    expect(await read('delivery_assignments', id)).toMatchObject({ status: 'cancelled', shift_id: null });
    expect(await read('orders', order)).toMatchObject({ driver_profile_id: null });
    expect(await settle(shift_id)).toMatchObject({ total_cash_orders_collected_cents: 0 });
  });

  test('paid at the counter: nothing left to collect', async () => {
    const order = await placeOrder(harbor, 1200);
    const { id } = await assign(order, await addDriver());
    await call(null, 'pos_record_checkout', {
      p_user_id: harbor.staff,
      p_request: { order_id: order, cash_payments: [{ amount: 1200 }] },
      p_key: randomUUID(),
      p_card_payments: [],
    });
    expect(await read('delivery_assignments', id)).toMatchObject({
      is_cash_order: false,
      cash_to_collect_cents: 0,
    });
    expect(await setStatus(id, 'delivered')).toMatchObject({ cash_collected_cents: 0 });
  });
});
