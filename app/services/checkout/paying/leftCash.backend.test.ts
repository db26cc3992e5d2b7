import { randomUUID } from 'node:crypto';
import { afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { cut, testBackend } from '../../../../local-backend/testing';
import { Cashier, HARBOR, openRestaurants, SOUP } from '../../../../supabase/functions/tests/restaurant';
import { CHECKOUT, deleteOrders, readOrders } from '../../../../supabase/functions/tests/sales';
import { BadNetwork } from '../testing/badNetwork';
import { Register } from '../testing/register';

const alert = vi.hoisted(() => vi.fn());
vi.mock('../../../../platform/alert', () => ({ showNativeAlert: alert }));

const PAY = /functions\/v1\/checkout$/;
let colleague: Cashier;
let one: Register;
let two: Register;
let table: number;
let network: BadNetwork;

beforeAll(async () => {
  await openRestaurants();
  colleague = await Cashier.signIn(HARBOR);
  two = await Register.open();
});
beforeEach(async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  await deleteOrders();
  alert.mockReset();
  one = await Register.open();
  two.add(SOUP);
  await two.payLater();
  [{ id: table }] = await readOrders();
  network = new BadNetwork();
});
afterEach(async () => {
  (await testBackend()).faults.clear();
  vi.restoreAllMocks();
});

const NOBODY_KNOWS = /^Nobody knows yet .* Press "Process Payment" again before you give any money back\.$/;
const AFTER_ALL = /^Order #\d+ was paid in cash after all\. Received: \$50\.00\. To give back: \$44\.70\.$/;

const readTexts = () => alert.mock.calls.map(([, text]) => text);

it.each<[string, 'lostRequest' | 'lostAnswer' | 'late', () => Promise<unknown>, RegExp[]]>([
  ['was booked', 'lostAnswer', async () => {}, [AFTER_ALL]],
  [
    'was booked, and cancelled at another register since',
    'lostAnswer',
    () => colleague.call('cancel', { order_id: table }, randomUUID()),
    [AFTER_ALL],
  ],
  [
    'arrives late, after the next guest has paid without a network',
    'late',
    async () => {
      await one.leavePayment();
      network.isDown = true;
      one.add(SOUP);
      await one.pay();
      network.isDown = false;
      await network.deliver();
    },
    [AFTER_ALL],
  ],
  [
    'arrives late, just before money for the same order is refused',
    'late',
    async () => {
      await one.takeBack(table);
      await network.deliver();
      await one.pay('cash', 30);
    },
    [AFTER_ALL],
  ],
  [
    'never arrives, and another register takes the same money',
    'lostRequest',
    async () => {
      await one.leavePayment();
      await two.collect(table, 50);
    },
    [],
  ],
])('cash whose answer is missing %s', async (_, fate, goOn, told) => {
  network.fail(PAY, fate, 0);
  expect(await one.collect(table, 50)).toBe(false);
  await goOn();
  for (let look = 0; look < 2; look += 1) await one.leavePayment();
  expect(readTexts()).toEqual([NOBODY_KNOWS, ...told].map((text) => expect.stringMatching(text)));
  expect((await readOrders())[0]).toMatchObject({ paid: 530, charges: 1 });
});

it('is told at once to whoever reads that the order is already paid', async () => {
  network.fail(PAY, 'late', 0);
  await one.collect(table, 50);
  await one.leavePayment();
  await network.deliver();
  expect(await one.collect(table, 50)).toBe(false);
  expect(one.told).toMatch('already paid');
  await vi.waitFor(() =>
    expect(readTexts()).toEqual([NOBODY_KNOWS, AFTER_ALL].map((text) => expect.stringMatching(text))),
  );
});

it('is told after a restart, too, where the next try to pay the same cart has failed', async () => {
  one.add(SOUP);
  network.fail(PAY, 'cutOff', 0);
  await network.isCutOffIn(() => one.pay('cash', 50));
  await one.restart();
  network.fail(PAY, 'busy', 0);
  await one.pay('cash', 50);
  await one.leavePayment();
  expect(readTexts()).toEqual([expect.stringMatching(AFTER_ALL)]);
  expect(one.isCartEmpty).toBe(true);
});

it('says nothing while the next guest pays, and tells of both afterwards', async () => {
  two.add(SOUP);
  await two.payLater();
  const next = (await readOrders())[1].id;
  network.fail(PAY, 'lostAnswer', 0);
  await one.collect(table, 50);
  await cut({ kind: 'slow', target: CHECKOUT });
  network.fail(PAY, 'lostAnswer', 1);
  const asking = one.leavePayment();
  // It is being asked for when they begin.
  const asked = () => vi.mocked(fetch).mock.calls.filter(([address]) => PAY.test(address as string));
  await vi.waitFor(() => expect(asked()).toHaveLength(2));
  await one.collect(next, 40);
  await asking;
  expect(readTexts()).toEqual([NOBODY_KNOWS, NOBODY_KNOWS].map((text) => expect.stringMatching(text)));
  await one.leavePayment();
  expect(readTexts().slice(2)).toEqual([
    expect.stringContaining('Received: $50.00.'),
    expect.stringContaining('Received: $40.00.'),
  ]);
});
