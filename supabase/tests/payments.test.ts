import { randomUUID } from 'node:crypto';
import { beforeAll, describe, expect, test } from 'vitest';
import { testBackend } from '../../local-backend/testing';
import { call, insert, openRestaurant, placeOrder, read, type Restaurant } from './restaurant';

interface Card {
  intent_id: string;
  method: string;
  amount: number;
  tip_cents?: number;
}

let harbor: Restaurant;

beforeAll(async () => {
  harbor = await openRestaurant();
});

const card = (amount: number, method = 'card-present', tip_cents = 0): Card => ({
  intent_id: `pi_${randomUUID()}`,
  method,
  amount,
  tip_cents,
});
const cash = (amount: number) => [{ amount, received: amount + 100, change: 100 }];
/** What the processor says of a card as the register sent it. */
const report = ({ intent_id, method, amount }: Card, more: object = {}) => ({
  intent_id,
  status: method === 'keyed-in' ? 'requires_capture' : 'succeeded',
  amount,
  refunded: 0,
  ...more,
});

const step = (name: string, p_request: object, results: object = {}, p_key: string | null = randomUUID()) =>
  call(null, name, { p_user_id: harbor.staff, p_request, p_key, ...results });
const begin = (request: object, key?: string) => step('pos_begin_checkout', request, {}, key);
const record = (request: object, cards: object[] = [], key?: string) =>
  step('pos_record_checkout', request, { p_card_payments: cards }, key);

/** Pays an order with these cards and the rest in cash. */
async function paidOrder(cents: number, cards: Card[]) {
  const order_id = await placeOrder(harbor, cents);
  const rest = cards.reduce((left, { amount }) => left - amount, cents);
  const request = { order_id, payments: cards, cash_payments: rest > 0 ? cash(rest) : [] };
  await record(
    request,
    cards.map((each) => report(each)),
  );
  return order_id;
}

describe('checkout', () => {
  const fees = { serviceFee: 50, processing_fee_cents: 40, tip: 200 };
  const asked = { service_fee_cents: 50, processing_fee_cents: 40 };

  // The order costs 1000 and tax 60, delivery 300, discount 100.
  test.each<[string, object, object, number]>([
    ['written by the cart', fees, { ...asked, tip_cents: 200 }, 1550],
    ['written by the cart, the tip with the card', fees, asked, 1550],
    ['not written yet', {}, { ...asked, tip_cents: 200 }, 1550],
    ['on top of those of an order placed online', { serviceFee: 20, tip: 100 }, asked, 1670],
    ['none, for an order placed online', { serviceFee: 20, tip: 100 }, {}, 1380],
    ['none, where an earlier attempt left its tip', { tip: 500 }, {}, 1260],
  ])('computes the total anew, with fees %s', async (_case, written, request, total) => {
    const amounts = { salesTax: 60, delivery_fee: 300, discount: 100, status: 'abandoned', ...written };
    const order_id = await placeOrder(harbor, 1000, amounts);
    const { db } = await testBackend();
    await db.query('update public.orders set total = 1 where id = $1', [order_id]);
    const tip = 'service_fee_cents' in request ? 200 : 0;
    const paid = tip ? { payments: [card(total, 'card-present', tip)] } : { cash_payments: cash(total) };
    const body = { order_id, ...paid, ...request };
    await expect(begin(body)).resolves.toMatchObject({ intents: expect.any(Array) });
    const cards = 'payments' in paid ? (paid.payments ?? []).map((each) => report(each)) : [];
    expect(await record(body, cards)).toMatchObject({
      status: 'pending',
      payment_status: 'paid',
      total,
      charged: total,
    });
    expect(await read('orders', order_id)).toMatchObject({ total, closed: false });
  });

  test('one key settles one order once', async () => {
    const order_id = await placeOrder(harbor, 900);
    const request = { order_id, cash_payments: cash(900) };
    const [first, second] = await Promise.all([record(request, [], 'once'), record(request, [], 'once')]);
    expect(first).toMatchObject({
      payment_method: 'cash',
      charges: [{ payment_method: 'cash', status: 'succeeded', data: { received_cents: 1000 } }],
    });
    expect(second).toEqual(first);
    expect(await begin(request, 'once')).toEqual({ answer: first });
    await expect(begin(request, 'another key')).rejects.toThrow(/already paid/);
    // A second card under the first one's key must not look as if it had been needed.
    await expect(begin({ order_id, payments: [card(900)] }, 'once')).rejects.toThrow(/already paid/);
    const other = { order_id: await placeOrder(harbor, 900), cash_payments: cash(900) };
    await expect(begin(other, 'once')).rejects.toThrow(/another order/);
  });

  test.each<[string, (order_id: number) => object, RegExp]>([
    ['too little', () => ({ cash_payments: cash(999) }), /\$9.99.*\$10.00/],
    ['too much', () => ({ cash_payments: cash(1001) }), /\$10.01/],
    ['nothing', () => ({}), /\$0.00/],
    ['less than nothing', () => ({ cash_payments: [{ amount: 1200 }, { amount: -200 }] }), /amount/],
    ['half a cent', () => ({ cash_payments: [{ amount: 999.5 }, { amount: 0.5 }] }), /amount/],
    ['a negative tip', () => ({ cash_payments: cash(900), tip_cents: -100 }), /tip_cents/],
    ['a card without its payment', () => ({ payments: [{ amount: 1000 }] }), /card payment/],
    ['an order of others', () => ({ order_id: 99_999_999 }), /not found/],
    ['a transaction of others', () => ({ transaction_id: 99_999_999, order_id: null }), /not found/],
  ])('refuses %s', async (_case, request, message) => {
    const order_id = await placeOrder(harbor, 1000);
    await expect(begin({ order_id, ...request(order_id) })).rejects.toThrow(message);
    await expect(record({ order_id, ...request(order_id) })).rejects.toThrow(message);
    expect(await read('orders', order_id)).toMatchObject({ transaction_id: null, payment_status: null });
  });

  test('a card payment pays one order, and only if the processor says so', async () => {
    const used = card(1000);
    await paidOrder(1000, [used]);
    const order_id = await placeOrder(harbor, 1000);
    const pay = (tender: Card, cards: object[]) => record({ order_id, payments: [tender] }, cards);
    const fresh = card(1000);
    await expect(pay(used, [report(used)])).rejects.toThrow(/another order/);
    await expect(pay(fresh, [])).rejects.toThrow(/not completed/);
    await expect(pay(fresh, [report(fresh, { status: 'canceled' })])).rejects.toThrow(/not completed/);
    await expect(pay(fresh, [report(fresh, { refunded: 1000 })])).rejects.toThrow(/not completed/);
    await expect(pay(fresh, [report(fresh, { amount: 100 })])).rejects.toThrow(/\$1.00, not \$10.00/);
    const halves = { ...fresh, amount: 500 };
    await expect(record({ order_id, payments: [halves, halves] }, [report(halves)])).rejects.toThrow(/once/);
    await expect(pay(fresh, [report(fresh, { fee_cents: 37 })])).resolves.toMatchObject({
      charges: [{ stripe_fee_cents: 37, net_amount_cents: 963, livemode: false }],
    });
  });
});

test('a capture adds what was taken above the hold as the tip, once', async () => {
  const [typed, reader] = [card(600, 'keyed-in'), card(400)];
  const order_id = await paidOrder(1000, [typed, reader]);
  expect(await read('orders', order_id)).toMatchObject({ payment_status: 'requires_capture' });
  const request = { order_id, tip_amount: 150 };
  expect(await step('pos_begin_capture', request)).toMatchObject({
    intents: [{ action: 'capture', intent_id: typed.intent_id, amount: 750 }],
  });
  const p_results = [report(typed, { status: 'succeeded', amount: 750 })];
  for (const key of ['cap_1', 'cap_1', 'cap_2']) {
    expect(await step('pos_record_capture', request, { p_results }, key)).toMatchObject({
      payment_status: 'paid',
      tip: 150,
      total: 1150,
      charged: 1150,
    });
  }
  expect(await step('pos_begin_capture', request)).toEqual({ intents: [] });
});

describe('giving money back', () => {
  const recordReturn = (name: 'cancel' | 'refund', request: object, p_results: object[] = []) =>
    step(`pos_record_${name}`, request, { p_results }, null);

  test('cancelling a cash order that was handed out books the return', async () => {
    const order_id = await paidOrder(800, []);
    const { db } = await testBackend();
    await db.query(`update public.orders set status = 'cancelled', closed = true where id = $1`, [order_id]);
    const { transaction_id } = await read('orders', order_id);
    const request = { order_id, transaction_id, is_returned: true };
    expect(await step('pos_begin_cancel', request)).toEqual({ intents: [] });
    const answer = await recordReturn('cancel', request);
    expect(answer).toMatchObject({
      status: 'cancelled',
      payment_status: 'refunded',
      charged: 0,
      charges: [{ status: 'refunded', refunded: 800 }],
    });
    expect(await recordReturn('cancel', request)).toEqual({ ...answer, cash_to_return_cents: 0 });
    expect(await read('orders', order_id)).toMatchObject({ is_returned: true, closed: true });
  });

  test('a second register is told that the order is over, a repetition what was given back', async () => {
    const order_id = await paidOrder(800, []);
    const cancel = async (key: string) => {
      const { answer } = await step('pos_begin_cancel', { order_id }, {}, key);
      return answer ?? step('pos_record_cancel', { order_id }, { p_results: [] }, key);
    };
    const first = await cancel('cancel_a');
    expect(first).toMatchObject({
      status: 'cancelled',
      charges: [{ payment_method: 'cash', refunded: 800 }],
    });
    expect(await cancel('cancel_a')).toEqual(first);
    await expect(cancel('cancel_b')).rejects.toThrow(/is already cancelled/);
  });

  test('what other programs have taken goes back, however they call it', async () => {
    const order_id = await placeOrder(harbor, 1000);
    const taken = { business_id: harbor.business, order_id, status: 'succeeded' };
    await insert('charges', { ...taken, amount: 300, payment_method: 'Cash' });
    const intent_id = `pi_${randomUUID()}`;
    await insert('charges', { ...taken, amount: 700, processor_transaction_id: intent_id });

    const { intents } = await step('pos_begin_cancel', { order_id });
    expect(intents).toMatchObject([{ intent_id, action: 'release', amount: 700 }]);
    const p_results = [{ intent_id, status: 'succeeded', amount: 700, refunded: 700 }];
    expect(await step('pos_record_cancel', { order_id }, { p_results })).toMatchObject({
      status: 'cancelled',
      cash_to_return_cents: 300,
    });
  });

  test('of two registers that cancel in the same moment, one hands out the cash', async () => {
    const order_id = await paidOrder(800, []);
    const keys = ['moment_a', 'moment_b'];
    for (const key of keys)
      expect(await step('pos_begin_cancel', { order_id }, {}, key)).toEqual({ intents: [] });
    const [first, second] = keys.map(
      (key) => () => step('pos_record_cancel', { order_id }, { p_results: [] }, key),
    );
    expect(await first?.()).toMatchObject({ charged: 0 });
    await expect(second?.()).rejects.toThrow(/is already cancelled/);
    expect(await first?.()).toMatchObject({ charged: 0 });
  });

  test('a second part is refused before any money moves, and what a card returned is always booked', async () => {
    const reader = card(1000);
    const order_id = await paidOrder(1000, [reader]);
    const ask = (amount: number, key: string) => step('pos_begin_refund', { order_id, amount }, {}, key);
    const write = (amount: number, key: string, refunded: number) =>
      step('pos_record_refund', { order_id, amount }, { p_results: [report(reader, { refunded })] }, key);
    await ask(400, 'part_a');
    await expect(ask(400, 'part_b')).rejects.toThrow(/has just begun/);
    expect(await ask(400, 'part_a')).toMatchObject({ intents: [{ amount: 400, refunded: 0 }] });
    await write(400, 'part_a', 400);

    expect(await ask(400, 'part_b')).toMatchObject({ intents: [{ amount: 400, refunded: 400 }] });
    // The tablet that asked never came back.
    const { db } = await testBackend();
    await db.exec(`update private.refunds_under_way set began_at = began_at - interval '3 minutes'`);
    await ask(500, 'part_c');
    expect(await write(400, 'part_b', 800)).toMatchObject({ charged: 200 });
    expect(await write(500, 'part_c', 1000)).toMatchObject({ charged: 0, status: 'refunded' });
  });

  test('a part that one card refused goes back once, when it is asked for again', async () => {
    const [first, second] = [card(600), card(2400)];
    const order_id = await paidOrder(3000, [first, second]);
    const request = { order_id, amount: 1000 };
    const ask = () => step('pos_begin_refund', request, {}, 'refused_part');
    expect(await ask()).toMatchObject({ intents: [{ amount: 600 }, { amount: 400 }] });
    await recordReturn('refund', request, [report(first, { refunded: 600 })]);
    for (let tries = 0; tries < 2; tries += 1) {
      expect(await ask()).toMatchObject({ intents: [{ intent_id: second.intent_id, amount: 400 }] });
    }
    const p_results = [report(second, { refunded: 400 })];
    expect(await step('pos_record_refund', request, { p_results }, 'refused_part')).toMatchObject({
      charged: 2000,
    });
    expect(await step('pos_begin_refund', request)).toMatchObject({ intents: [{ amount: 1000 }] });
  });

  test('a whole return settles every card and the cash, though one card is named', async () => {
    const [typed, reader] = [card(500, 'keyed-in'), card(300)];
    const order_id = await paidOrder(1000, [typed, reader]);
    const request = { order_id, intent_id: reader.intent_id };
    const { intents } = await step('pos_begin_cancel', request);
    expect(intents).toMatchObject([
      { action: 'release', intent_id: typed.intent_id, livemode: false },
      { action: 'release', intent_id: reader.intent_id },
    ]);
    // The processor refused the second one: the order stays open until it is settled too.
    const released = report(typed, { status: 'canceled', refunded: 500 });
    expect(await recordReturn('cancel', request, [released])).toMatchObject({
      status: 'pending',
      charged: 500,
    });
    expect(await recordReturn('cancel', request, [report(reader, { refunded: 300 })])).toMatchObject({
      status: 'refunded',
      payment_status: 'refunded',
      charged: 0,
      charges: [{ status: 'canceled' }, { status: 'refunded' }, { status: 'refunded' }],
    });
    await expect(step('pos_begin_refund', { order_id })).rejects.toThrow(/Nothing is left/);
  });

  test('a part goes to the cards first, the rest is cash, and never more than was paid', async () => {
    const reader = card(600);
    const order_id = await paidOrder(1000, [reader]);
    await expect(step('pos_begin_refund', { order_id, amount: 1001 })).rejects.toThrow(/At most \$10.00/);
    await expect(step('pos_begin_refund', { order_id, amount: 0 })).rejects.toThrow(/amount/);
    const request = { order_id, amount: 700 };
    expect(await step('pos_begin_refund', request)).toMatchObject({
      intents: [{ action: 'refund', amount: 600, refunded: 0 }],
    });
    expect(await recordReturn('refund', request, [report(reader, { refunded: 600 })])).toMatchObject({
      status: 'pending',
      payment_status: 'partially-refunded',
      charged: 300,
    });
    await expect(step('pos_begin_refund', { order_id, amount: 301 })).rejects.toThrow(/At most \$3.00/);
    expect(await recordReturn('refund', { order_id })).toMatchObject({ status: 'refunded', charged: 0 });
  });

  test('a card payment without an order can be given up, and then pays none', async () => {
    const stray = card(1000);
    const request = { business_id: harbor.business, intent_id: stray.intent_id };
    const account = `acct_t${harbor.business}`;
    expect(await step('pos_begin_cancel', request, {}, null)).toMatchObject({
      intents: [{ action: 'release', stripe_account_id: account, livemode: false }],
    });
    const foreign = { ...request, stripe_account_id: 'acct_other' };
    await expect(step('pos_begin_cancel', foreign)).rejects.toThrow(/not taken by this restaurant/);
    const order_id = await placeOrder(harbor, 1000);
    await expect(record({ order_id, payments: [stray] }, [report(stray)])).rejects.toThrow(/given back/);

    const others = await openRestaurant();
    const theirs = { business_id: others.business, intent_id: stray.intent_id };
    await call(null, 'pos_begin_cancel', { p_user_id: others.staff, p_request: theirs, p_key: null });
    const used = card(1000);
    await call(null, 'pos_begin_cancel', {
      p_user_id: others.staff,
      p_request: { ...theirs, intent_id: used.intent_id },
      p_key: null,
    });
    await paidOrder(1000, [used]);
    await expect(step('pos_begin_cancel', { ...request, intent_id: used.intent_id })).rejects.toThrow(
      /Cancel that order/,
    );
  });
});

test('answers of payments are forgotten after a month, keys of orders never', async () => {
  const { db } = await testBackend();
  const count = async () => {
    const { rows } = await db.query<{ keys: number; answers: number }>(
      `select count(*) filter (where action = 'create') as keys, count(*) filter (where action <> 'create') as answers
        from private.settled_requests where created_at < now() - interval '30 days'`,
    );
    return rows[0];
  };
  await paidOrder(500, []);
  await db.exec(`update private.settled_requests set created_at = created_at - interval '31 days'`);
  const before = await count();
  await paidOrder(500, []);
  const left = await count();
  expect(left?.keys).toBe(before?.keys);
  expect(left?.answers).toBeLessThan(before?.answers ?? 0);
});

test('a card pays in the mode of its account, whatever mode the business is in by now', async () => {
  const { business } = harbor;
  const order_id = await placeOrder(harbor, 500);
  const pay = (stripe_account_id: string) => {
    const tender = { ...card(500), stripe_account_id };
    const request = { order_id, payments: [tender] };
    return { begin: () => begin(request), record: () => record(request, [report(tender)]) };
  };
  await expect(pay('acct_other').begin()).rejects.toThrow(/not taken by this restaurant/);
  const real = pay(`acct_l${business}`);
  const payee = { stripe_account_id: `acct_l${business}`, livemode: true };
  expect(await real.begin()).toMatchObject({ intents: [payee] });
  expect(await real.record()).toMatchObject({
    charges: [{ processor_merchant_id: payee.stripe_account_id, livemode: true }],
  });
});

test('an order of two locations’ merchants is paid to its own', async () => {
  const accounts = { test_account_id: 'acct_island' };
  const merchant_id = await insert('merchants', {
    business_id: harbor.business,
    related_accounts: accounts,
  });
  const location_id = await insert('locations', {
    business_id: harbor.business,
    name: 'Island',
    merchant_id,
  });
  const order_id = await placeOrder(harbor, 500, { location_id });
  expect(await begin({ order_id, payments: [card(500)] })).toMatchObject({
    intents: [{ action: 'verify', stripe_account_id: 'acct_island', amount: 500 }],
  });
});
