import { randomUUID } from 'node:crypto';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { discardBackend, testBackend } from '../../local-backend/testing';
import { call, insert, openRestaurant, placeOrder, read } from './restaurant';

// Tables grow while tablets are at work: with each, its procedures must go on as they are.

beforeAll(async () => {
  const { db } = await testBackend();
  await db.exec(`do $$ declare t regclass; begin
    for t in select oid from pg_class where relnamespace = 'public'::regnamespace and relkind = 'r' loop
      execute format('alter table %s add column added_later integer not null default 7', t);
    end loop;
  end $$`);
});
afterAll(discardBackend);

test('an order is taken, driven out and paid although its tables have another column', async () => {
  const harbor = await openRestaurant();
  const driver = await insert('driver_profiles', { assigned_business_id: harbor.business, added_later: 7 });
  const order = await placeOrder(harbor, 1000, { fulfillment_type: 'delivery' });
  expect(await read('orders', order)).toMatchObject({ total: 1000, added_later: 7 });
  const delivery = await call<{ id: number; shift_id: number }>(harbor.staff, 'assign_delivery_driver', {
    p_order_id: order,
    p_driver_id: driver,
  });
  const end = { p_assignment_id: delivery.id, p_new_status: 'delivered' };
  expect(await call(harbor.staff, 'update_delivery_status', end)).toMatchObject({
    cash_collected_cents: 1000,
  });
  const settle = { p_shift_id: delivery.shift_id, p_key: randomUUID() };
  expect(await call(harbor.staff, 'settle_driver_shift', settle)).toMatchObject({ status: 'settled' });
  expect(await read('orders', order)).toMatchObject({ payment_status: 'paid' });
});
