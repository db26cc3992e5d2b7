import { afterAll, afterEach, beforeAll, beforeEach, describe, expect, it, vi } from 'vitest';
import type { Fault } from '../../../local-backend/faults';
import { cut, signInTo, testBackend } from '../../../local-backend/testing';
import { HARBOR, openRestaurants, SOUP } from '../../../supabase/functions/tests/restaurant';

const { storage } = await vi.hoisted(async () =>
  (await import('../../../test/deviceStorage')).deviceStorage(),
);
vi.mock('../../../platform/storage', () => ({ storage }));
vi.mock('../../../platform/network', () => ({ getNetworkState: async () => ({ isConnected: true }) }));
// An ended app's timers go on here: on a busy machine it sent its order anew after the next test had deleted that.
vi.mock('../../utils/retryTimer');

const TOTALS = { subTotalCents: 500, salesTaxCents: 30, totalCents: 530 };

/** The register as a start of the app loads it, with what the last run left on disk. */
async function startApp() {
  vi.resetModules();
  const app = {
    ...(await import('../../services/supabase/client')),
    ...(await import('../../store/cart/store')),
    ...(await import('../../store/useOfflineStore')),
    ...(await import('../../services/PaymentOrchestrator')),
    ...(await import('../../services/checkout/actionKeys')),
    ...(await import('../../utils/authStorage')),
    ...(await import('../../../services/SavedService')),
    ...(await import('./connection')),
  };
  await vi.waitFor(() => expect(app.useCartStore.persist.hasHydrated()).toBe(true));
  app.setCurrentTenantScope({ businessId: HARBOR, locationId: HARBOR });
  return app;
}
let app: Awaited<ReturnType<typeof startApp>>;

async function readOrders() {
  const { db } = await testBackend();
  const { rows } = await db.query(
    `select o.status, o.closed, o.payment_status, sum(c.amount)::int as paid
     from orders o left join charges c on c.order_id = o.id group by o.id order by o.id`,
  );
  return rows;
}

const buildPayload = (status?: string) =>
  app.buildPosOrderPayload({
    ...TOTALS,
    status,
    items: app.useCartStore.getState().cartItems,
    taxRate: 0.06,
  });

const CREATE = 'rpc/create_pos_order_idempotent';
const CHECKOUT = 'functions/checkout';
const OPEN_AND_PAID = { status: 'pending', closed: false, payment_status: 'paid', paid: 530 };
const SAVED = { status: 'abandoned', closed: false };
const CANCELLED = { status: 'cancelled', closed: true };

beforeAll(async () => {
  await openRestaurants();
  vi.stubEnv('EXPO_PUBLIC_SUPABASE_URL', (await testBackend()).url);
  app = await startApp();
  await signInTo(app.supabase, 'cashier@harbor.test');
});
beforeEach(async () => {
  await (await testBackend()).db.exec('delete from charges; delete from orders');
  app.useCartStore.getState().clearCart();
  app.useCartStore.getState().addToCart(SOUP);
});
afterEach(async () => (await testBackend()).faults.clear());
afterAll(async () => {
  vi.unstubAllEnvs();
});

/** As the counter does it: what the network swallowed goes to the outbox, under the same key. */
async function sellForCash() {
  const cashPayments = [{ amount: 530, received: 600, change: 70 }];
  const idempotencyKey = await app.claimActionKey('charge', { cashPayments });
  const sale = { orderPayload: buildPayload(), cashPayments, idempotencyKey };
  await expect(app.processCheckout(sale)).rejects.toSatisfy(app.isNetworkError);
  await app.useOfflineStore.getState().enqueueOrder({ ...sale, mode: 'cash_paid' });
}

describe.each<Fault>([
  { kind: 'lose-request', target: CREATE },
  { kind: 'lose-answer', target: CREATE },
  { kind: 'lose-request', target: CHECKOUT },
  { kind: 'lose-answer', target: CHECKOUT },
])('a cash sale whose network is cut ($kind of $target)', (fault) => {
  it('is one paid order after a restart and another cut', async () => {
    await cut(fault);
    await sellForCash();
    app = await startApp();
    await cut(fault);
    expect(await app.triggerSync()).toEqual({ syncedCount: 0, remainingCount: 1 });
    expect(await app.triggerSync()).toEqual({ syncedCount: 1, remainingCount: 0 });
    expect(await readOrders()).toEqual([OPEN_AND_PAID]);
  });
});

it('keeps a cash sale that was refused from the saved orders until it is recorded', async () => {
  await cut({ kind: 'lose-request', target: CHECKOUT });
  await sellForCash();
  await cut({ kind: 'refuse', target: CHECKOUT, status: 500 });
  expect(await app.triggerSync()).toEqual({ syncedCount: 0, remainingCount: 1 });
  expect(await readOrders()).toMatchObject([{ status: 'draft' }]);
  await app.triggerSync();
  expect(await readOrders()).toEqual([OPEN_AND_PAID]);
});

describe('a saved order that was resumed and saved without a network', () => {
  async function saveAgainOffline(mode: 'save_only' | 'pay_later') {
    const { id } = await app.savedService.saveOrder({ items: [{ product: SOUP }], totals: { total: 5.3 } });
    app.useCartStore.getState().loadResumedOrder({ items: app.useCartStore.getState().cartItems });
    await app.useOfflineStore.getState().enqueueOrder({
      mode,
      orderPayload: buildPayload(mode === 'save_only' ? 'abandoned' : 'pending'),
      idempotencyKey: await app.claimActionKey('save'),
      restoredOrderId: id,
    });
    return id;
  }

  it.each([
    ['save_only', SAVED],
    ['pay_later', { status: 'pending', closed: false }],
  ] as const)('stands once (%s), also when the old one takes two tries to go', async (mode, order) => {
    await saveAgainOffline(mode);
    await cut({ kind: 'lose-request', target: 'orders' });
    expect(await app.triggerSync()).toEqual({ syncedCount: 0, remainingCount: 1 });
    expect(await app.triggerSync()).toEqual({ syncedCount: 1, remainingCount: 0 });
    expect(await readOrders()).toMatchObject([CANCELLED, order]);
    expect(await app.savedService.getSavedOrders()).toHaveLength(mode === 'save_only' ? 1 : 0);
  });

  it('stays when another tablet has taken its money', async () => {
    const id = await saveAgainOffline('save_only');
    const cashPayments = [{ amount: 500 }];
    await app.payExistingOrder({ order: { id, business_id: HARBOR, location_id: HARBOR }, cashPayments });
    await app.triggerSync();
    expect(await readOrders()).toMatchObject([{ status: 'pending', payment_status: 'paid' }, SAVED]);
  });
});

it("keeps an order while another business's staff are signed in", async () => {
  await cut({ kind: 'lose-request' });
  await sellForCash();
  await signInTo(app.supabase, 'cashier@market.test');
  for (let attempt = 0; attempt < 3; attempt += 1) await app.triggerSync();
  expect(app.useOfflineStore.getState().syncQueue).toMatchObject([{ retryCount: 0 }]);

  await signInTo(app.supabase, 'cashier@harbor.test');
  await app.triggerSync();
  expect(await readOrders()).toEqual([OPEN_AND_PAID]);
});
