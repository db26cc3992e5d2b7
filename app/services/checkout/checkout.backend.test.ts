import { afterEach, beforeAll, beforeEach, describe, expect, it, vi } from 'vitest';
import type { Fault } from '../../../local-backend/faults';
import { cut, testBackend } from '../../../local-backend/testing';
import {
  Cashier,
  grantRaisedHolds,
  HARBOR,
  openRestaurants,
  processorBooks,
  SOUP,
} from '../../../supabase/functions/tests/restaurant';
import { CHECKOUT, CUTS, deleteOrders, readOrders } from '../../../supabase/functions/tests/sales';
import { testTablet } from '../../../test/testTablet';
import type { CashTenderInput } from './types';

const PRICE_WITH_TAX = 530;

const { disk, startApp } = testTablet(async () => ({
  ...(await import('../PaymentOrchestrator')),
  ...(await import('./placing/orderKey')),
  ...(await import('./paying/capture')),
  ...(await import('../../data/orders/writes')),
}));
let app: Awaited<ReturnType<typeof startApp>>;

async function chargeCart(
  received: number,
  cashPayments: CashTenderInput[] = [{ amount: PRICE_WITH_TAX, received, change: received - PRICE_WITH_TAX }],
) {
  const idempotencyKey = await app.claimOrderKey({ cashPayments });
  const orderPayload = app.buildPosOrderPayload({
    items: app.useCartStore.getState().cartItems,
    taxRate: 0.06,
    subTotalCents: 500,
    salesTaxCents: 30,
    totalCents: PRICE_WITH_TAX,
  });
  return app.processCheckout({ orderPayload, cashPayments, idempotencyKey });
}

const PAID = {
  status: 'pending',
  closed: false,
  payment_status: 'paid',
  total: PRICE_WITH_TAX,
  paid: PRICE_WITH_TAX,
  charges: 1,
};

beforeAll(async () => {
  await openRestaurants();
  app = await startApp();
});
beforeEach(async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  await deleteOrders();
  app.useCartStore.getState().clearCart();
  app.useCartStore.getState().addToCart(SOUP);
});
afterEach(async () => {
  (await testBackend()).faults.clear();
  vi.restoreAllMocks();
});

describe.each(CUTS)('a cash sale whose network is cut ($kind of $target)', (fault) => {
  it('is one paid order once it is charged again', async () => {
    await cut(fault);
    await expect(chargeCart(600)).rejects.toSatisfy(app.isNetworkError);
    expect(await chargeCart(600)).toMatchObject({ order: { status: 'pending', payment_status: 'paid' } });
    expect(await readOrders()).toMatchObject([PAID]);
  });

  it('is one paid order when the app ended meanwhile, whatever note the customer hands over now', async () => {
    await cut(fault);
    await expect(chargeCart(600)).rejects.toSatisfy(app.isNetworkError);
    app = await startApp();
    expect(app.useCartStore.getState().cartItems).toMatchObject([{ product: SOUP, quantity: 1 }]);
    await chargeCart(1000);
    expect(await readOrders()).toMatchObject([PAID]);
  });
});

it('never pays a cart twice when the cashier takes another tender after a lost answer', async () => {
  await cut({ kind: 'lose-answer', target: CHECKOUT });
  await expect(chargeCart(600)).rejects.toSatisfy(app.isNetworkError);
  const split = [{ amount: 500 }, { amount: 30 }];
  await expect(chargeCart(600, split)).rejects.toThrow('already paid');
  expect(await readOrders()).toMatchObject([PAID]);
});

it('parks a refused sale and pays the same order on the next try', async () => {
  await expect(chargeCart(600, [{ amount: 100 }])).rejects.toThrow('owed');
  expect(await readOrders()).toMatchObject([{ status: 'abandoned', charges: 0 }]);
  await chargeCart(600);
  expect(await readOrders()).toMatchObject([PAID]);
});

describe('completing an order whose card payment is held', () => {
  let cashier: Cashier;
  beforeAll(async () => {
    cashier = await Cashier.signIn(HARBOR);
    await grantRaisedHolds(true);
  });

  async function heldOrder() {
    const { order: orderId, transaction: transactionId, intent } = await cashier.heldOrder(2000);
    await app.updateOrderFields({ orderId, updates: { status: 'ready' } });
    const moneyOf = async () => (await processorBooks()).find((book) => book.intent === intent);
    return { orderId, transactionId, moneyOf };
  }
  const TAKEN = { held: 0, kept: 2000 };
  const HELD = { held: 2000, kept: 0 };
  const DONE = { status: 'done', closed: true };
  const READY = { status: 'ready', closed: false };

  it.each<[Fault, string, object, object]>([
    [{ kind: 'lose-request', target: 'orders' }, 'Network request failed', READY, HELD],
    [{ kind: 'lose-answer', target: 'orders' }, 'Network request failed', DONE, TAKEN],
    [{ kind: 'lose-request', target: 'functions/capture' }, 'not captured yet', DONE, TAKEN],
    [{ kind: 'lose-answer', target: 'functions/capture' }, 'not captured yet', DONE, TAKEN],
    [{ kind: 'refuse', target: 'functions/capture', status: 503 }, 'not captured yet', DONE, TAKEN],
  ])('ends well after a restart: %o', async (fault, message, order, money) => {
    const { moneyOf, ...held } = await heldOrder();
    await cut(fault);
    await expect(app.captureOrderPayment(held)).rejects.toThrow(message);

    app = await startApp();
    await app.settlePendingCaptures();
    expect(await readOrders()).toMatchObject([order]);
    expect(await moneyOf()).toMatchObject(money);
    expect([...disk.keys()].join()).not.toContain('capture');
  });

  it('opens the order again on a refusal, also when that comes late', async () => {
    const { moneyOf, orderId } = await heldOrder();
    const wrong = { orderId, transactionId: 999_999 };
    await expect(app.captureOrderPayment(wrong)).rejects.toThrow('Order not found');
    expect(await readOrders()).toMatchObject([READY]);

    await cut({ kind: 'lose-request', target: 'functions/capture' });
    await expect(app.captureOrderPayment(wrong)).rejects.toThrow('not captured yet');
    expect(await readOrders()).toMatchObject([DONE]);
    await app.settlePendingCaptures();
    expect(await readOrders()).toMatchObject([READY]);
    expect(await moneyOf()).toMatchObject(HELD);
  });

  it('captures once for two taps', async () => {
    const { moneyOf, ...held } = await heldOrder();
    await Promise.all([
      app.captureOrderPayment({ ...held, tipCents: 300 }),
      app.captureOrderPayment({ ...held, tipCents: 300 }),
    ]);
    expect(await moneyOf()).toMatchObject({ held: 0, kept: 2300 });
  });
});
