import { setTimeout as sleep } from 'node:timers/promises';
import { afterAll, beforeAll, beforeEach, describe, expect, it, vi } from 'vitest';
import type { DriverShift } from '../../../app/data/types';
import { cut, testBackend } from '../../../local-backend/testing';
import {
  call,
  insert,
  letItBeEvening,
  openRestaurant,
  placeOrder,
  read,
  type Restaurant,
  workplace,
} from '../../../supabase/tests/restaurant';
import { testTablet } from '../../../test/testTablet';
import type { DispatchOrder } from '../board/dispatchOrder';

const { startApp } = testTablet(async () => ({
  ...(await import('../../../app/store/openAfter')),
  ...(await import('../../../app/store/useOrderStore')),
  ...(await import('../../../app/store/drivers/follower')),
  ...(await import('../board/board')),
  ...(await import('../board/boardState')),
  ...(await import('../board/deliveries')),
  ...(await import('./assign')),
  ...(await import('./change')),
  ...(await import('./delivery')),
  ...(await import('./printing')),
  ...(await import('./shifts')),
}));
let app: Awaited<ReturnType<typeof startApp>>;
let pier: Restaurant;
let hanna: number;
let marcus: number;
let sofia: number;
let closeFleet: () => void;

beforeAll(async () => {
  pier = await openRestaurant();
  await letItBeEvening(pier.location);
  const driver = { assigned_business_id: pier.business, status: 'available', compensation_type: 'fixed_fee' };
  hanna = await insert('driver_profiles', { ...driver, name: 'Hanna Weiss' });
  marcus = await insert('driver_profiles', { ...driver, name: 'Marcus Cole', base_hourly_cents: 900 });
  sofia = await insert('driver_profiles', { ...driver, name: 'Sofia Lind' });
  app = await startApp(workplace(pier));
  void app.useOrderStore.getState().initialize(pier.business, pier.location);
  closeFleet = app.openFleet(pier.business, pier.location);
  await vi.waitUntil(() => driverOf(marcus));
});
beforeEach(() => {
  app.startBoardAnew();
  app.hideToast();
});
afterAll(() => {
  app.useOrderStore.getState().cleanup();
  closeFleet();
});

const driverOf = (profile: number) => app.currentBoard().findDriver({ driverProfileId: profile });
const orderOf = (id: number) => app.currentBoard().ordersById.get(id);
const selected = () => app.useBoardState.getState().selectedOrders.map(({ id }) => id);
const toast = () => app.useToastStore.getState().toast;

/** Deliveries that the kitchen has released. */
async function released(count: number): Promise<number[]> {
  const { db } = await testBackend();
  const ids: number[] = [];
  for (let number = 0; number < count; number += 1) {
    ids.push(await placeOrder(pier, 1000, { fulfillment_type: 'delivery' }));
  }
  await db.query(`update public.orders set status = 'ready' where id = any ($1)`, [ids]);
  await vi.waitUntil(() => ids.every(orderOf));
  return ids;
}

async function sendOut(orders: readonly number[], driver: number) {
  for (const id of orders) app.toggleSelect(id);
  const fleetDriver = driverOf(driver);
  if (!fleetDriver) throw new Error('Not in the fleet');
  // Pressed twice.
  await Promise.all([app.assignOrdersToDriverFlow(fleetDriver), app.assignOrdersToDriverFlow(fleetDriver)]);
}

async function deliveriesOf(orders: readonly number[]) {
  const { db } = await testBackend();
  const { rows } = await db.query(
    'select driver_id, count(*)::integer from public.delivery_assignments where order_id = any ($1) group by 1',
    [orders],
  );
  return rows;
}

it.each(['lose-request', 'lose-answer'] as const)(
  'keeps an order selected whose dispatch ended with %s, names it whatever comes of the next drivers, and sends it out once',
  async (kind) => {
    const [next = 0, lost = 0, ...orders] = await released(5);
    const send = globalThis.fetch;
    let calls = 0;
    const counting = vi.spyOn(globalThis, 'fetch').mockImplementation(async (to, init) => {
      if (new Request(to).url.endsWith('/assign_delivery_driver') && (calls += 1) === 2) {
        await cut({ kind, target: 'rpc/assign_delivery_driver' });
      }
      return send(to, init);
    });
    const sending = sendOut(orders, hanna);
    await vi.waitUntil(toast);
    counting.mockRestore();
    expect(calls).toBe(3);
    expect(selected()).toEqual([orders[1]]);
    const { selectedOrders } = app.useBoardState.getState();
    const code = orderOf(orders[1] ?? 0)?.orderCode;
    // Nobody has time to read.
    const clock = vi.spyOn(performance, 'now').mockReturnValue(performance.now());
    app.startBoardAnew();
    await sendOut([next], sofia);
    expect(toast()?.text).toBe(
      `Dispatched 2 orders to Hanna Weiss; 1 failed: ${code}: there is no connection`,
    );
    await cut({ kind: 'lose-request', target: 'rpc/assign_delivery_driver' });
    await sendOut([lost], marcus);
    expect(toast()?.text).toBe(`${code}, ${orderOf(lost)?.orderCode}: There is no connection.`);
    clock.mockRestore();

    await sending;
    app.hideToast();
    app.setBoardState({ selectedOrders });
    await sendOut([], hanna);
    expect(toast()?.text).toBe('Dispatched 1 order to Hanna Weiss');
    expect(await deliveriesOf(orders)).toEqual([{ driver_id: hanna, count: 3 }]);
  },
);

it('leaves an order to the driver who has got it meanwhile', async () => {
  const [order = 0] = await released(1);
  app.toggleSelect(order);
  await call(pier.staff, 'assign_delivery_driver', { p_order_id: order, p_driver_id: hanna });
  // Whether or not the board shows it by now.
  await sendOut([], marcus);
  expect(toast()).toMatchObject({
    title: 'Dispatch Failed',
    text: `${orderOf(order)?.orderCode}: Hanna Weiss has got this order meanwhile.`,
  });
  expect(selected()).toEqual([]);
  expect(await deliveriesOf([order])).toEqual([{ driver_id: hanna, count: 1 }]);
  await vi.waitUntil(() => orderOf(order)?.driverName === 'Hanna Weiss');
});

it('selects no order again that was delivered meanwhile', async () => {
  const [order = 0] = await released(1);
  const send = globalThis.fetch;
  const overtaken = vi.spyOn(globalThis, 'fetch').mockImplementation(async (to, init) => {
    if (new Request(to).url.endsWith('/assign_delivery_driver')) {
      const { db } = await testBackend();
      await db.query(`update public.orders set status = 'done' where id = $1`, [order]);
      await vi.waitUntil(() => orderOf(order)?.dispatchStatus === 'delivered');
    }
    return send(to, init);
  });
  await sendOut([order], marcus);
  overtaken.mockRestore();
  expect(toast()?.title).toBe('Dispatch Failed');
  expect(selected()).toEqual([]);
});

async function openShiftOf(driver: number): Promise<number> {
  const { db } = await testBackend();
  const { rows } = await db.query<{ id: number }>(
    `select id from public.driver_shifts where driver_id = $1 and status = 'open'`,
    [driver],
  );
  return rows[0]?.id ?? 0;
}

it('delivers once, and settles at the amount that was confirmed', async () => {
  const orders = await released(2);
  await sendOut(orders, marcus);
  const id = await openShiftOf(marcus);
  const { db } = await testBackend();
  const anHourMore = () =>
    db.query(
      `update public.delivery_assignments set assigned_at = assigned_at - interval '1 hour' where shift_id = $1`,
      [id],
    );

  // The board's newest answer may still be on its way, here and below.
  await vi.waitUntil(() => orders.every((order) => orderOf(order)?.assignment));
  const onTheWay = orderOf(orders[0] ?? 0);
  if (!onTheWay) throw new Error('Not on the board');
  await Promise.all([app.markDeliveredFlow(onTheWay), app.markDeliveredFlow(onTheWay)]);
  const back = driverOf(marcus);
  if (!back) throw new Error('Not in the fleet');
  await vi.waitUntil(() => app.activeDeliveriesOfDriver(back).length === 1);
  app.requestReturn(back);
  const question = app.useBoardState.getState().confirmReturnDriver;
  expect(question?.deliveries).toHaveLength(1);
  await Promise.all([app.driverReturnFlow(back, question?.deliveries), app.driverReturnFlow(back)]);
  expect(toast()?.text).toBe('Marcus Cole returned (1 order marked delivered).');
  const { rows: charges } = await db.query('select amount from public.charges where order_id = any ($1)', [
    orders,
  ]);
  expect(charges).toEqual([{ amount: 1000 }, { amount: 1000 }]);

  await anHourMore();
  await app.requestSettle(await read('driver_shifts', id));
  const asked = app.useBoardState.getState().confirmSettleShift;
  if (!asked) throw new Error('Nobody asked');
  const counted = asked.shift;
  // 20.00 collected, 4.00 for each delivery and an hour's pay; slow tests take another cent's worth of time.
  expect(counted).toMatchObject({ net_settlement_cents: expect.closeTo(300, -1) });
  await anHourMore();
  await Promise.all([app.settleShiftFlow(asked), app.settleShiftFlow(asked)]);
  expect(toast()).toMatchObject({
    title: 'Shift Settled Successfully',
    text: `Collected $${(Number(counted.net_settlement_cents) / 100).toFixed(2)} from driver`,
  });
  const { net_settlement_cents } = counted;
  expect(await read('driver_shifts', id)).toMatchObject({ status: 'settled', net_settlement_cents });
});

it('names what was delivered for a card that is only held, before it settles', async () => {
  const orders = await released(2);
  const [held = 0] = orders;
  await sendOut(orders, hanna);
  await insert('charges', {
    order_id: held,
    business_id: pier.business,
    payment_method: 'keyed-in',
    amount: 1000,
    status: 'requires_capture',
  });
  const { db } = await testBackend();
  await db.query(`update public.orders set payment_status = 'requires_capture' where id = $1`, [held]);
  await db.query(`update public.delivery_assignments set status = 'delivered' where order_id = any ($1)`, [
    orders,
  ]);
  await vi.waitUntil(() => orders.every((id) => orderOf(id)?.dispatchStatus === 'delivered'));
  // The card comes with the order, not with its delivery.
  await vi.waitUntil(() => orderOf(held)?.paymentStatus === 'requires_capture');
  await app.requestSettle(await read('driver_shifts', await openShiftOf(hanna)));
  expect(app.useBoardState.getState().confirmSettleShift?.heldOrders).toMatchObject([{ id: held }]);
});

it('sends the next driver out before the one before is on his way', async () => {
  const [slow = 0, quick = 0] = await released(2);
  await cut({ kind: 'slow', target: 'rpc/assign_delivery_driver', ms: 300 });
  await Promise.all([sendOut([slow], hanna), sendOut([quick], marcus)]);
  expect(selected()).toEqual([]);
  expect(await deliveriesOf([slow])).toEqual([{ driver_id: hanna, count: 1 }]);
  expect(await deliveriesOf([quick])).toEqual([{ driver_id: marcus, count: 1 }]);
});

it('ticks off each of several orders, and names those that failed although the next ones succeed', async () => {
  const orders = await released(4);
  await sendOut(orders, hanna);
  await vi.waitUntil(() => orders.every((id) => orderOf(id)?.assignment));
  const tickOff = (id: number) => app.markDeliveredFlow(orderOf(id) as DispatchOrder);
  const lost = orders.slice(0, 2);
  const target = 'rpc/update_delivery_status';
  await cut({ kind: 'lose-request', target, times: 2 }, { kind: 'slow', target, ms: 300 });
  for (const id of lost) await tickOff(id);
  await Promise.all(orders.slice(2).map(tickOff));
  const codes = lost.map((id) => orderOf(id)?.orderCode).join(', ');
  expect(toast()).toMatchObject({
    title: 'Status Update Failed',
    text: `${codes}: There is no connection.`,
  });
  for (const id of lost.toReversed()) await tickOff(id);
  expect(toast()?.title).toBe('Order Delivered');
  await vi.waitUntil(() => orders.every((id) => orderOf(id)?.dispatchStatus === 'delivered'));
});

it('reads little while one delivery after the other is ticked off', async () => {
  const orders = await released(6);
  await sendOut(orders, hanna);
  await vi.waitUntil(() => orders.every((id) => orderOf(id)?.assignment));
  const requests = vi.spyOn(globalThis, 'fetch');
  await cut({ kind: 'slow', target: 'rpc/update_delivery_status', ms: 500, times: 6 });
  const ticks: Promise<void>[] = [];
  for (const id of orders) {
    ticks.push(app.markDeliveredFlow(orderOf(id) as DispatchOrder));
    await sleep(100);
  }
  await Promise.all(ticks);
  const reads = requests.mock.calls.filter(([, init]) => init?.method === 'GET');
  requests.mockRestore();
  expect(orders.map((id) => orderOf(id)?.dispatchStatus)).toEqual(orders.map(() => 'delivered'));
  expect(reads.length).toBeLessThan(20);
});

describe('the money of a shift changes hands once', () => {
  /** Somebody is asked to collect $16.00, after a delivery of $20.00 that pays $4.00. */
  async function askAbout(driver: number) {
    const [order = 0] = await released(1);
    await sendOut([order], driver);
    await vi.waitUntil(() => orderOf(order)?.assignment);
    const p_assignment_id = orderOf(order)?.assignment?.id;
    const delivered = { p_assignment_id, p_new_status: 'delivered', p_cash_collected_cents: 2000 };
    await call(pier.staff, 'update_delivery_status', delivered);
    await vi.waitUntil(() => orderOf(order)?.dispatchStatus === 'delivered');
    const shift = await read<DriverShift>('driver_shifts', await openShiftOf(driver));
    await app.requestSettle({ ...shift, driver: await read('driver_profiles', driver) });
    const asked = app.useBoardState.getState().confirmSettleShift;
    if (!asked) throw new Error('Nobody asked');
    return asked;
  }
  let courier: number;
  beforeEach(async () => {
    const more = { name: 'Ines Varga', compensation_type: 'fixed_fee', status: 'available' };
    courier = await insert('driver_profiles', { assigned_business_id: pier.business, ...more });
    await vi.waitUntil(() => driverOf(courier));
  });

  it('not again where another register has settled it', async () => {
    const asked = await askAbout(courier);
    await call(pier.staff, 'settle_driver_shift', { p_shift_id: asked.shift.id });
    await app.settleShiftFlow(asked);
    expect(toast()).toMatchObject({ kind: 'error', text: expect.stringContaining('already settled') });
  });

  const loseAnswers = (times: number) =>
    cut({ kind: 'lose-answer', target: 'rpc/settle_driver_shift', times });
  const collected = { kind: 'success', text: 'Ines Varga: Collected $16.00 from driver' };

  it('also when the answer was lost', async () => {
    const asked = await askAbout(courier);
    await loseAnswers(1);
    await app.settleShiftFlow(asked);
    expect(toast()).toMatchObject(collected);
  });

  it('also when somebody has to confirm again', async () => {
    const asked = await askAbout(courier);
    await loseAnswers(2);
    await app.settleShiftFlow(asked);
    expect(toast()?.text).toMatch(/^Ines Varga: There was no answer/);
    // The shift has left the list by now.
    app.endSettleQuestion(asked);
    expect(app.useBoardState.getState().confirmSettleShift).toBe(asked);
    await app.settleShiftFlow(asked);
    expect(toast()).toMatchObject(collected);
  });

  it('and nobody who has turned to something else is asked again', async () => {
    const asked = await askAbout(courier);
    await loseAnswers(2);
    const settled = app.settleShiftFlow(asked);
    app.giveUpAwaited();
    await settled;
    expect(toast()?.text).toMatch(/^Ines Varga: There was no answer/);
    expect(app.useBoardState.getState().confirmSettleShift).toBeNull();
  });
});

it('prints a statement of all deliveries of a shift, also on the next morning', async () => {
  const [order = 0] = await released(1);
  await sendOut([order], hanna);
  const { db } = await testBackend();
  await db.query(`update public.orders set status = 'done', closed = true where id = $1`, [order]);
  await db.transaction(async (tx) => {
    // Else the backend keeps the time at which the order was finished.
    await tx.exec('set local session_replication_role = replica');
    await tx.query(`update public.orders set finished_at = now() - interval '1 day' where id = $1`, [order]);
  });
  await app.useOrderStore.getState().refreshOrders();
  expect(orderOf(order)).toBeUndefined();

  await app.printDriverRapportFlow(await read('driver_shifts', await openShiftOf(hanna)));
  const { number } = await read<{ number: number }>('orders', order);
  const statement = app.useBoardState.getState().printedRapport?.job.plainTextPreview;
  expect(statement).toMatch(new RegExp(`^#${number} \\(CASH\\) +\\$10.00$`, 'm'));
});

it('saves only the amount that was changed here', async () => {
  await sendOut(await released(1), hanna);
  const { db } = await testBackend();
  const id = await openShiftOf(hanna);
  app.startLedgerEdit(await read('driver_shifts', id));
  const { ledgerEdit } = app.useBoardState.getState();
  if (!ledgerEdit) throw new Error('No editor');
  await db.query('update public.driver_shifts set cash_dropped_during_shift_cents = 2000 where id = $1', [
    id,
  ]);
  await app.saveShiftLedgerFlow(ledgerEdit);
  expect(toast()?.title).toBe('Shift Ledger Updated');
  await app.saveShiftLedgerFlow({ ...ledgerEdit, float: '.' });
  expect(toast()?.title).toBe('Invalid Amount');
  await app.saveShiftLedgerFlow({ ...ledgerEdit, float: '99999999999' });
  expect(toast()?.text).toBe('An amount can be $100000.00 at most.');
  await app.saveShiftLedgerFlow({ ...ledgerEdit, float: '12,50' });
  expect(await read('driver_shifts', id)).toMatchObject({
    starting_cash_float_cents: 1250,
    cash_dropped_during_shift_cents: 2000,
  });

  await db.query(`update public.driver_shifts set status = 'settled' where id = $1`, [id]);
  await app.saveShiftLedgerFlow({ ...ledgerEdit, float: '20' });
  expect(toast()?.text).toMatch(/^This shift is already settled/);
});

it('shows nothing any more of a change at the location that was left', async () => {
  const orders = await released(1);
  await cut({ kind: 'slow', target: 'rpc/assign_delivery_driver', ms: 300 });
  const sending = sendOut(orders, hanna);
  const scope = { businessId: pier.business, locationId: pier.location };
  await app.resetScopeCaches({ ...scope, scopeVersion: app.bumpScopeVersion() });
  await sending;
  expect([toast(), app.useRunningChanges.getState()]).toEqual([null, {}]);
  expect(await deliveriesOf(orders)).toEqual([{ driver_id: hanna, count: 1 }]);
});
