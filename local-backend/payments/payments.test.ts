import { PGlite } from '@electric-sql/pglite';
import { Stripe } from 'stripe';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { type PaymentStandIn, createPaymentStandIn } from './index';

let db: PGlite;
let standIn: PaymentStandIn;

beforeAll(async () => {
  db = await PGlite.create();
  standIn = await createPaymentStandIn({ db, baseUrl: 'http://127.0.0.1:1', log: () => {} });
  vi.stubGlobal('fetch', async (_url: URL, { headers }: { headers: Record<string, string> }) =>
    Response.json({}, { status: headers['authorization'] === 'Bearer cashier' ? 200 : 401 }),
  );
});
afterAll(async () => {
  vi.unstubAllGlobals();
  await db.close();
});

const account = { stripeAccount: 'acct_one' };

function processor(key = standIn.env['STRIPE_SECRET_KEY_TEST'] ?? '') {
  const request = (async (url: string, init: RequestInit) =>
    standIn.app.request(url.replace('https://api.stripe.com', ''), init)) as typeof fetch;
  return new Stripe(key, { httpClient: Stripe.createFetchHttpClient(request), maxNetworkRetries: 0 });
}

async function device(path: string, body: object, token = 'cashier') {
  const response = await standIn.deviceRoutes.request(path, {
    method: 'POST',
    headers: { authorization: `Bearer ${token}` },
    body: JSON.stringify(body),
  });
  return { status: response.status, body: (await response.json()) as Record<string, unknown> };
}

const typedCard = {
  number: '4242 4242 4242 4242',
  exp_month: 12,
  exp_year: 2044,
  cvc: '123',
  postal_code: '10001',
};

const grant = (can: boolean) =>
  db.query(`update payment_stand_in.accounts set can_increment = $1 where id = 'acct_one'`, [can]);

async function typed(amount: number) {
  const intent = await processor().paymentIntents.create(
    {
      amount,
      currency: 'usd',
      payment_method_types: ['card'],
      capture_method: 'manual',
      payment_method_options: { card: { request_incremental_authorization: 'if_available' } },
    },
    account,
  );
  const card = await device('/cards/payment-method', typedCard);
  const confirm = () =>
    device('/cards/confirm', { client_secret: intent.client_secret, payment_method: card.body['id'] });
  return { id: intent.id, confirm };
}

async function held(amount: number) {
  const { id, confirm } = await typed(amount);
  await grant(true);
  expect((await confirm()).body['payment_intent']).toMatchObject({
    status: 'requires_capture',
    amount_capturable: amount,
  });
  return id;
}

const atReader = (amount: number) =>
  processor().paymentIntents.create(
    { amount, currency: 'usd', payment_method_types: ['card_present'] },
    account,
  );

test('a reader payment takes the tip chosen there', async () => {
  const { id, client_secret } = await atReader(2000);
  await device('/reader/collect', { client_secret, tip_cents: 900 });
  await device('/reader/cancel', { client_secret });
  await device('/reader/collect', { client_secret, tip_cents: 300 });
  const paid = await device('/reader/confirm', { client_secret });
  expect(paid.body['payment_intent']).toMatchObject({
    status: 'succeeded',
    amount: 2300,
    amount_received: 2300,
    amount_details: { tip: { amount: 300 } },
    payment_method: { card_present: { brand: 'visa', last4: '4242' } },
  });
  const { latest_charge } = await processor().paymentIntents.retrieve(
    id,
    { expand: ['latest_charge.balance_transaction'] },
    account,
  );
  expect(latest_charge).toMatchObject({ amount_captured: 2300, balance_transaction: { fee: 72, net: 2228 } });
});

test('a declined card leaves the payment open for another one', async () => {
  const { client_secret } = await atReader(1000);
  await device('/reader/collect', { client_secret, tip_cents: 200, card: 'declined' });
  const refused = await device('/reader/confirm', { client_secret });
  expect(refused).toMatchObject({ status: 402, body: { error: { code: 'card_declined' } } });
  await device('/reader/collect', { client_secret, card: 'foreign' });
  const paid = await device('/reader/confirm', { client_secret });
  expect(paid.body['payment_intent']).toMatchObject({ status: 'succeeded', amount_received: 1000 });
});

test.each([
  [{ number: '4111 1111 1111 1111' }, 402, 'card_declined'],
  [{ number: '42' }, 402, 'incorrect_number'],
  [{ exp_year: 20 }, 402, 'expired_card'],
  [{ cvc: '' }, 402, 'invalid_cvc'],
])('the card field refuses %j', async (change, status, code) => {
  const answer = await device('/cards/payment-method', { ...typedCard, ...change });
  expect(answer).toMatchObject({ status, body: { error: { code } } });
});

test('only signed-in staff reach the reader and the card field', async () => {
  expect((await device('/cards/payment-method', typedCard, 'somebody')).status).toBe(401);
});

test('an account that may not raise holds learns so when the card comes', async () => {
  const { id, confirm } = await typed(1000);
  await grant(false);
  const message = 'This account is not eligible for the requested card features.';
  expect(await confirm()).toMatchObject({ status: 400, body: { error: { message } } });
  expect(await processor().paymentIntents.retrieve(id, {}, account)).toMatchObject({
    status: 'requires_payment_method',
  });
});

test('a hold is captured once, within its amount or its increment', async () => {
  const id = await held(1000);
  const { paymentIntents } = processor();
  await expect(paymentIntents.capture(id, { amount_to_capture: 1200 }, account)).rejects.toMatchObject({
    code: 'amount_too_large',
  });
  await paymentIntents.incrementAuthorization(id, { amount: 1200 }, account);
  await paymentIntents.capture(id, { amount_to_capture: 1200 }, account);
  await expect(paymentIntents.capture(id, {}, account)).rejects.toMatchObject({
    type: 'StripeInvalidRequestError',
    code: 'payment_intent_unexpected_state',
  });
  await expect(paymentIntents.cancel(id, {}, account)).rejects.toThrow('status of succeeded');
});

test('no more is refunded than was taken', async () => {
  const id = await held(1000);
  const { paymentIntents, refunds } = processor();
  await expect(refunds.create({ payment_intent: id }, account)).rejects.toThrow('successful charge');
  await paymentIntents.capture(id, {}, account);
  await refunds.create({ payment_intent: id, amount: 400 }, account);
  await expect(refunds.create({ payment_intent: id, amount: 601 }, account)).rejects.toThrow('unrefunded');
  await refunds.create({ payment_intent: id }, account);
  await expect(refunds.create({ payment_intent: id }, account)).rejects.toMatchObject({
    code: 'charge_already_refunded',
  });
});

test('one key does its work once, also at the same moment, and refuses other work', async () => {
  const id = await held(1000);
  const { paymentIntents, refunds } = processor();
  await paymentIntents.capture(id, {}, account);
  const refund = (amount: number) =>
    refunds.create({ payment_intent: id, amount }, { ...account, idempotencyKey: 'one' });
  const [first, second] = await Promise.allSettled([refund(100), refund(100)]);
  expect(second).toMatchObject({ reason: { statusCode: 409, code: 'idempotency_key_in_use' } });
  expect(first).toMatchObject({ value: { id: (await refund(100)).id } });
  await expect(refund(200)).rejects.toMatchObject({ type: 'StripeIdempotencyError' });
  const tooMuch = () =>
    refunds.create({ payment_intent: id, amount: 5000 }, { ...account, idempotencyKey: 'two' });
  await expect(tooMuch()).rejects.not.toMatchObject({ headers: { 'idempotent-replayed': 'true' } });
  await expect(tooMuch()).rejects.toMatchObject({ headers: { 'idempotent-replayed': 'true' } });
});

test('accounts, modes and keys are kept apart', async () => {
  const { id } = await atReader(1000);
  const live = processor(standIn.env['STRIPE_SECRET_KEY_LIVE']);
  const refusals = [
    [processor().paymentIntents.retrieve(id, {}, { stripeAccount: 'acct_two' }), 'resource_missing'],
    [live.paymentIntents.retrieve(id, {}, account), 'account_invalid'],
    [live.paymentIntents.retrieve(id, {}, { stripeAccount: 'acct_live' }), 'resource_missing'],
  ] as const;
  for (const [call, code] of refusals) await expect(call).rejects.toMatchObject({ code });
  await expect(processor('sk_test_other').paymentIntents.retrieve(id, {}, account)).rejects.toMatchObject({
    type: 'StripeAuthenticationError',
  });
});
