import { afterEach, beforeAll, beforeEach, describe, expect, it, vi } from 'vitest';
import { cut, signInTo, testBackend } from '../../../local-backend/testing';
import { HARBOR, openRestaurants, SOUP } from '../../../supabase/functions/tests/restaurant';
import { CHECKOUT, CREATE, CUTS, deleteOrders, readOrders } from '../../../supabase/functions/tests/sales';
import { testTablet } from '../../../test/testTablet';
import { takeBack } from '../../services/checkout/testing/takeBack';

const alert = vi.hoisted(() => vi.fn());
vi.mock('../../../platform/alert', () => ({ showNativeAlert: alert }));

const TOTALS = { subTotalCents: 500, salesTaxCents: 30, totalCents: 530 };

const { startApp } = testTablet(async () => ({
  ...(await import('../../store/useOfflineStore')),
  ...(await import('../../services/PaymentOrchestrator')),
  ...(await import('../../services/checkout/placing/orderKey')),
  ...(await import('../../services/checkout/takingBack/restoreOrder')),
  ...(await import('../../services/checkout/takingBack/resumeOrder')),
  ...(await import('../../../services/SavedService')),
  ...(await import('../../services/supabase/errors')),
  ...(await import('./connection')),
}));
let app: Awaited<ReturnType<typeof startApp>>;

const buildPayload = (status?: string) =>
  app.buildPosOrderPayload({
    ...TOTALS,
    status,
    items: app.useCartStore.getState().cartItems,
    taxRate: 0.06,
  });

const OPEN_AND_PAID = {
  status: 'pending',
  closed: false,
  payment_status: 'paid',
  total: 530,
  paid: 530,
  units: 1,
};

beforeAll(async () => {
  await openRestaurants();
  app = await startApp();
});
beforeEach(async () => {
  alert.mockReset();
  await deleteOrders();
  app.useOfflineStore.getState().clearQueue();
  app.useCartStore.getState().clearCart();
  app.useCartStore.getState().addToCart(SOUP);
});
afterEach(async () => (await testBackend()).faults.clear());

/** As the counter does it: what the network swallowed goes to the outbox, under the same key. */
async function sellForCash() {
  const cashPayments = [{ amount: 530, received: 600, change: 70 }];
  const idempotencyKey = await app.claimOrderKey({ cashPayments });
  const sale = { orderPayload: buildPayload(), cashPayments, idempotencyKey };
  await expect(app.processCheckout(sale)).rejects.toSatisfy(app.isUnanswered);
  await app.useOfflineStore.getState().enqueueOrder({ ...sale, mode: 'cash_paid' });
}

describe.each(CUTS)('a cash sale whose network is cut ($kind of $target)', (fault) => {
  it('is one paid order after a restart and another cut', async () => {
    await cut(fault);
    await sellForCash();
    app = await startApp();
    await cut(fault);
    expect(await app.triggerSync()).toEqual({ syncedCount: 0, remainingCount: 1 });
    expect(await app.triggerSync()).toEqual({ syncedCount: 1, remainingCount: 0 });
    expect(await readOrders()).toMatchObject([OPEN_AND_PAID]);
  });
});

it('keeps a cash sale that was refused from the saved orders until it is recorded', async () => {
  await cut({ kind: 'lose-request', target: CHECKOUT });
  await sellForCash();
  await cut({ kind: 'refuse', target: CHECKOUT, status: 500 });
  expect(await app.triggerSync()).toEqual({ syncedCount: 0, remainingCount: 1 });
  expect(await readOrders()).toMatchObject([{ status: 'draft' }]);
  await app.triggerSync();
  expect(await readOrders()).toMatchObject([OPEN_AND_PAID]);
});

it.each([
  ['refuse', 521],
  ['outage', 500],
] as const)('waits for a backend that is down, however long that takes (%s, %i)', async (kind, status) => {
  await cut({ kind, target: CHECKOUT, status, times: 5 });
  await sellForCash();
  for (let attempt = 0; attempt < 4; attempt += 1) await app.triggerSync();
  expect(app.useOfflineStore.getState().syncQueue).toMatchObject([{ retryCount: 0 }]);
  expect(await app.triggerSync()).toEqual({ syncedCount: 1, remainingCount: 0 });
});

describe('an order that was taken back into the cart', () => {
  /** The cart holds two soups, and there is no network to tell the backend. */
  async function changeOffline(mode: 'save_only' | 'pay_later', status: 'abandoned' | 'pending') {
    const { id } = await app.savedService[status === 'pending' ? 'savePayLaterOrder' : 'saveOrder']({
      items: [{ product: SOUP }],
    });
    app.useCartStore.getState().clearCart();
    await takeBack(app, id);
    app.useCartStore.getState().addToCart(SOUP);
    const orderPayload = {
      ...buildPayload(mode === 'save_only' ? 'abandoned' : 'pending'),
      delivery_fee: 300,
    };
    const idempotencyKey = await app.claimOrderKey();
    const cartTry = await app.claimTry(orderPayload, idempotencyKey);
    const order = { mode, orderPayload, idempotencyKey, cartTry, taxRate: 0.06, restoredOrderId: id };
    await app.useOfflineStore.getState().enqueueOrder(order);
    app.useCartStore.getState().clearCart();
    return id;
  }
  const REWRITE = 'rpc/rewrite_pos_order';

  it.each([
    ['stays in the kitchen when it is saved', 'save_only', 'pending', 'pending'],
    ['stays among the saved ones', 'save_only', 'abandoned', 'abandoned'],
    ['goes to the kitchen to be paid later', 'pay_later', 'abandoned', 'pending'],
  ] as const)('%s without a network', async (_, mode, before, after) => {
    await changeOffline(mode, before);
    await cut({ kind: 'lose-answer', target: REWRITE });
    expect(await app.triggerSync()).toEqual({ syncedCount: 0, remainingCount: 1 });
    expect(await app.triggerSync()).toEqual({ syncedCount: 1, remainingCount: 0 });
    expect(await readOrders()).toMatchObject([{ status: after, closed: false, units: 2 }]);
    expect(await app.savedService.getSavedOrders()).toHaveLength(after === 'abandoned' ? 1 : 0);
  });

  it('gets the dishes that either tablet has given it meanwhile, and staff are told', async () => {
    const id = await changeOffline('pay_later', 'pending');
    const { db } = await testBackend();
    await db.query(
      `insert into "orderItems" (order_id, name, quantity, price, "subTotal") values ($1, 'Bread', 3, 200, 600)`,
      [id],
    );
    await app.triggerSync();
    expect(await readOrders()).toMatchObject([{ units: 5, total: 1996 }]);
    expect(alert).toHaveBeenCalledWith('Order Has Changed', expect.stringMatching('both'), expect.anything());
  });

  const pay = (id: number) =>
    app.payExistingOrder({
      order: { id, business_id: HARBOR, location_id: HARBOR },
      cashPayments: [{ amount: 500 }],
    });

  it.each([
    // Its guest has paid for the way once.
    ['what it has not got', 'paid', 'pay_later', pay, { status: 'pending', units: 1, total: 530 }],
    [
      'all of it',
      'deleted',
      'save_only',
      (id: number) => app.savedService.deleteSavedOrder(id),
      { status: 'abandoned', units: 2 },
    ],
  ] as const)('leaves %s to a new order once another tablet has %s it', async (_, __, mode, end, rest) => {
    const id = await changeOffline(mode, 'abandoned');
    await end(id);
    await cut({ kind: 'lose-answer', target: CREATE });
    expect(await app.triggerSync()).toEqual({ syncedCount: 0, remainingCount: 1 });
    expect(await app.triggerSync()).toEqual({ syncedCount: 1, remainingCount: 0 });
    expect(await readOrders()).toMatchObject([{ id, units: 1 }, rest]);
    expect(alert).toHaveBeenCalledExactlyOnceWith(
      'Order Has Changed',
      expect.stringMatching(/no longer take are order #\d+ now/),
      expect.anything(),
    );
  });
});

it('counts an order and its cash for the day on which they were taken', async () => {
  await cut({ kind: 'lose-request' });
  await sellForCash();
  const yesterday = new Date(Date.now() - 86_400_000).toISOString();
  const { syncQueue } = app.useOfflineStore.getState();
  app.useOfflineStore.setState({ syncQueue: syncQueue.map((entry) => ({ ...entry, createdAt: yesterday })) });
  await app.triggerSync();
  const { db } = await testBackend();
  const { rows } = await db.query(
    `select o.created_at as ordered, c.created_at as paid
     from orders o join charges c on c.order_id = o.id where o.business_id = $1`,
    [HARBOR],
  );
  expect(rows).toEqual([{ ordered: new Date(yesterday), paid: new Date(yesterday) }]);
});

it("keeps an order while another business's staff are signed in", async () => {
  await cut({ kind: 'lose-request' });
  await sellForCash();
  await signInTo(app.supabase, 'cashier@market.test');
  for (let attempt = 0; attempt < 3; attempt += 1) await app.triggerSync();
  expect(app.useOfflineStore.getState().syncQueue).toMatchObject([{ retryCount: 0 }]);

  await signInTo(app.supabase, 'cashier@harbor.test');
  await app.triggerSync();
  expect(await readOrders()).toMatchObject([OPEN_AND_PAID]);
});
