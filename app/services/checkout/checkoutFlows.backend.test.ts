import { afterEach, beforeAll, beforeEach, describe, expect, it, vi } from 'vitest';
import type { Fault } from '../../../local-backend/faults';
import { cut, testBackend } from '../../../local-backend/testing';
import { Cashier, HARBOR, openRestaurants, SOUP } from '../../../supabase/functions/tests/restaurant';
import { CHECKOUT, CREATE, deleteOrders, readOrders } from '../../../supabase/functions/tests/sales';
import { testTablet } from '../../../test/testTablet';
import type { OnPaid } from './paying/finishPayment';
import { takeBack } from './testing/takeBack';

const alert = vi.hoisted(() => vi.fn());
vi.mock('../../../platform/alert', () => ({ showNativeAlert: alert }));

const PLACE = {
  businessId: HARBOR,
  locationId: HARBOR,
  activeRestaurant: { id: HARBOR, business_id: HARBOR, name: 'Harbor' },
};
const CASH = { id: 1, method: 'cash', amount: 5.3, amountCents: 530, received: 6, change: 0.7 };

const { disk, startApp } = testTablet(async () => ({
  ...(await import('./takingBack/cancelOrder')),
  ...(await import('./changedOrder')),
  ...(await import('./paying/confirmPayment')),
  ...(await import('./paying/leftCash')),
  ...(await import('./placing/cartOrder')),
  ...(await import('./takingBack/restoreOrder')),
  ...(await import('./takingBack/resumeOrder')),
  ...(await import('./placing/saveOrder')),
  ...(await import('./placing/sendOrQueue')),
  ...(await import('../payments/openIntents')),
  ...(await import('../../store/useOfflineStore')),
  ...(await import('../../store/cart/persistence')),
  ...(await import('../../store/useOrderStore')),
  ...(await import('../../providers/network/connection')),
  ...(await import('../OrderService')),
  ...(await import('../../../services/SavedService')),
  ...(await import('../../../services/print/PrintService')),
}));
let app: Awaited<ReturnType<typeof startApp>>;

const onPaid = vi.fn<OnPaid>();

// What staff do with the cart of this moment.
const takeOrder = () => app.takeOrder(() => null);
const save = () => app.executeSaveOrder(takeOrder());
const payLater = () => app.executePayLaterOrder(takeOrder());
/** It is paid with 6.00 in cash unless told otherwise. */
const charge = (payment: object | null = CASH) =>
  app.executeConfirmPayment({
    order: takeOrder(),
    payments: payment ? [payment as never] : [],
    onPaid,
    onOrderChanged: () => {},
  });

const shown = () => app.useToastStore.getState().toast;
const isCartEmpty = () => app.useCartStore.getState().cartItems.length === 0;

const PAID = { status: 'pending', payment_status: 'paid', paid: 530, units: 1 };

function payAtTaxRate(taxRate: number) {
  app.useCartStore.setState({ taxRate });
  const { total, totalCents } = takeOrder();
  return charge({ ...CASH, amount: total, amountCents: totalCents });
}

/** An order of the given kind, taken back into the cart. */
async function resume(kind: 'saved' | 'payLater') {
  await (kind === 'saved' ? save() : payLater());
  const [{ id }] = await readOrders();
  await takeBack(app, id);
  return id;
}

beforeAll(async () => {
  await openRestaurants();
  app = await startApp();
});
beforeEach(async () => {
  vi.clearAllMocks();
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  await deleteOrders();
  app.setCurrentTenantScope(PLACE);
  app.useOfflineStore.getState().clearQueue();
  app.useCartStore.getState().clearCart();
  app.useCartStore.setState({ taxRate: 0.06 });
  app.useCartStore.getState().addToCart(SOUP);
});
afterEach(async () => {
  (await testBackend()).faults.clear();
  vi.restoreAllMocks();
});

it('records a cash sale and says what to give back', async () => {
  await charge();
  expect(await readOrders()).toMatchObject([PAID]);
  expect(onPaid).toHaveBeenCalledWith(
    expect.objectContaining({ totalCents: 530, receivedCents: 600, changeCents: 70 }),
  );
  expect(isCartEmpty()).toBe(true);
});

it('dates the receipt of a saved order to its sale', async () => {
  vi.spyOn(app.printService, 'loadSettings').mockResolvedValue({ autoPrint: true } as never);
  const print = vi.spyOn(app.printService, 'printOrderMarkup').mockResolvedValue({ success: true } as never);
  await resume('saved');
  const { db } = await testBackend();
  await db.exec(`update orders set created_at = now() - interval '1 day' where business_id = ${HARBOR}`);
  await charge();
  await vi.waitFor(() => expect(print).toHaveBeenCalled());
  const [{ createdAt }] = print.mock.lastCall as [{ createdAt: string }];
  expect(Date.now() - Date.parse(createdAt)).toBeLessThan(60_000);
});

describe.each(['comes late', 'is lost'])('an order whose location is left before the answer %s', (answer) => {
  /** Does it after the backend has created the order. */
  function beforeAnswer(leave: () => Promise<void>) {
    const send = globalThis.fetch;
    vi.spyOn(globalThis, 'fetch').mockImplementationOnce(async (to, init) => {
      const response = await send(to, init);
      await leave();
      if (answer === 'is lost') throw new TypeError('Network request failed');
      return response;
    });
  }

  it.each([
    ['paid', () => charge()],
    ['saved', save],
    ['sent to the kitchen', payLater],
  ])('is %s once, and the next location keeps its cart', async (_, act) => {
    beforeAnswer(async () => {
      expect(await readOrders()).toHaveLength(1);
      await app.resetScopeCaches({ businessId: HARBOR, locationId: HARBOR + 1 });
      app.setCurrentTenantScope({ locationId: HARBOR + 1 });
      app.useCartStore.getState().addToCart(SOUP);
    });
    await act();
    expect(isCartEmpty()).toBe(false);
    await app.triggerSync();
    expect(await readOrders()).toMatchObject([{ units: 1 }]);
  });
});

it('merges an order that others have changed after its location was left, which keeps the next cart as it is', async () => {
  const orderId = await resume('payLater');
  const { client } = await Cashier.signIn(HARBOR);
  const theirs = { item_id: HARBOR, name: 'Soup', price: 500, instructions: 'theirs' };
  await client.rpc('replace_order_items', { p_order_id: orderId, p_items: [{ item_id: HARBOR }, theirs] });
  app.useCartStore.getState().addToCart(SOUP, [], 'mine');
  const send = globalThis.fetch;
  vi.spyOn(globalThis, 'fetch').mockImplementationOnce(async (to, init) => {
    const response = await send(to, init);
    await app.resetScopeCaches({ businessId: HARBOR, locationId: HARBOR + 1 });
    app.setCurrentTenantScope({ locationId: HARBOR + 1 });
    app.useCartStore.getState().addToCart(SOUP, [], 'next');
    return response;
  });
  await payLater();
  expect(app.useCartStore.getState().cartItems).toMatchObject([{ instructions: 'next' }]);
  await app.triggerSync();
  expect(await readOrders()).toMatchObject([{ id: orderId, units: 3 }]);
});

it('sells the new dishes of an order that was paid elsewhere after the session here ended without an answer', async () => {
  const orderId = await resume('payLater');
  app.useCartStore.getState().addToCart(SOUP);
  vi.spyOn(globalThis, 'fetch').mockImplementationOnce(async () => {
    await app.resetScopeCaches();
    throw new TypeError('Network request failed');
  });
  await payLater();
  const cashier = await Cashier.signIn(HARBOR);
  await cashier.call('checkout', { order_id: orderId, cash_payments: [{ amount: 530 }] }, 'elsewhere');
  await app.triggerSync();
  expect(await readOrders()).toMatchObject([PAID, { status: 'pending', payment_status: null, units: 1 }]);
});

it.each([
  ['forgetting the order that it was taken back from', 'order-store', []],
  ['keeping its order for the network', 'offline-sync-queue', [{ kind: 'lose-request', times: 9 }]],
] as const)(
  'finds no cart that has left when the app ended right after %s',
  async (_, lastWritten, faults) => {
    if (lastWritten === 'order-store') await resume('payLater');
    await cut(...faults);
    const write = disk.set.bind(disk);
    let hasEnded = false;
    const set = vi.spyOn(disk, 'set').mockImplementation((key, text) => {
      if (!hasEnded) write(key, text);
      hasEnded ||= key === lastWritten;
      return disk;
    });
    await payLater();
    await app.flushAllCartPersistence();
    set.mockRestore();
    app = await startApp();
    await app.takeUpQueue();
    expect(isCartEmpty()).toBe(true);
  },
);

it('never takes a failure after the payment for a failed payment', async () => {
  vi.spyOn(app.useOrderStore.getState(), 'upsertOrder').mockImplementation(() => {
    throw new Error('The book is closed');
  });
  await charge();
  expect(shown()).toMatchObject({ kind: 'success' });
  expect(isCartEmpty()).toBe(true);
});

it.each([
  ['a cash sale opens it', { ip: '10.0.0.9', autoOpenCashDrawer: true }, CASH, 1],
  ['unless the location opens it by hand', { ip: '10.0.0.9', autoOpenCashDrawer: false }, CASH, 0],
  ['or has no printer to send the pulse to', { ip: '', autoOpenCashDrawer: true }, CASH, 0],
])('the cash drawer, without a receipt: %s', async (_, settings, payment, pulses) => {
  const load = vi
    .spyOn(app.printService, 'loadSettings')
    .mockResolvedValue({ autoPrint: false, ...settings } as never);
  const open = vi.spyOn(app.printService, 'openCashDrawer').mockResolvedValue({ success: true } as never);
  await charge(payment);
  await vi.waitFor(() => expect(load).toHaveResolved());
  expect(open).toHaveBeenCalledTimes(pulses);
});

describe.each<Fault>([
  { kind: 'lose-request', target: CREATE },
  { kind: 'lose-answer', target: CHECKOUT },
  // The network is there, but nobody behind the backend's gateway.
  { kind: 'refuse', target: CREATE, status: 521 },
  { kind: 'refuse', target: CHECKOUT, status: 504 },
  { kind: 'outage', target: CREATE, status: 400 },
  { kind: 'outage', target: CHECKOUT, status: 500 },
  { kind: 'halve-answer', target: CREATE },
  { kind: 'halve-answer', target: CHECKOUT },
])('when nobody answers ($kind of $target)', (fault) => {
  it('a cash sale of a new order goes on as always, and is one paid order afterwards', async () => {
    vi.spyOn(app.printService, 'loadSettings').mockResolvedValue({ autoPrint: true } as never);
    const print = vi
      .spyOn(app.printService, 'printOrderMarkup')
      .mockResolvedValue({ success: true } as never);
    await cut(fault);
    await charge();
    expect(shown()).toMatchObject({ kind: 'info', title: 'Saved Offline' });
    expect(isCartEmpty()).toBe(true);
    expect(onPaid).toHaveBeenCalledWith(
      expect.objectContaining({ orderCode: '', totalCents: 530, changeCents: 70 }),
    );
    const unnumbered = expect.objectContaining({ orderNumber: null });
    await vi.waitFor(() => expect(print).toHaveBeenCalledWith(unnumbered, expect.anything()));
    const [receipt] = print.mock.lastCall ?? [{}];
    const { markup, rawPaymentMethod } = app.buildOrderReceiptMarkup(receipt, null);
    expect(app.stripMarkupToPlainText(markup)).toMatch(
      /ORDER \(PICKUP\)[^]*PAID[^]*Soup[^]*\$5\.30[^]*\$6\.00/,
    );
    expect(rawPaymentMethod).toBe('cash');
    await app.triggerSync();
    expect(await readOrders()).toMatchObject([PAID]);
  });

  it('an order of nothing is completed all the same', async () => {
    app.useCartStore.getState().clearCart();
    app.useCartStore.getState().addToCart({ ...SOUP, price: 0 });
    await cut(fault);
    await charge(null);
    expect(isCartEmpty()).toBe(true);
    await app.triggerSync();
    expect(await readOrders()).toMatchObject([{ status: 'pending', payment_status: 'paid', charges: 0 }]);
  });
});

it('lets one sale in five minutes find out that nobody answers, as long as it waits', async () => {
  const sell = async () => {
    app.useCartStore.getState().clearCart();
    app.useCartStore.getState().addToCart(SOUP);
    await charge();
    return shown()?.title;
  };
  await cut({ kind: 'lose-request', target: CREATE });
  expect(await sell()).toBe('Saved Offline');
  const ask = vi.spyOn(globalThis, 'fetch');
  expect(await sell()).toBe('Saved Offline');
  expect(ask).not.toHaveBeenCalled();

  const later = performance.now() + 300_000;
  const clock = vi.spyOn(performance, 'now').mockReturnValue(later);
  expect(await sell()).not.toBe('Saved Offline');
  clock.mockRestore();
  // Both go on waiting, but somebody has answered.
  await cut({ kind: 'refuse', target: CHECKOUT, status: 500, times: 2 });
  await app.triggerSync();
  expect(await sell()).not.toBe('Saved Offline');
  await app.triggerSync();
  expect(await readOrders()).toMatchObject([PAID, PAID, PAID, PAID]);
});

it('still sends unpaid orders to the kitchen while only payments get no answer', async () => {
  const next = (act: () => Promise<unknown>) => {
    app.useCartStore.getState().clearCart();
    app.useCartStore.getState().addToCart(SOUP);
    return act();
  };
  await cut({ kind: 'lose-request', target: CHECKOUT, times: 2 });
  await next(charge);
  const ask = vi.spyOn(globalThis, 'fetch');
  await next(charge);
  expect(ask).not.toHaveBeenCalled();
  const [waiting, atOnce] = [{ status: 'draft' }, { status: 'pending', payment_status: null }];
  await next(payLater);
  expect(await readOrders()).toMatchObject([waiting, atOnce]);

  // One that waits after all goes past them, which tells nothing about payments.
  await cut({ kind: 'lose-request', target: CREATE });
  await next(payLater);
  expect(await app.triggerSync()).toEqual({ syncedCount: 1, remainingCount: 2 });
  ask.mockClear();
  await next(charge);
  expect(ask).not.toHaveBeenCalled();
  expect(await app.triggerSync()).toEqual({ syncedCount: 3, remainingCount: 0 });
  expect(await readOrders()).toMatchObject([PAID, atOnce, atOnce, PAID, PAID]);

  // Where both were down and the database is back first, no guest waits for a payment again.
  await cut({ kind: 'lose-request', target: CREATE });
  await next(charge);
  await next(payLater);
  await cut({ kind: 'lose-request', target: CHECKOUT });
  expect(await app.triggerSync()).toEqual({ syncedCount: 1, remainingCount: 1 });
  ask.mockClear();
  await next(charge);
  expect(ask).not.toHaveBeenCalled();
});

describe('a cart whose payment was refused', () => {
  beforeEach(async () => {
    await cut({ kind: 'refuse', target: CHECKOUT, status: 409 });
    await charge();
  });

  it.each([
    ['saved', save, { status: 'abandoned' }],
    ['paid later', payLater, { status: 'pending', payment_status: null }],
    ['paid once its tax rate is another', () => payAtTaxRate(0.1), { ...PAID, paid: 550 }],
  ])('is one order when it is %s', async (_, act, order) => {
    expect(shown()).toMatchObject({ title: 'Payment Failed' });
    await act();
    expect(shown()).toMatchObject({ kind: 'success' });
    expect(await readOrders()).toMatchObject([order]);
  });

  it.each([
    ['charged', () => charge(), PAID],
    ['saved', save, { status: 'abandoned' }],
  ])('is a new order when it is %s after others have deleted it', async (_, act, order) => {
    const [{ id }] = await readOrders();
    await app.savedService.deleteSavedOrder(id);
    await act();
    expect(shown()).toMatchObject({ kind: 'success' });
    expect(await readOrders()).toMatchObject([{ status: 'cancelled' }, order]);
  });

  it.each([
    ['goes with its last dish', false, { status: 'cancelled', closed: true }],
    ['stays when another register has changed it since', true, { status: 'abandoned', closed: false }],
  ])('%s', async (_, isChanged, order) => {
    const [{ id }] = await readOrders();
    const { db } = await testBackend();
    if (isChanged) {
      await db.query(
        `insert into "orderItems" (order_id, name, quantity, price) values ($1, 'Tea', 1, 200)`,
        [id],
      );
    }
    const { cartItems, removeItem } = app.useCartStore.getState();
    await app.takeOut(() => removeItem(cartItems[0].id));
    expect(await readOrders()).toMatchObject([order]);
  });
});

it('undoes no work of the kitchen when an order that it has got already is sent again', async () => {
  await cut({ kind: 'lose-answer', target: CREATE });
  await payLater();
  expect(shown()).toMatchObject({ title: 'Saved Offline' });
  await (await testBackend()).db.exec(`update orders set status = 'ready' where business_id = ${HARBOR}`);
  await app.triggerSync();
  expect(app.useOfflineStore.getState().getQueueSize()).toBe(0);
  expect(await readOrders()).toMatchObject([{ status: 'ready' }]);
});

it('keeps the cart and the tenders when a sale can be put neither online nor on disk', async () => {
  await cut({ kind: 'lose-request' });
  vi.spyOn(disk, 'set').mockImplementation(() => {
    throw new Error('Disk full');
  });
  await charge();
  expect(shown()?.text).toMatch(/could not be stored on this device/);
  expect(isCartEmpty()).toBe(false);
  expect(onPaid).not.toHaveBeenCalled();
});

it('sends what a full device can not keep, though the last cart got no answer', async () => {
  await cut({ kind: 'lose-request', target: CREATE });
  await charge();
  app.useCartStore.getState().addToCart(SOUP);
  const write = vi.spyOn(disk, 'set').mockImplementation(() => {
    throw new Error('Disk full');
  });
  await charge();
  expect(shown()).toMatchObject({ kind: 'success' });
  expect(await readOrders()).toMatchObject([PAID]);
  write.mockRestore();
  expect(await app.triggerSync()).toEqual({ syncedCount: 1, remainingCount: 0 });
  expect(await readOrders()).toMatchObject([PAID, PAID]);
});

describe('a card sale whose answer got lost when the app ended', () => {
  const CARD = { id: 1, method: 'card-present', amount: 5.3, baseAmountCents: 530, amountCents: 530 };

  /** The card is charged, the order may be recorded, and the cart of the next start looks unpaid. */
  async function chargeAndEnd(fault: Fault) {
    const cashier = await Cashier.signIn(HARBOR);
    const intentId = await cashier.payAtReader(530);
    const stripeAccountId = `acct_${HARBOR}test`;
    await app.rememberIntent({ intentId, stripeAccountId, amountCents: 530 });
    await cut(fault);
    await charge({ ...CARD, intent_id: intentId });
    app = await startApp();
    expect(isCartEmpty()).toBe(false);
  }

  it('is settled before its cart can be charged again', async () => {
    await chargeAndEnd({ kind: 'lose-answer', target: CHECKOUT });
    await cut({ kind: 'lose-request', times: 9 });
    expect(await app.settleCart(() => {})).toBe(false);
    expect(alert).toHaveBeenLastCalledWith('Card Payment Not Settled', expect.anything(), expect.anything());
    expect(isCartEmpty()).toBe(false);

    (await testBackend()).faults.clear();
    expect(await app.settleCart(() => {})).toBe(false);
    expect(alert).toHaveBeenLastCalledWith('Already Paid', expect.stringMatching('empty'), expect.anything());
    expect(isCartEmpty()).toBe(true);
    expect(await readOrders()).toMatchObject([PAID]);
  });

  it('gives the money back when it never arrived, and lets the cart be charged', async () => {
    await chargeAndEnd({ kind: 'lose-request', target: CHECKOUT });
    expect(await app.settleCart(() => {})).toBe(true);
    expect(alert).toHaveBeenLastCalledWith('Card Payment Given Back', expect.anything(), expect.anything());
  });
});

describe('a cash sale whose answer the app did not live to read', () => {
  /** The app ends while it waits. */
  async function chargeAndEnd(isSent: boolean) {
    const send = globalThis.fetch;
    const isStuck = new Promise<void>((stop) => {
      vi.spyOn(globalThis, 'fetch').mockImplementation(async (to, init) => {
        if (!(typeof to === 'string' && to.endsWith('/checkout'))) return send(to, init);
        if (isSent) await send(to, init);
        stop();
        return new Promise(() => {});
      });
    });
    void charge();
    await isStuck;
    vi.mocked(globalThis.fetch).mockRestore();
    app = await startApp();
    expect(isCartEmpty()).toBe(false);
  }

  it('tells once what to give back, and empties the cart', async () => {
    // The key of the second way to pay is not that of the cart.
    await cut({ kind: 'refuse', target: CHECKOUT, status: 409 });
    await charge({ ...CASH, amountCents: 529 });
    await chargeAndEnd(true);
    await Promise.all([app.tellLeftCash(), app.tellLeftCash()]);
    await app.tellLeftCash();
    const text = expect.stringMatching(
      /^Order #\d+ was paid .* Received: \$6\.00\. To give back: \$0\.70\.$/,
    );
    expect(alert).toHaveBeenCalledExactlyOnceWith('Already Paid', text, expect.anything());
    expect(isCartEmpty()).toBe(true);
  });

  it('leaves what was added since in the cart', async () => {
    await chargeAndEnd(true);
    app.useCartStore.getState().addToCart(SOUP);
    await app.tellLeftCash();
    expect(alert).toHaveBeenCalledOnce();
    expect(isCartEmpty()).toBe(false);
  });

  it('says nothing of one that never arrived', async () => {
    await chargeAndEnd(false);
    await app.tellLeftCash();
    expect(alert).not.toHaveBeenCalled();
    await charge();
    expect(await readOrders()).toMatchObject([PAID]);
    app = await startApp();
    await app.tellLeftCash();
    expect(alert).not.toHaveBeenCalled();
  });
});

describe.each(['saved', 'payLater'] as const)('an order (%s) that was taken back', (kind) => {
  it('is changed and paid, with the time that it got in the cart', async () => {
    await resume(kind);
    const { addToCart, setOrderTiming, setFulfillmentTime } = app.useCartStore.getState();
    addToCart(SOUP);
    setOrderTiming('later');
    setFulfillmentTime('2031-05-06T17:30:00.000Z');
    await charge({ ...CASH, amount: 10.6, amountCents: 1060 });
    const scheduled = new Date('2031-05-06T17:30:00.000Z');
    expect(await readOrders()).toMatchObject([{ ...PAID, paid: 1060, units: 2, scheduled_time: scheduled }]);
  });

  it('is paid once when only the answer got lost', async () => {
    const id = await resume(kind);
    await cut({ kind: 'lose-answer', target: CHECKOUT });
    await charge();
    const text = expect.stringContaining('Press "Process Payment" again');
    expect(alert).toHaveBeenCalledExactlyOnceWith('No Answer Yet', text, expect.anything());
    expect(isCartEmpty()).toBe(false);

    await payLater();
    expect(shown()?.text).toMatch(/^Order #\d+ is already paid\.$/);
    await save();
    expect(shown()?.text).toMatch('already paid');
    await app.cancelRestoredOrderInBackground(id);
    await charge();
    expect(shown()).toMatchObject({ kind: 'success' });
    expect(isCartEmpty()).toBe(true);
    expect(await readOrders()).toMatchObject([PAID]);
  });

  it('is cancelled, or staff learn by its number that it is not', async () => {
    const id = await resume(kind);
    app.useCartStore.setState({ resumedOrder: { id, number: 42 } });
    await cut({ kind: 'lose-request', target: 'orders' });
    await app.cancelRestoredOrderInBackground(id);
    const text = expect.stringMatching(/^Order #42 still stands/);
    expect(shown()).toMatchObject({ kind: 'error', title: 'Order Not Cancelled', text });
    await app.cancelRestoredOrderInBackground(id);
    expect(await readOrders()).toMatchObject([{ status: 'cancelled', closed: true }]);
  });

  it.each([
    ['paid', "payment_status = 'paid'", /already paid/],
    ['cancelled', "status = 'cancelled'", /is now: Cancelled/],
  ])('is not charged once another register has %s it', async (what, change, text) => {
    await resume(kind);
    expect(await app.reviewCartOrder(takeOrder())).toBe(true);
    await (await testBackend()).db.exec(`update orders set ${change} where business_id = ${HARBOR}`);
    expect(await app.reviewCartOrder(takeOrder())).toBe(false);
    expect(shown()?.text).toMatch(text);

    // What is in the cart of a cancelled order can still be sold.
    await charge();
    expect(await readOrders()).toMatchObject(what === 'paid' ? [{ paid: null }] : [{ paid: null }, PAID]);
  });
});

describe.each([
  ['filed away', 'closed = true', { status: 'pending' }],
  ['called done by the kitchen', "status = 'done'", { status: 'done' }],
  ['filed away after the kitchen was done', "status = 'done', closed = true", { status: 'done' }],
])('an order that is %s while it is in a cart', (_, change, expected) => {
  beforeEach(async () => {
    await resume('payLater');
    await (await testBackend()).db.exec(`update orders set ${change} where business_id = ${HARBOR}`);
  });

  it('is paid, and open again', async () => {
    expect(await app.reviewCartOrder(takeOrder())).toBe(true);
    await charge();
    expect(await readOrders()).toMatchObject([{ ...PAID, ...expected, closed: false }]);
  });

  it('is sent with more dishes, for the kitchen to see', async () => {
    app.useCartStore.getState().addToCart(SOUP);
    await payLater();
    expect(await readOrders()).toMatchObject([{ status: 'pending', units: 2, closed: false }]);
  });
});
