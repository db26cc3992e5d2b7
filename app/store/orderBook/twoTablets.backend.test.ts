/*
 * Runs two tablets, counter and kitchen, against one test backend and checks that the order book
 * of each follows what the other does. Both start once; before each test the orders are deleted
 * and both books open at the same location with their feeds joined. A test then acts on one tablet
 * and polls the other, since news takes time to arrive. Expected statuses stand newest order
 * first, as in the book.
 */
import { setTimeout as sleep } from 'node:timers/promises';
import { afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { testBackend } from '../../../local-backend/testing';
import { HARBOR, openRestaurants, SOUP } from '../../../supabase/functions/tests/restaurant';
import { testTablet } from '../../../test/testTablet';
import type { CartLine } from '../cart/types';

/**
 * A second location of the same business. HARBOR serves both as the business id and as the id of
 * its first location.
 */
const TERRACE = 9150;
const LINE: CartLine = {
  id: 'a',
  product: SOUP,
  toppings: [],
  quantity: 2,
  instructions: '',
  specialInstructions: '',
};

const startTablet = () =>
  testTablet(async () => {
    const { useOrderStore } = await import('../useOrderStore');
    return {
      ...(await import('../../services/OrderService')),
      ...(await import('../../services/PaymentOrchestrator')),
      ...(await import('../../data/ordersRepo')),
      ...(await import('../../data/orders/cancellation')),
      // A function, so that each call reads the state as it is now and not as it was at the start.
      book: () => useOrderStore.getState(),
    };
  }).startApp();
type Tablet = Awaited<ReturnType<typeof startTablet>>;
let counter: Tablet;
let kitchen: Tablet;

const statusesIn = (tablet: Tablet) => tablet.book().orders.map(({ status }) => status);
/**
 * Polls until the statuses match. A plain statusesIn looks once, which is what a test needs to
 * show that nothing has arrived yet.
 */
const shownOn = (tablet: Tablet) => expect.poll(() => statusesIn(tablet));

/**
 * The default status puts the order into the book at once; 'abandoned' parks it outside.
 */
async function placeOrder(tablet: Tablet, key: string, status = 'pending', locationId = HARBOR) {
  const payload = tablet.buildPosOrderPayload({
    items: [LINE],
    subTotalCents: 1000,
    totalCents: 1000,
    status,
    locationId,
  });
  const answer = await tablet.createOrderIdempotent(payload, key);
  return answer.id ?? 0;
}

beforeAll(async () => {
  await openRestaurants();
  const { db } = await testBackend();
  await db.query(`insert into locations (id, business_id, name) values ($1, $2, 'Terrace')`, [
    TERRACE,
    HARBOR,
  ]);
  counter = await startTablet();
  kitchen = await startTablet();
});
beforeEach(async () => {
  const { db } = await testBackend();
  // Goes by business, so orders left at the terrace disappear too.
  await db.query('delete from orders where business_id = $1', [HARBOR]);
  for (const tablet of [counter, kitchen]) {
    tablet.setCurrentTenantScope({ businessId: HARBOR, locationId: HARBOR });
    await tablet.book().initialize(HARBOR, HARBOR);
    // The tests count on live news, so none starts before both feeds are joined.
    await vi.waitUntil(() => tablet.book().realtimeUnsubscribe?.isJoined());
  }
});
afterEach(async () => {
  // Some tests fake the clock or slow the backend down; neither may reach into the next test.
  vi.useRealTimers();
  (await testBackend()).faults.clear();
  for (const tablet of [counter, kitchen]) tablet.book().cleanup();
});

it('shows on one tablet what another one does', async () => {
  const first = await placeOrder(counter, 'two-1');
  await placeOrder(counter, 'two-2');
  await shownOn(kitchen).toEqual(['pending', 'pending']);
  await kitchen.orderService.updateOrderStatus(first, 'ready');
  await shownOn(counter).toEqual(['pending', 'ready']);
  await counter.orderService.deleteOrder(first);
  await shownOn(kitchen).toEqual(['pending', 'cancelled']);
  // The older order is at index 1. Deleting it cancels and closes its row, and as it was finished
  // today it stays in the book.
  expect(kitchen.book().orders[1]).toMatchObject({ id: first, closed: true });
});

it('shows a parked order once it is taken up again, as the cart left it', async () => {
  const order = await placeOrder(counter, 'parked-1', 'abandoned');
  // Compared as text further down, so it has to be written just as the book gives it back.
  const scheduledTime = '2027-03-02T19:00:00+00:00';
  // The totals here are in whole units and the fee is in cents: 15 plus a fee of 300 cents makes
  // 18, which the book shows as 1800.
  await counter.orderService.finalizeRestoredOrderBeforePayment(
    order,
    [LINE, { ...LINE, quantity: 1 }],
    { subTotal: 15, tax: 0, total: 18 },
    null,
    null,
    null,
    {
      fulfillmentType: 'delivery',
      deliveryAddress: '1 Pier Rd',
      deliveryFeeCents: 300,
      customer: { name: 'Ann' },
      scheduledTime,
      targetStatus: 'pending',
    },
  );
  await shownOn(kitchen).toEqual(['pending']);
  expect(kitchen.book().deliveryOrders).toMatchObject([
    {
      customerName: 'Ann',
      customerAddress: '1 Pier Rd',
      deliveryFee: 300,
      fulfillmentTime: scheduledTime,
      totalAmount: 1800,
      items: [{ quantity: 2 }, { quantity: 1 }],
    },
  ]);
});

it('keeps orders of earlier days that are finished today, but none that are only filed away', async () => {
  const [finished, filed] = [await placeOrder(counter, 'old-1'), await placeOrder(counter, 'old-2')];
  await placeOrder(counter, 'old-3', 'abandoned');
  const { db } = await testBackend();
  // Makes all three orders two days old. The open ones must stay, since age alone takes nothing
  // out of the book.
  await db.query(`update orders set created_at = now() - interval '2 days' where business_id = $1`, [HARBOR]);
  await shownOn(kitchen).toEqual(['pending', 'pending']);

  await counter.orderService.updateOrderStatus(finished, 'done');
  // Closes the order without finishing it today, so belongsInBook turns it down.
  await counter.closeOrdersByIds({ orderIds: [filed] });
  // The parked order was never in the book, and cancelling it now must not bring it in.
  await counter.cancelSavedOrdersBefore({ createdBeforeIso: new Date().toISOString() });
  await shownOn(kitchen).toEqual(['done']);
  // Asks the backend again, as the answer must agree with what the live news left in the book.
  await kitchen.book().refreshOrders();
  expect(statusesIn(kitchen)).toEqual(['done']);
});

it('catches up with what happened while a tablet was cut off', async () => {
  const order = await placeOrder(counter, 'cut-1');
  await kitchen.book().refreshOrders();
  await shownOn(kitchen).toEqual(['pending']);
  await kitchen.supabase.realtime.disconnect();
  await placeOrder(counter, 'cut-2');
  // Whatever the counter's clock says.
  const longAgo = vi.spyOn(Date.prototype, 'toISOString').mockReturnValue('2020-01-01T00:00:00.000Z');
  // The counter now believes it is 2020. A change time taken from its clock would lie before the
  // kitchen's last sync, and the read of later changes would miss this update.
  await counter.updateOrderFields({ orderId: order, updates: { status: 'ready' } });
  // The kitchen formats the start of its own catch-up with toISOString, so the spy has to be gone
  // before it reconnects.
  longAgo.mockRestore();
  await shownOn(counter).toEqual(['pending', 'ready']);
  // Shows that the kitchen really was cut off; otherwise the catch-up below would prove nothing.
  expect(statusesIn(kitchen)).toEqual(['pending']);
  kitchen.supabase.realtime.connect();
  await shownOn(kitchen).toEqual(['pending', 'ready']);
});

it('catches up when a tablet renews a sign-in that had run out', async () => {
  const order = await placeOrder(counter, 'renewed-1');
  await shownOn(kitchen).toEqual(['pending']);
  await kitchen.book().refreshOrders();
  // The news of the order may lead to one more read, which must not bring its next status.
  await sleep(500);
  // A tablet that sleeps renews nothing by itself.
  await kitchen.supabase.auth.stopAutoRefresh();
  const heartbeat = vi.spyOn(kitchen.supabase.realtime, 'sendHeartbeat').mockResolvedValue();
  // Only Date jumps two hours ahead. Timers stay real, so polling goes on working.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 2 * 3600_000 });
  // The counter renews its own sign-in first, because it has to write the next status.
  await counter.supabase.auth.refreshSession();
  await counter.orderService.updateOrderStatus(order, 'ready');
  await shownOn(counter).toEqual(['ready']);
  expect(statusesIn(kitchen)).toEqual(['pending']);
  heartbeat.mockRestore();
  await kitchen.supabase.auth.refreshSession();
  await shownOn(kitchen).toEqual(['ready']);
});

it('notices within a minute what the service has not told, and hears from it again', async () => {
  kitchen.book().cleanup();
  // Faked before initialize, so that timers the book sets from here on can be moved forward. The
  // fake clock also runs along with real time, which keeps the polls going.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true });
  await kitchen.book().initialize(HARBOR, HARBOR);
  await expect.poll(() => kitchen.book().realtimeUnsubscribe?.isJoined()).toBe(true);
  (await testBackend()).realtime.forgetFeeds();
  await placeOrder(counter, 'untold-1');
  await sleep(500);
  expect(statusesIn(kitchen)).toEqual([]);

  // Twelve steps of five seconds make the minute.
  for (let seconds = 0; seconds < 60; seconds += 5) {
    vi.advanceTimersByTime(5000);
    // Heartbeats are answered meanwhile.
    await sleep(50);
  }
  await shownOn(kitchen).toEqual(['pending']);
  // The second order shows that the kitchen hears live news again and was not just helped by one
  // extra read.
  await placeOrder(counter, 'told-1');
  await shownOn(kitchen).toEqual(['pending', 'pending']);
});

it('never shows a late answer of the location that was left', async () => {
  await placeOrder(counter, 'left-1');
  await placeOrder(counter, 'left-2', 'pending', TERRACE);
  await shownOn(kitchen).toEqual(['pending']);
  const { faults } = await testBackend();
  // A load makes two reads side by side. Slowing two answers keeps it running while the tablet
  // changes location.
  faults.add({ kind: 'slow', target: 'orders', ms: 500, times: 2 });
  // Not awaited here, since the move has to happen while this load is still open.
  const late = kitchen.book().initialize(HARBOR, HARBOR, true);

  kitchen.setCurrentTenantScope({ businessId: HARBOR, locationId: TERRACE });
  const scopeVersion = kitchen.bumpScopeVersion();
  await kitchen.resetScopeCaches({ businessId: HARBOR, locationId: TERRACE, scopeVersion });
  expect(kitchen.book().orders).toEqual([]);
  // By now the late answer is in. Its scope has an old version and another location, so the book
  // must still be empty.
  await late;
  expect(kitchen.book().orders).toEqual([]);
  await kitchen.book().initialize(HARBOR, TERRACE);
  expect(kitchen.book().orders).toMatchObject([{ locationId: TERRACE }]);
});
