import type { SupabaseClient } from '@supabase/supabase-js';
import { beforeAll, expect, it, vi } from 'vitest';
import { setCurrentTenantScope } from '../app/utils/authStorage';
import { signIn, testBackend } from '../local-backend/testing';
import { openRestaurant, placeOrder, type Restaurant } from '../supabase/tests/restaurant';
import { reportService } from './ReportService';

const device = vi.hoisted(() => ({ supabase: undefined as SupabaseClient | undefined }));
vi.mock('../app/services/supabase/client', () => device);
vi.mock('../platform/storage', () => ({ storage: {} }));

const SOLD = 2_100;
let here: Restaurant;

/** Fifty sales a second: the pages part in the middle of one. */
async function sellAllMonth() {
  const { db } = await testBackend();
  await db.query(
    `with sold as (
      insert into orders (business_id, location_id, status, fulfillment_type, "subTotal", "salesTax", total, created_at)
      select $1, $2, 'done', 'pickup', 2000, 200, 2200, now() - interval '20 days' + n / 50 * interval '1 second'
      from generate_series(1, $3::integer) n returning *
    )
    insert into charges (order_id, business_id, location_id, payment_method, amount, status, created_at)
    select id, business_id, location_id, 'cash', total, 'succeeded', created_at from sold`,
    [here.business, here.location, SOLD],
  );
}

beforeAll(async () => {
  here = await openRestaurant();
  device.supabase = await signIn(`${here.staff}@example.com`);
  setCurrentTenantScope({ businessId: here.business, locationId: here.location });
});

it('adds up a month of sales, each once, while others are made', async () => {
  await sellAllMonth();
  const send = globalThis.fetch;
  const requests = vi.spyOn(globalThis, 'fetch').mockImplementation(async (input, init) => {
    const answer = await send(input, init);
    await placeOrder(here, 100);
    return answer;
  });
  const startIso = new Date(Date.now() - 30 * 86_400_000).toISOString();
  const { orders, charges, ...report } = await reportService.generateShiftReport(here.location, { startIso });
  requests.mockRestore();

  expect(new Set(orders.map(({ id }) => id)).size).toBe(orders.length);
  expect(orders.filter(({ total }) => total === 2200)).toHaveLength(SOLD);
  expect(charges).toHaveLength(SOLD);
  expect(report).toMatchObject({ totalSales: SOLD * 22, truncated: { orders: false, charges: false } });
});

it('begins with the store’s own day', async () => {
  vi.useFakeTimers({ now: new Date('2027-01-15T05:30:00Z'), toFake: ['Date'] });
  const report = await reportService.generateShiftReport(null, { timeZone: 'America/New_York' });
  vi.useRealTimers();
  expect(report).toMatchObject({ startIso: '2027-01-15T05:00:00.000Z', endIso: null, date: '01/15/2027' });
});
