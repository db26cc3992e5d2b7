import { randomUUID } from 'node:crypto';
import { beforeAll, expect, test } from 'vitest';
import { asCaller } from '../../local-backend/database/callers';
import { testBackend } from '../../local-backend/testing';
import { ask, call, insert, openRestaurant, placeOrder } from './restaurant';

// Rows that somebody deletes in the table editor, or with the key of the backend.

const ids: Record<string, string | number> = {};

beforeAll(async () => {
  const harbor = await openRestaurant();
  const driver = await insert('driver_profiles', { assigned_business_id: harbor.business });
  const order = await placeOrder(harbor, 1000);
  const delivery = await call<{ shift_id: number }>(harbor.staff, 'assign_delivery_driver', {
    p_order_id: order,
    p_driver_id: driver,
  });
  await ask(harbor.staff, 'insert into work_shifts (user_id) values (auth.uid())');
  const paid = await call<{ transaction_id: number }>(null, 'pos_record_checkout', {
    p_user_id: harbor.staff,
    p_request: { order_id: order, cash_payments: [{ amount: 1000 }] },
    p_key: randomUUID(),
    p_card_payments: [],
  });
  Object.assign(ids, {
    ...harbor,
    driver,
    order,
    shift: delivery.shift_id,
    transaction: paid.transaction_id,
  });
});

test.each([
  ['public.businesses', 'business', 'transactions'],
  ['public.locations', 'location', 'transactions'],
  ['public.orders', 'order', 'charges'],
  ['public.driver_shifts', 'shift', 'delivery_assignments'],
  ['public.driver_profiles', 'driver', 'driver_shifts'],
  ['public.transactions', 'transaction', 'charges'],
  ['auth.users', 'staff', 'work_shifts'],
])('deleting from %s takes no money and no hours along', async (table, name, kept) => {
  const { db } = await testBackend();
  const remove = `delete from ${table} where id = $1`;
  const refusal = { code: '23503', message: expect.stringContaining(kept) };
  await expect(db.query(remove, [ids[name]])).rejects.toMatchObject(refusal);
  if (table === 'auth.users') return;
  const service = { role: 'service_role', claims: {} } as const;
  await expect(asCaller(db, service, (tx) => tx.query(remove, [ids[name]]))).rejects.toMatchObject(refusal);
});

test('what was never used can be deleted, with all that belongs to it', async () => {
  const { db } = await testBackend();
  const { business } = await openRestaurant();
  await insert('driver_profiles', { assigned_business_id: business });
  await insert('items', { business_id: business, name: 'Soup' });
  const { affectedRows } = await db.query('delete from public.businesses where id = $1', [business]);
  expect(affectedRows).toBe(1);
});
