import { randomUUID } from 'node:crypto';
import { beforeAll, beforeEach, describe, expect, it, vi } from 'vitest';
import type { OrderView } from '../../app/services/orders/types';
import { cut, testBackend } from '../../local-backend/testing';
import {
  Cashier,
  grantRaisedHolds,
  HARBOR,
  letHoldExpire,
  openRestaurants,
  processorBooks,
  switchToTestMode,
} from '../../supabase/functions/tests/restaurant';
import { testTablet } from '../../test/testTablet';

const alert = vi.hoisted(() => vi.fn());
vi.mock('../../platform/alert', () => ({ showNativeAlert: alert }));

const { disk, startApp } = testTablet(async () => ({
  ...(await import('./orderActions')),
  ...(await import('./orderCancellation')),
  ...(await import('./orderRules')),
  ...(await import('../../app/services/checkout/paying/cancellation')),
  ...(await import('../../app/services/checkout/paying/capture')),
  ...(await import('../../app/services/checkout/paying/lateTip')),
  ...(await import('../../app/services/checkout/paying/leftCash')),
  ...(await import('../../app/services/OrderService')),
}));
let app: Awaited<ReturnType<typeof startApp>>;
let actions: InstanceType<(typeof app)['OrderActions']>;
/** Works at the same orders with another register. */
let colleague: Cashier;
const openCounter = vi.fn<() => void>();

beforeAll(async () => {
  await openRestaurants();
  await grantRaisedHolds(true);
  colleague = await Cashier.signIn(HARBOR);
  app = await startApp();
});
beforeEach(() => {
  actions = new app.OrderActions(openCounter);
  alert.mockReset();
  openCounter.mockReset();
  disk.delete('resumeOrder');
  app.hideToast();
});

const read = async (id: number) => (await app.orderService.getOrderById(id)) as OrderView;
const change = async (id: number, changes: string) =>
  (await testBackend()).db.query(`update public.orders set ${changes} where id = $1`, [id]);
const toast = () => app.useToastStore.getState().toast?.text;
const dialog = () => actions.store.getState().dialog;

async function placed(cents: number, changes = "status = 'ready'"): Promise<OrderView> {
  const id = await colleague.order(cents);
  await change(id, changes);
  return read(id);
}
const payInCash = ({ id }: OrderView, amount: number) =>
  colleague.call('checkout', { order_id: id, cash_payments: [{ amount }] }, randomUUID());
async function paidInCash(cents: number): Promise<OrderView> {
  const order = await placed(cents);
  await payInCash(order, cents);
  return read(order.id);
}
const placedForNothing = () => placed(1000, `status = 'ready', "subTotal" = 0, total = 0`);
const cash = (dollars: number) => [{ method: 'cash', amount: dollars, received: 20 } as never];

describe('an old row', () => {
  it('sends no cancelled dish to the kitchen', async () => {
    const order = await placed(1000, "status = 'pending'");
    await colleague.call('cancel', { order_id: order.id });
    await actions.changeStatus(order, 'in-process');
    expect(toast()).toBe(`Order ${order.orderCode} is now: Cancelled.`);
    expect(await read(order.id)).toMatchObject({ status: 'cancelled', closed: true });
  });

  it('completes no refunded order', async () => {
    const order = await paidInCash(1000);
    await colleague.call('cancel', { order_id: order.id });
    await actions.changeStatus(order, 'done');
    expect(toast()).toBe(`Order ${order.orderCode} is now: Cancelled.`);
    expect(await read(order.id)).toMatchObject({ status: 'cancelled', paymentStatus: 'refunded' });
  });

  it.each([
    ['paid', (order: OrderView) => payInCash(order, 1000), /is already paid/],
    ['cancelled', ({ id }: OrderView) => colleague.call('cancel', { order_id: id }), /is now: Cancelled/],
  ])('begins no payment of an order that was just %s', async (_what, meanwhile, text) => {
    const order = await placed(1000);
    await meanwhile(order);
    await actions.collectPayment(order);
    expect(toast()).toMatch(text);
    expect(dialog()).toBeNull();
  });
});

describe('an order that was filed away unpaid', () => {
  it('is open again once its guest has paid', async () => {
    const order = await placed(1000, "status = 'pending', closed = true");
    await actions.collectPayment(order);
    expect(dialog()).toMatchObject({ kind: 'payment', order: { id: order.id } });
    await actions.pay(order, cash(10));
    expect(await read(order.id)).toMatchObject({ status: 'pending', closed: false, paymentStatus: 'paid' });
  });

  it('can be taken back into the cart', async () => {
    await actions.restore(await placed(1000, "status = 'ready', closed = true"));
    expect(openCounter).toHaveBeenCalledOnce();
  });
});

describe('an order that the kitchen calls done', () => {
  it('is still to be paid', async () => {
    const order = await placed(1000, "status = 'done'");
    await actions.collectPayment(order);
    expect(dialog()).toMatchObject({ kind: 'payment', order: { id: order.id } });
    await actions.pay(order, cash(10));
    expect(await read(order.id)).toMatchObject({ status: 'done', paymentStatus: 'paid' });
  });

  it('is completed for the money that its card holds', async () => {
    const { order: id, intent } = await colleague.heldOrder(2000);
    await change(id, "status = 'done'");
    const order = await read(id);
    expect(app.nextStatusesOf(order)).toEqual(['done']);
    await actions.changeStatus(order, 'done');
    await actions.confirmTip(order, 0);
    expect(await processorBooks()).toContainEqual({ intent, held: 0, kept: 2000 });
    expect(app.nextStatusesOf(await read(id))).toBeNull();
  });
});

describe('completing', () => {
  /** A delivery that its driver has brought, paid by a card that is only held. */
  async function brought() {
    const { db } = await testBackend();
    const { order: id } = await colleague.heldOrder(2000);
    await change(id, "status = 'ready', fulfillment_type = 'delivery'");
    const { rows } = await db.query<{ id: number }>(
      `insert into public.driver_profiles (name, assigned_business_id) values ('Hanna Weiss', $1) returning id`,
      [HARBOR],
    );
    const call = async (name: string, parameters: object) => {
      const { data, error } = await colleague.client.rpc(name, parameters);
      if (error) throw new Error(error.message);
      return data;
    };
    const delivery = await call('assign_delivery_driver', { p_order_id: id, p_driver_id: rows[0]?.id });
    await call('update_delivery_status', { p_assignment_id: delivery.id, p_new_status: 'delivered' });
    return { id, settle: () => call('settle_driver_shift', { p_shift_id: delivery.shift_id }) };
  }

  it('says who is to get a tip by hand, since his shift is settled', async () => {
    const { id, settle } = await brought();
    await settle();
    await actions.confirmTip(await read(id), 4);
    await vi.waitFor(() =>
      expect(alert.mock.lastCall?.[1]).toMatch(/^The shift of Hanna Weiss is already settled.*: \$4\.00\.$/),
    );
  });

  it('has nobody pay a tip again that was settled with the shift before the answer came', async () => {
    const { id, settle } = await brought();
    await cut({ kind: 'lose-answer', target: 'functions/capture' });
    await actions.confirmTip(await read(id), 4);
    expect(await settle()).toMatchObject({ total_driver_tips_cents: 400 });
    await app.settlePendingCaptures();
    await app.tellLateTip(id, { charges: [{ capture_tip_cents: 400 }] });
    expect(alert).not.toHaveBeenCalled();
  });

  it('names the order whose card payment is still to be taken: by then another guest may be paying', async () => {
    const order = await read((await colleague.heldOrder(2000)).order);
    await cut({ kind: 'lose-answer', target: 'functions/capture' });
    await actions.confirmTip(order, 0);
    expect(toast()).toMatch(new RegExp(`^${order.orderCode}: The card payment is not captured yet`));
  });

  it('asks for the payment first, unless a driver collects it', async () => {
    const order = await placed(1000);
    await actions.changeStatus(order, 'done');
    expect(dialog()).toMatchObject({ kind: 'payment', order: { id: order.id } });
    const delivery = { ...order, fulfillment_type: 'delivery', driverProfileId: 1 };
    await actions.changeStatus(delivery, 'done');
    expect(await read(order.id)).toMatchObject({ status: 'done', closed: true });
  });

  it('asks for no tip that the card can’t be charged', async () => {
    await grantRaisedHolds(false);
    const order = await read((await colleague.heldOrder(2000)).order);
    await grantRaisedHolds(true);
    await actions.changeStatus(order, 'done');
    expect(dialog()).toBeNull();
    expect(await read(order.id)).toMatchObject({ status: 'done', paymentStatus: 'paid' });
  });

  it.each(['ready', 'done'])('collects the payment anew once the hold has expired (%s)', async (status) => {
    const { order: id, intent } = await colleague.heldOrder(2000);
    await change(id, `status = '${status}'`);
    await letHoldExpire(intent);
    vi.spyOn(console, 'error').mockImplementationOnce(() => {});
    await actions.confirmTip(await read(id), 0);
    expect(toast()).toContain('The card payment of $20.00 has expired');
    const order = await read(id);
    await actions.changeStatus(order, 'done');
    expect(dialog()).toMatchObject({ kind: 'payment', order: { id } });
    await actions.pay(order, cash(20));
    expect(await read(id)).toMatchObject({ status, paymentStatus: 'paid', totalAmount: 2000 });
  });

  it('has staff read of money that is missing while the rest pays the order, also after a lost answer', async () => {
    const id = await colleague.order(3000);
    const intent = await colleague.keyIn(2000);
    const tenders = {
      payments: [{ intent_id: intent, method: 'keyed-in', amount: 2000 }],
      cash_payments: [{ amount: 1000 }],
    };
    await colleague.call('checkout', { order_id: id, ...tenders }, randomUUID());
    await letHoldExpire(intent);
    await cut({ kind: 'lose-answer', target: 'functions/capture' });
    await actions.confirmTip(await read(id), 0);
    expect(await read(id)).toMatchObject({ status: 'done', closed: true });
    await app.settlePendingCaptures();
    expect(alert.mock.lastCall?.[1]).toContain('The card payment of $20.00 has expired');
    const order = await read(id);
    expect(order).toMatchObject({ closed: false, paymentStatus: 'paid' });
    await actions.changeStatus(order, 'done');
    expect(await read(id)).toMatchObject({ status: 'done', closed: true, amountPaid: 1000 });
  });

  it('adds a tip to the card that was typed in; refused, the order is where it was', async () => {
    const { order: id, intent } = await colleague.heldOrder(2000);
    await grantRaisedHolds(false);
    const refusing = await colleague.heldOrder(1000);
    await grantRaisedHolds(true);
    const order = await read(id);
    await actions.changeStatus(order, 'done');
    expect(dialog()).toMatchObject({ kind: 'tip' });
    await actions.confirmTip(order, 4);
    expect(toast()).toBe(`Order ${order.orderCode} finalized with $4.00 tip.`);
    expect(await processorBooks()).toContainEqual({ intent, held: 0, kept: 2400 });

    await change(refusing.order, "status = 'in-process'");
    vi.spyOn(console, 'error').mockImplementationOnce(() => {});
    await actions.confirmTip(await read(refusing.order), 4);
    expect(toast()).toContain("The tip can't be added");
    expect(await read(refusing.order)).toMatchObject({ status: 'in-process', closed: false });
  });
});

describe('an order that two registers complete', () => {
  async function asked(): Promise<OrderView> {
    const order = await read((await colleague.heldOrder(2000)).order);
    await actions.changeStatus(order, 'done');
    expect(dialog()).toMatchObject({ kind: 'tip', order: { id: order.id } });
    return order;
  }
  async function completeElsewhere({ id }: OrderView, tip_amount = 0): Promise<void> {
    await change(id, "status = 'done', closed = true");
    await colleague.call('capture', { order_id: id, tip_amount }, randomUUID());
  }

  it.each([
    [0, 'marked as done'],
    [200, 'finalized with $2.00 tip'],
  ])('has the tip of %i cents that was charged, whatever the second one asks for', async (cents, text) => {
    const order = await asked();
    await completeElsewhere(order, cents);
    await actions.confirmTip(order, 4.73);
    expect(toast()).toContain(text);
  });

  it('is no finished one when the other one has cancelled it', async () => {
    const order = await asked();
    const send = globalThis.fetch;
    const sent = vi.spyOn(globalThis, 'fetch').mockImplementation(async (to, init) => {
      if (typeof to === 'string' && to.endsWith('/capture')) {
        sent.mockRestore();
        await colleague.call('cancel', { order_id: order.id });
      }
      return send(to, init);
    });
    await actions.confirmTip(order, 0);
    expect(toast()).toBe(`Order ${order.orderCode} is now: Cancelled.`);
  });

  it('needs no answer about a tip any more', async () => {
    const order = await asked();
    actions.follow(await read(order.id));
    expect(dialog()).toMatchObject({ kind: 'tip' });
    await completeElsewhere(order);
    actions.follow(await read(order.id));
    expect(dialog()).toBeNull();
    expect(toast()).toBe(`Order ${order.orderCode} is now: Done.`);
  });
});

it.each([
  ['done', paidInCash],
  ['done', placedForNothing],
  ['ready', () => placed(1000, "status = 'in-process'")],
])('takes an order to "%s" though the first answer is lost', async (status, place) => {
  const order = await place(1000);
  await cut({ kind: 'lose-answer', target: 'orders' });
  await actions.changeStatus(order, status);
  expect(toast()).toBeUndefined();
  expect(await read(order.id)).toMatchObject({ status });
});

it('closes the details in which a step was taken, and none that were opened since', async () => {
  const selected = () => actions.store.getState().selectedId;
  const [order, other] = [await placed(1000, "status = 'pending'"), await placed(500)];
  actions.open(order);
  const step = actions.changeStatus(order, 'in-process');
  actions.open(other);
  await step;
  expect(selected()).toBe(other.id);
  const next = actions.changeStatus(other, 'in-process');
  actions.close();
  actions.open(other);
  await next;
  expect(selected()).toBe(other.id);
  await actions.changeStatus(await read(other.id), 'ready');
  expect(selected()).toBeNull();
});

it('takes cash for an order whose card fees came with a refused card', async () => {
  const fees = `status = 'pending', "serviceFee" = 30, processing_fee_cents = 20, total = 750`;
  const order = await placed(700, fees);
  await Promise.all([actions.collectPayment(order), actions.collectPayment(order)]);
  expect(dialog()).toMatchObject({ kind: 'payment' });
  await actions.pay(order, cash(7));
  expect(dialog()).toBeNull();
  expect(await read(order.id)).toMatchObject({ totalAmount: 700, paymentStatus: 'paid' });
});

it('completes without money what a discount has paid, though it carries a card fee', async () => {
  const order = await placed(700, `status = 'pending', discount = 700, "serviceFee" = 30, total = 30`);
  await actions.pay(order, []);
  expect(dialog()).toBeNull();
  const paid = await read(order.id);
  expect(paid).toMatchObject({ totalAmount: 0, paymentStatus: 'paid' });
  await actions.changeStatus(paid, 'done');
  expect(await read(order.id)).toMatchObject({ status: 'done', closed: true });
});

it('says that a test card pays nothing since the business takes real payments', async () => {
  const order = await placed(1000);
  const intent_id = await colleague.keyIn(1000);
  const stripeAccountId = `acct_${HARBOR}test`;
  await switchToTestMode(colleague, false);
  await actions.pay(order, [{ method: 'keyed-in', amount: 10, intent_id, stripeAccountId } as never]);
  await switchToTestMode(colleague, true);
  expect(toast()).toContain('charged in test mode');
  expect(await read(order.id)).toMatchObject({ paymentStatus: 'pending' });
});

it.each(['lose-request', 'refuse'] as const)('prints a receipt when nobody answers (%s)', async (kind) => {
  const order = await paidInCash(1000);
  await cut({ kind, target: 'orders' });
  await actions.printReceipt(order);
  expect(dialog()).toMatchObject({ kind: 'receipt', order: { id: order.id } });
});

describe('cancelling', () => {
  const cancel = (order: OrderView) => app.confirmOrderCancellationFlow(order, app.translate);

  it('finishes what got no answer, and names the cash of that once', async () => {
    const order = await paidInCash(365);
    await change(order.id, "status = 'done', closed = true");
    const done = await read(order.id);
    await cut({ kind: 'lose-answer', target: 'functions/cancel' });
    expect(await cancel(done)).toBeNull();
    expect(app.isCancellationUnanswered(order.id)).toBe(true);
    // The list has learned of it meanwhile.
    expect(await cancel(await read(order.id))).toMatchObject({
      paymentMethod: 'cash',
      originalStatus: 'done',
      finalStatus: 'cancelled',
      actionRequired: 'Please refund $3.65 in cash from the drawer.',
    });
    expect(await read(order.id)).toMatchObject({ is_returned: true });
    expect(await cancel(done)).toMatchObject({
      finalStatus: 'error',
      warning: expect.stringContaining('is already cancelled'),
    });
  });

  it.each([
    ['orders', 'orders'],
    ['functions/cancel', 'cancel'],
  ])(
    'names the cash once to staff who went on without an answer, also when they ask again (slow %s)',
    async (target, path) => {
      const [order, other] = [await paidInCash(715), await paidInCash(365)];
      await cut({ kind: 'lose-answer', target: 'functions/cancel', times: 2 });
      expect([await cancel(order), await cancel(other)]).toEqual([null, null]);
      const cancelled = await read(other.id);
      app.leaveCancellation(order.id);
      await app.tellLeftCash();
      const text = 'Please refund $7.15 in cash from the drawer.';
      expect(alert).toHaveBeenCalledExactlyOnceWith(order.orderCode, text, expect.anything());

      app.leaveCancellation(other.id);
      await cut({ kind: 'slow', target });
      const send = vi.spyOn(globalThis, 'fetch').mockClear();
      const telling = app.tellLeftCash();
      const asked = [expect.stringContaining(path), expect.anything()];
      await vi.waitFor(() => expect(send).toHaveBeenCalledWith(...asked));
      expect(await cancel(cancelled)).toMatchObject({ actionRequired: expect.stringContaining('$3.65') });
      await telling;
      expect(alert).toHaveBeenCalledOnce();
    },
  );

  it('names the cash of a refund that was booked only after staff had left and were told nothing yet', async () => {
    const order = await paidInCash(365);
    await change(order.id, "status = 'done', closed = true");
    await cut({ kind: 'lose-request', target: 'functions/cancel' });
    expect(await cancel(await read(order.id))).toBeNull();
    app.leaveCancellation(order.id);
    await app.tellLeftCash();
    expect(alert).not.toHaveBeenCalled();
    // The request arrives.
    const [{ key }] = await app.findLeftCancellations();
    await colleague.call('cancel', { order_id: order.id }, key);
    await app.tellLeftCash();
    await app.tellLeftCash();
    const text = 'Please refund $3.65 in cash from the drawer.';
    expect(alert).toHaveBeenCalledExactlyOnceWith(order.orderCode, text, expect.anything());
  });

  it('names the cash only once the next guest has the change', async () => {
    const order = await paidInCash(365);
    await cut({ kind: 'lose-answer', target: 'functions/cancel' });
    expect(await cancel(order)).toBeNull();
    app.leaveCancellation(order.id);
    const endChange = app.holdBackLeftCash();
    await app.tellLeftCash();
    expect(alert).not.toHaveBeenCalled();
    endChange();
    const text = 'Please refund $3.65 in cash from the drawer.';
    await vi.waitFor(() =>
      expect(alert).toHaveBeenCalledExactlyOnceWith(order.orderCode, text, expect.anything()),
    );
  });

  it('names once more after a restart what cash to hand out', async () => {
    const orders = [await paidInCash(365), await paidInCash(100)];
    await cut({ kind: 'lose-answer', target: 'functions/cancel' });
    expect(await cancel(orders[0])).toBeNull();
    await cut({ kind: 'lose-request', target: 'functions/cancel' });
    expect(await cancel(orders[1])).toBeNull();
    app = await startApp();
    await Promise.all([app.tellLeftCash(), app.tellLeftCash()]);
    await app.tellLeftCash();
    const text = 'Please refund $3.65 in cash from the drawer.';
    expect(alert).toHaveBeenCalledExactlyOnceWith(orders[0].orderCode, text, expect.anything());
    expect(await read(orders[1].id)).toMatchObject({ status: 'ready' });
  });

  it('names only the cash that has not gone back before', async () => {
    const order = await paidInCash(1700);
    await colleague.call('refund', { order_id: order.id, amount: 715 }, randomUUID());
    await cut({ kind: 'lose-answer', target: 'functions/cancel' });
    // This register has heard nothing of that refund.
    expect(await cancel(order)).toBeNull();
    expect(await cancel(await read(order.id))).toMatchObject({
      actionRequired: 'Please refund $9.85 in cash from the drawer.',
    });
  });

  it('promises no money that another register has just handed out', async () => {
    const order = await paidInCash(798);
    await colleague.call('cancel', { order_id: order.id });
    const audit = await cancel(order);
    expect(audit?.warning).toContain('is already cancelled');
    expect(audit).not.toHaveProperty('actionCompleted');
    expect(audit).not.toHaveProperty('actionRequired');
  });

  it('names the card that got its money back when another one is refused', async () => {
    const [lost, good] = [await colleague.payAtReader(1000), await colleague.payAtReader(500)];
    const { id } = await placed(1500);
    const payments = [lost, good].map((intent_id, place) => ({ intent_id, amount: place ? 500 : 1000 }));
    await colleague.call('checkout', { order_id: id, payments }, randomUUID());
    const order = await read(id);
    expect(order.paymentStatus).toBe('paid');
    await (await testBackend()).db.query('delete from payment_stand_in.intents where id = $1', [lost]);
    expect(await cancel(order)).toMatchObject({
      finalStatus: 'error',
      warning: expect.stringContaining('Action Failed'),
      actionCompleted: expect.stringMatching(/^Back on the card: \$5\.00 \(•••• 4242\)\./),
    });
  });

  it('releases a held card and closes an unpaid order alike', async () => {
    const { order, intent } = await colleague.heldOrder(2000);
    expect(await cancel(await read(order))).toMatchObject({
      paymentMethod: 'stripe',
      finalStatus: 'cancelled',
      actionCompleted: expect.stringContaining('hold was released'),
    });
    expect((await processorBooks()).filter((book) => book.intent === intent)).toEqual([]);
    expect(await cancel(await placed(500))).toMatchObject({
      paymentMethod: 'unpaid',
      finalStatus: 'cancelled',
    });
  });
});

describe('an order goes back into the cart', () => {
  const handedOver = (): object => JSON.parse(disk.get('resumeOrder') ?? 'null');

  it('with its own address, its time and the guest who has no customer record', async () => {
    const order = await placed(1000, `status = 'pending', fulfillment_type = 'delivery'`);
    const { db } = await testBackend();
    await db.query(
      `update public."orderFulfillment" set method = 'delivery', address = '"9 Ash St"', "fulfillmentTime" = $2,
         contact = '{"name": "Ann", "phone": "+18025550199"}' where order_id = $1`,
      [order.id, '2027-03-01T19:00:00Z'],
    );
    await Promise.all([actions.restore(order), actions.restore(order)]);
    expect(openCounter).toHaveBeenCalledOnce();
    expect(handedOver()).toMatchObject({
      orderId: order.id,
      items: [{ product: { name: 'Soup', price: 10 }, quantity: 1 }],
      customer: { name: 'Ann', phone: '+18025550199' },
      deliveryAddress: '9 Ash St',
      fulfillmentTime: expect.stringContaining('2027-03-01T19:00'),
    });
  });

  it('unless it was paid or has a discount; then nothing waits for the next guest', async () => {
    const order = await placed(1000);
    await payInCash(order, 1000);
    await actions.restore(order);
    await actions.restore(await placed(1000, "status = 'pending', discount = 100"));
    openCounter.mockImplementationOnce(() => {
      throw new Error('No such page');
    });
    vi.spyOn(console, 'warn').mockImplementationOnce(() => {});
    await actions.restore(await placed(1000));
    expect(openCounter).toHaveBeenCalledOnce();
    expect(handedOver()).toBeNull();
  });
});
