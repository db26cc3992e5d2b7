import { deepStrictEqual } from 'node:assert';
import { randomUUID } from 'node:crypto';
import { afterEach, beforeAll, describe, expect, test } from 'vitest';
import { testBackend } from '../../../local-backend/testing';
import {
  Cashier,
  HARBOR,
  MARKET,
  dieBeforeRecording,
  failingAt,
  grantRaisedHolds,
  letHoldExpire,
  losingAnswersOf,
  losingRequestsTo,
  openRestaurants,
  processorBooks,
  refusingExpiredHold,
  refusingRepetitionsOf,
  registerBooks,
  switchToTestMode,
} from './restaurant';

let cashier: Cashier;
let stranger: Cashier;

beforeAll(async () => {
  await openRestaurants();
  cashier = await Cashier.signIn(HARBOR);
  stranger = await Cashier.signIn(MARKET);
});

// Whatever happened: no stray hold, no double charge, nothing shown as paid that was not taken.
afterEach(async () => {
  deepStrictEqual(await registerBooks(), await processorBooks());
});

const bookOf = async (intent: string) =>
  (await processorBooks()).find((entry) => entry.intent === intent) ?? { intent, held: 0, kept: 0 };

describe('checkout', () => {
  test('pays with cash, a typed card and a reader card with a tip', async () => {
    const order = await cashier.order(4000);
    const [typed, read] = [await cashier.keyIn(1000), await cashier.payAtReader(2000, 300)];
    const request = {
      order_id: order,
      payments: [
        { intent_id: typed, method: 'keyed-in', amount: 1000 },
        { intent_id: read, method: 'card-present', amount: 2300, tip_cents: 300 },
      ],
      cash_payments: [{ amount: 1000, received: 2000, change: 1000 }],
    };
    const { status, body } = await cashier.call('checkout', request, 'mixed');
    expect({ status, body }).toMatchObject({
      status: 200,
      body: { status: 'pending', total: 4300, tip: 300 },
    });
    expect(await bookOf(typed)).toMatchObject({ held: 1000, kept: 0 });
    expect(await bookOf(read)).toMatchObject({ held: 0, kept: 2300 });
  });

  test('takes no money only for an order that owes none', async () => {
    const pay = (order_id: number) => cashier.call('checkout', { order_id }, randomUUID());
    const tipped = await cashier.order(0);
    const { db } = await testBackend();
    await db.query('update public.orders set tip = 200, total = 200 where id = $1', [tipped]);
    expect(await pay(await cashier.order(0))).toMatchObject({
      status: 200,
      body: { payment_status: 'paid' },
    });
    for (const order of [tipped, await cashier.order(500)]) {
      expect(await pay(order)).toMatchObject({ status: 400 });
    }
  });

  test('asked again under one key, also at the same moment, it charges once', async () => {
    const request = {
      order_id: await cashier.order(1500),
      payments: [{ intent_id: await cashier.payAtReader(1500), method: 'card-present', amount: 1500 }],
    };
    const [first, second] = await Promise.all([
      cashier.call('checkout', request, 'double'),
      cashier.call('checkout', request, 'double'),
    ]);
    const third = await cashier.call('checkout', request, 'double');
    expect(first).toMatchObject({ status: 200, body: { charged: 1500 } });
    expect([second, third]).toEqual([first, first]);
  });

  test('ended before the order was paid, the repeated request finishes it', async () => {
    const request = {
      order_id: await cashier.order(1500),
      payments: [{ intent_id: await cashier.payAtReader(1500), method: 'card-present', amount: 1500 }],
    };
    await dieBeforeRecording(() => cashier.call('checkout', request, 'killed'));
    expect(await cashier.call('checkout', request, 'killed')).toMatchObject({
      status: 200,
      body: { payment_status: 'paid', charged: 1500 },
    });
  });

  test('a card payment is either released or pays the order', async () => {
    const order_id = await cashier.order(1000);
    const intent_id = await cashier.keyIn(1000);
    const payments = [{ intent_id, method: 'keyed-in', amount: 1000 }];
    const [paid, released] = await Promise.all([
      cashier.call('checkout', { order_id, payments }, randomUUID()),
      cashier.call('cancel', { intent_id }),
    ]);
    expect(paid.status === 200).not.toBe(released.status === 200);
  });

  test('takes no card payment that was released, never made or is another business’s', async () => {
    const order_id = await cashier.order(1000);
    const pay = (intent_id: string) =>
      cashier.call(
        'checkout',
        { order_id, payments: [{ intent_id, method: 'keyed-in', amount: 1000 }] },
        randomUUID(),
      );
    const released = await cashier.keyIn(1000);
    await cashier.call('cancel', { intent_id: released });
    const unpaid = await cashier.call('payment_intent', { amount: 1000 });
    const foreign = await stranger.keyIn(1000);
    for (const intent of [released, String(unpaid.body['intent_id']), foreign, 'pi_unknown']) {
      const { status, body } = await pay(intent);
      expect(status).toBeGreaterThanOrEqual(400);
      expect(status).toBeLessThan(500);
      expect(body['error']).toEqual(expect.any(String));
    }
    await stranger.call('cancel', { intent_id: foreign });
  });
});

test('a card that was charged in test mode pays nothing once the business is live', async () => {
  const order_id = await cashier.order(1000);
  const intent_id = await cashier.keyIn(1000);
  const payments = [{ intent_id, stripe_account_id: 'acct_9101test', method: 'keyed-in', amount: 1000 }];
  const pay = () => cashier.call('checkout', { order_id, payments }, randomUUID());
  await switchToTestMode(cashier, false);
  const refused = await pay();
  await switchToTestMode(cashier, true);
  expect(refused).toMatchObject({ status: 400, body: { error: expect.stringContaining('test mode') } });
  expect(await pay()).toMatchObject({ status: 200 });
});

describe('capture', () => {
  beforeAll(() => grantRaisedHolds(true));

  test('takes the held money and the tip once, whatever tip is given after a lost try', async () => {
    const { order, intent } = await cashier.heldOrder(2000);
    const capture = (tip_amount: number, key: string) =>
      cashier.call('capture', { order_id: order, tip_amount }, key);
    await dieBeforeRecording(() => capture(500, 'cap_1'));
    expect(await capture(300, 'cap_2')).toMatchObject({ status: 200 });
    expect(await capture(300, 'cap_2')).toMatchObject({ status: 200 });
    expect(await capture(300, 'cap_3')).toMatchObject({ status: 200 });
    expect(await bookOf(intent)).toMatchObject({ held: 0, kept: 2500 });
    const { data } = await cashier.client.from('orders').select('tip, total').eq('id', order).single();
    expect(data).toEqual({ tip: 500, total: 2500 });
  });

  test.each([
    ['the same', 'cap_two', 'cap_two'],
    ['a new', 'cap_early', 'cap_late'],
  ])(
    'under %s key finishes what failed at the second card, and takes the tip once',
    async (_case, firstKey, nextKey) => {
      const order_id = await cashier.order(3000);
      const [first, second] = [await cashier.keyIn(1000), await cashier.keyIn(2000)];
      const payments = [
        { intent_id: first, method: 'keyed-in', amount: 1000 },
        { intent_id: second, method: 'keyed-in', amount: 2000 },
      ];
      await cashier.call('checkout', { order_id, payments }, randomUUID());
      const capture = (key: string) => cashier.call('capture', { order_id, tip_amount: 300 }, key);
      const failed = await losingRequestsTo(`/${second}/capture`, () => capture(firstKey));
      expect(failed.body).toMatchObject({ code: 'NETWORK_ERROR' });
      expect(await capture(nextKey)).toMatchObject({ status: 200, body: { tip: 300, charged: 3300 } });
      expect(await bookOf(first)).toMatchObject({ held: 0, kept: 1300 });
      expect(await bookOf(second)).toMatchObject({ held: 0, kept: 2000 });
    },
  );

  test('two tablets complete an order at the same moment', async () => {
    const { order, intent } = await cashier.heldOrder(2000);
    const answers = await Promise.all(
      ['cap_a', 'cap_b'].map((key) => cashier.call('capture', { order_id: order }, key)),
    );
    expect(answers.map(({ status }) => status)).toEqual([200, 200]);
    expect(await bookOf(intent)).toMatchObject({ kept: 2000 });
  });

  test('a card that can’t take the tip keeps its hold', async () => {
    await grantRaisedHolds(false);
    const { order, intent } = await cashier.heldOrder(2000);
    const refused = await cashier.call('capture', { order_id: order, tip_amount: 500 }, randomUUID());
    expect(refused).toMatchObject({ status: 400, body: { error: expect.stringContaining('tip') } });
    expect(await bookOf(intent)).toMatchObject({ held: 2000 });
    expect(await cashier.call('capture', { order_id: order, tip_amount: 0 }, randomUUID())).toMatchObject({
      status: 200,
    });
    expect(await bookOf(intent)).toMatchObject({ kept: 2000 });
    await grantRaisedHolds(true);
  });

  test('that comes after the hold has expired leaves an order to be paid anew', async () => {
    const { order, intent } = await cashier.heldOrder(2000);
    await letHoldExpire(intent);
    const capture = () => cashier.call('capture', { order_id: order }, 'cap_expired');
    expect(await capture()).toMatchObject({
      status: 409,
      body: { error: expect.stringContaining('$20.00') },
    });
    // That answer got lost.
    expect(await capture()).toMatchObject({
      status: 400,
      body: { error: expect.stringContaining('expired') },
    });
    const payments = [{ intent_id: await cashier.keyIn(2000), method: 'keyed-in', amount: 2000 }];
    expect(await cashier.call('checkout', { order_id: order, payments }, randomUUID())).toMatchObject({
      body: { payment_status: 'requires_capture' },
    });
    expect(await cashier.call('capture', { order_id: order }, randomUUID())).toMatchObject({
      body: { payment_status: 'paid', charged: 2000 },
    });
  });

  test('gives a hold up that can no longer be taken, though it still stands', async () => {
    const { order, intent } = await cashier.heldOrder(2000);
    const capture = () => cashier.call('capture', { order_id: order }, 'cap_lapsed');
    expect(await refusingExpiredHold(`/${intent}/capture`, capture)).toMatchObject({
      status: 409,
      body: { error: expect.stringContaining('collect it again') },
    });
    expect(await bookOf(intent)).toMatchObject({ held: 0, kept: 0 });
  });

  test('takes the other card when the hold of one has expired, and says what is missing', async () => {
    const order_id = await cashier.order(3000);
    const [lost, good] = [await cashier.keyIn(1000), await cashier.keyIn(2000)];
    const payments = [
      { intent_id: lost, method: 'keyed-in', amount: 1000 },
      { intent_id: good, method: 'keyed-in', amount: 2000 },
    ];
    await cashier.call('checkout', { order_id, payments }, randomUUID());
    await letHoldExpire(lost);
    const capture = (key: string) => cashier.call('capture', { order_id }, key);
    const [refused, other] = await Promise.all([capture('cap_partly'), capture('cap_other_register')]);
    expect(other).toEqual(refused);
    expect(refused).toMatchObject({
      status: 409,
      body: { error: expect.stringMatching(/\$10\.00.*without this money/), code: 'PARTLY_UNPAID' },
    });
    // That answer got lost.
    expect(await capture('cap_partly')).toEqual(refused);
    expect(await capture('cap_knowing')).toMatchObject({ status: 200, body: { charged: 2000 } });
  });

  test('of less than was held is no refund', async () => {
    const { order, transaction, intent } = await cashier.heldOrder(2000);
    const capture = (tip_amount: number) =>
      cashier.call('capture', { order_id: order, tip_amount }, randomUUID());
    await losingRequestsTo(`/${intent}/capture`, () => capture(500));
    expect(await capture(300)).toMatchObject({
      body: { payment_status: 'paid', tip: 300, charged: 2300, charges: [{ refunded: 0 }] },
    });
    await cashier.call('refund', { order_id: order, transaction_id: transaction });
    expect(await bookOf(intent)).toMatchObject({ kept: 0 });
  });

  test('is no refusal while another register is at it', async () => {
    const { order, intent } = await cashier.heldOrder(2000);
    const capture = () => cashier.call('capture', { order_id: order }, 'cap_busy');
    const busy = await refusingRepetitionsOf(`/${intent}/capture`, capture);
    expect(busy).toMatchObject({ status: 200, body: { code: 'NETWORK_ERROR' } });
    expect(await capture()).toMatchObject({ status: 200, body: { payment_status: 'paid' } });
  });

  test('succeeds for an order paid in cash', async () => {
    const order_id = await cashier.order(1000);
    await cashier.call('checkout', { order_id, cash_payments: [{ amount: 1000 }] }, randomUUID());
    expect(await cashier.call('capture', { order_id }, randomUUID())).toMatchObject({ status: 200 });
  });
});

describe('cancel', () => {
  test.each(['keyIn', 'payAtReader'] as const)(
    'gives back a payment (%s) without an order, again and again',
    async (pay) => {
      const intent_id = await cashier[pay](1000);
      const refused = await stranger.call('cancel', { intent_id });
      expect(refused.status).toBeGreaterThanOrEqual(400);
      expect(await bookOf(intent_id)).not.toMatchObject({ held: 0, kept: 0 });
      const answers = await Promise.all([0, 1].map(() => cashier.call('cancel', { intent_id })));
      answers.push(await cashier.call('cancel', { intent_id }));
      expect(answers.map(({ status }) => status)).toEqual([200, 200, 200]);
      expect(await bookOf(intent_id)).toMatchObject({ held: 0, kept: 0 });
    },
  );

  test('leaves the payment of a recorded order alone unless the order is named', async () => {
    const { intent, order, transaction } = await cashier.heldOrder(1000);
    expect((await cashier.call('cancel', { intent_id: intent })).status).toBeGreaterThanOrEqual(400);
    expect(await bookOf(intent)).toMatchObject({ held: 1000 });
    const request = { intent_id: intent, order_id: order, transaction_id: transaction };
    await dieBeforeRecording(() => cashier.call('cancel', request));
    expect(await cashier.call('cancel', request)).toMatchObject({
      status: 200,
      body: { charges: [{ status: 'canceled', refunded: 0 }] },
    });
    expect(await bookOf(intent)).toMatchObject({ held: 0, kept: 0 });
  });

  test('releases a payment of the mode that was in force when it was made', async () => {
    const intent_id = await cashier.keyIn(1000);
    await switchToTestMode(cashier, false);
    const answer = await cashier.call('cancel', {
      intent_id,
      stripe_account_id: 'acct_9101test',
      test_mode: false,
    });
    await switchToTestMode(cashier, true);
    expect(answer).toMatchObject({ status: 200 });
  });
});

describe('refund', () => {
  async function takenOrder(cents: number) {
    const held = await cashier.heldOrder(cents);
    await cashier.call('capture', { order_id: held.order }, randomUUID());
    return held;
  }

  test('returns a part once, then the rest, and no more', async () => {
    const { order, transaction, intent } = await takenOrder(2000);
    const refund = (amount?: number) =>
      cashier.call('refund', { order_id: order, transaction_id: transaction, ...(amount && { amount }) });
    await Promise.all([refund(500), refund(500)]);
    expect(await bookOf(intent)).toMatchObject({ kept: 1500 });
    expect((await refund(1501)).status).toBe(400);
    await dieBeforeRecording(() => refund(600));
    expect(await refund(600)).toMatchObject({ status: 200 });
    expect(await bookOf(intent)).toMatchObject({ kept: 900 });
    expect(await refund()).toMatchObject({ status: 200 });
    expect((await refund()).status).toBeGreaterThanOrEqual(400);
    expect(await bookOf(intent)).toMatchObject({ kept: 0 });
  });

  test('is made once when the processor’s answer gets lost', async () => {
    const { order, transaction, intent } = await takenOrder(2000);
    const refund = () =>
      cashier.call('refund', { order_id: order, transaction_id: transaction, amount: 500 });
    const lost = await losingAnswersOf('/v1/refunds', refund);
    expect(lost).toMatchObject({ status: 200, body: { error: expect.any(String), code: 'NETWORK_ERROR' } });
    expect(await refund()).toMatchObject({ status: 200 });
    expect(await bookOf(intent)).toMatchObject({ kept: 1500 });
  });

  test.each([true, false])(
    'is made once when the processor remembers a failure of its own: done all the same %s',
    async (isDone) => {
      const { order, transaction, intent } = await takenOrder(2000);
      const request = { order_id: order, transaction_id: transaction, amount: 500 };
      const answer = await failingAt('/v1/refunds', isDone, () => cashier.call('refund', request));
      expect(answer).toMatchObject({ status: 200 });
      expect(await bookOf(intent)).toMatchObject({ kept: 1500 });
    },
  );

  test('refuses another business', async () => {
    const { order, transaction } = await takenOrder(1000);
    const request = { order_id: order, transaction_id: transaction };
    for (const body of [request, { ...request, business_id: HARBOR }]) {
      const { status } = await stranger.call('refund', body);
      expect(status).toBeGreaterThanOrEqual(400);
    }
  });
});
