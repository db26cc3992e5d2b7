import { afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { testBackend } from '../local-backend/testing';
import { HARBOR, openRestaurants, SOUP } from '../supabase/functions/tests/restaurant';
import { CREATE, deleteOrders, readOrders } from '../supabase/functions/tests/sales';
import { testTablet } from '../test/testTablet';
import type { SavedOrderPayload } from './savedOrders/types';

const PIER = HARBOR + 10;
const CHEESE = { id: '3_Cheese', name: 'Cheese', price: 1, price_cents: 100, quantity: 2, group_id: 3 };
const NOON = '2027-01-02T12:00:00+00:00';

const payload = (more: SavedOrderPayload = {}): SavedOrderPayload => ({
  customer: null,
  fulfillment_type: 'dine-in',
  table_number: '7',
  orderTiming: 'asap',
  fulfillmentTime: null,
  items: [{ productId: SOUP.id, name: 'Soup', price: 5, quantity: 1, toppings: [CHEESE] }],
  totals: { subTotal: 7, tax: 0.42, total: 7.42 },
  taxRate: 0.06,
  ...more,
});

const { disk, startApp } = testTablet(async () => ({
  ...(await import('../app/services/checkout/paying/payExistingOrder')),
  ...(await import('./SavedService')),
}));
let app: Awaited<ReturnType<typeof startApp>>;

function forgetLists() {
  app.savedService.clearCache();
  for (const key of disk.keys()) if (key.startsWith('abandoned_orders')) disk.delete(key);
}

async function switchTo(locationId: number) {
  const scopeVersion = app.bumpScopeVersion();
  app.setCurrentTenantScope({ locationId });
  await app.resetScopeCaches({ businessId: HARBOR, locationId, scopeVersion });
}

beforeAll(async () => {
  await openRestaurants();
  const { db } = await testBackend();
  await db.query(`insert into locations (id, business_id, name) values ($1, $2, 'Hill')`, [PIER, HARBOR]);
  app = await startApp();
});
beforeEach(async () => {
  await deleteOrders();
  forgetLists();
  await switchTo(HARBOR);
  app.useCartStore.getState().addToCart(SOUP);
});
afterEach(async () => (await testBackend()).faults.clear());

it('parks a cart and gives it back with all that the cart needs', async () => {
  const order = await app.savedService.saveOrder(payload());
  expect(order).toMatchObject({
    fulfillmentType: 'dine-in',
    tableNumber: 7,
    fulfillmentTime: null,
    totals: { subTotal: 7, tax: 0.42, total: 7.42 },
    items: [{ price: 700, product: SOUP, toppings: [CHEESE] }],
  });
  expect(await app.savedService.getSavedOrders()).toEqual([order]);
});

it('parks a cart once when the answer got lost and the cashier tries again', async () => {
  (await testBackend()).faults.add({ kind: 'lose-answer', target: CREATE });
  await expect(app.savedService.saveOrder(payload())).rejects.toSatisfy(app.isNetworkError);
  await app.savedService.saveOrder(payload());
  expect(await readOrders()).toHaveLength(1);
});

it('rewrites a resumed order, its time included', async () => {
  const { id } = await app.savedService.saveOrder(payload());
  const later = payload({
    orderTiming: 'later',
    fulfillmentTime: NOON,
    items: [{ product: SOUP }, { product: SOUP }],
    totals: { subTotal: 10, total: 10 },
  });
  expect(await app.savedService.updateSavedOrder(id, later)).toMatchObject({
    id,
    tableNumber: 7,
    fulfillmentTime: NOON,
    items: [{ price: 500 }, { price: 500 }],
    totals: { total: 10 },
  });
  const asap = await app.savedService.updateSavedOrder(id, { ...later, orderTiming: 'asap' });
  expect(asap).toMatchObject({ fulfillmentTime: null });
  expect(await app.savedService.getSavedOrders()).toEqual([asap]);
});

it('changes a resumed order whole or not at all', async () => {
  const { id } = await app.savedService.saveOrder(payload({ delivery_address: '1 Oak St' }));
  const changed = payload({ delivery_address: '2 Elm St', items: [{ product: SOUP }], totals: { tax: 0.3 } });
  (await testBackend()).faults.add({ kind: 'lose-request' });
  await expect(app.savedService.updateSavedOrder(id, changed)).rejects.toSatisfy(app.isNetworkError);
  expect(await readOrders()).toMatchObject([{ total: 742 }]);
  expect(await app.savedService.updateSavedOrder(id, changed)).toMatchObject({
    deliveryAddress: '2 Elm St',
    totals: { total: 5.3 },
  });
});

it('leaves an order alone that another tablet has sold meanwhile', async () => {
  const { id } = await app.savedService.saveOrder(payload());
  const order = { id, business_id: HARBOR, location_id: HARBOR };
  await app.payExistingOrder({ order, cashPayments: [{ amount: 742 }] });
  await expect(app.savedService.updateSavedOrder(id, payload({ totals: {} }))).rejects.toThrow(
    'already paid',
  );
  await app.savedService.deleteSavedOrder(id);
  expect(await readOrders()).toMatchObject([
    { status: 'pending', closed: false, total: 742, table_number: 7 },
  ]);
  expect(await app.savedService.getSavedOrders()).toEqual([]);
});

it('sends a resumed order to the kitchen, to be paid later', async () => {
  const { id: restoredOrderId } = await app.savedService.saveOrder(payload());
  const order = await app.savedService.savePayLaterOrder(payload({ restoredOrderId }));
  expect(order).toMatchObject({
    id: restoredOrderId,
    status: 'pending',
    orderItems: [{ item: { name: 'Soup' } }],
  });
  expect(await readOrders()).toMatchObject([{ status: 'pending' }]);
  expect(await app.savedService.getSavedOrders()).toEqual([]);
});

it('lists a parked order where it was sent from, when the location is switched meanwhile', async () => {
  expect(await app.savedService.getSavedOrders()).toEqual([]);
  (await testBackend()).faults.add({ kind: 'slow', target: CREATE, ms: 900 });
  const parked = app.savedService.saveOrder(payload());
  await vi.waitFor(async () => expect(await readOrders()).toHaveLength(1));
  await switchTo(PIER);
  expect(await app.savedService.getSavedOrders()).toEqual([]);
  const order = await parked;
  expect(await app.savedService.getSavedOrders()).toEqual([]);
  await switchTo(HARBOR);
  expect(await app.savedService.getSavedOrders()).toEqual([order]);
});

it('removes the orders of earlier days at this location only', async () => {
  await app.savedService.saveOrder(payload());
  await switchTo(PIER);
  await app.savedService.saveOrder(payload({ idempotencyKey: 'elsewhere' }));
  await (await testBackend()).db.exec(`update orders set created_at = now() - interval '25 hours'`);
  await switchTo(HARBOR);
  const today = await app.savedService.saveOrder(payload({ idempotencyKey: 'today' }));
  await app.savedService.deleteOldOrders(1);
  expect(await readOrders()).toMatchObject([
    { status: 'cancelled', closed: true },
    { status: 'abandoned', closed: false },
    { status: 'abandoned', closed: false },
  ]);
  expect(await app.savedService.getSavedOrders()).toMatchObject([{ id: today.id }]);
});

it('shows the list of the last run without a network', async () => {
  const order = await app.savedService.saveOrder(payload());
  app = await startApp();
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  (await testBackend()).faults.add({ kind: 'lose-request', target: 'orders' });
  expect(await app.savedService.getSavedOrders()).toEqual([order]);
  expect(warn).toHaveBeenCalled();
});

it('takes a list with an order that has lost its lines for unreadable', async () => {
  const order = await app.savedService.saveOrder(payload());
  const key = app.savedService.getScopedCacheKey(HARBOR, HARBOR);
  disk.set(key, JSON.stringify({ data: [{ ...order, items: null }], lastFetch: Date.now() }));
  app.savedService.clearCache();
  expect(await app.savedService.getKnownOrders()).toEqual([]);
  expect(await app.savedService.getSavedOrders()).toEqual([order]);
});

it("never shows another location's orders when its answer comes late", async () => {
  await app.savedService.saveOrder(payload({ idempotencyKey: 'here' }));
  await switchTo(PIER);
  const there = await app.savedService.saveOrder(payload({ idempotencyKey: 'there' }));
  await switchTo(HARBOR);
  forgetLists();

  (await testBackend()).faults.add({ kind: 'slow', target: 'orders', ms: 200 });
  const late = app.savedService.getSavedOrders();
  await vi.waitFor(() => expect(app.savedService.fetchPromise).not.toBeNull());
  await switchTo(PIER);
  expect(await app.savedService.getSavedOrders()).toEqual([there]);
  expect(await late).toEqual([there]);
});

it('finds orders by type and by number, name or phone', async () => {
  const { db } = await testBackend();
  await db.query(
    `insert into customers (id, business_id, name, phone) values ($1, $1, 'Ada Nowak', '5550100')`,
    [HARBOR],
  );
  await app.savedService.saveOrder(
    payload({ fulfillment_type: 'Delivery', customerId: HARBOR, idempotencyKey: 'a' }),
  );
  const { orderNumber } = await app.savedService.saveOrder(payload({ idempotencyKey: 'b' }));
  const find = async (filter: object) =>
    (await app.savedService.getSavedOrders(filter)).map(({ fulfillmentType }) => fulfillmentType);
  expect(await find({ type: 'All' })).toEqual(['dine-in', 'delivery']);
  expect(await find({ type: 'delivery', search: 'nowak' })).toEqual(['delivery']);
  expect(await find({ search: '0100' })).toEqual(['delivery']);
  expect(await find({ search: String(orderNumber) })).toContain('dine-in');
});
