import { beforeAll, expect, test, vi } from 'vitest';
import { testBackend } from '../../../local-backend/testing';
import { Cashier, HARBOR, MARKET, openRestaurants, processorBooks } from './restaurant';

let cashier: Cashier;
let stranger: Cashier;

beforeAll(async () => {
  await openRestaurants();
  cashier = await Cashier.signIn(HARBOR);
  stranger = await Cashier.signIn(MARKET);
});

const KEY_PREFIXES = { true: 'pk_test_', false: 'pk_live_' };

test.each([true, false])('gives the publishable key of the mode (test: %s)', async (test_mode) => {
  const { body } = await cashier.call('stripe_config', { merchant_id: HARBOR, test_mode });
  expect(body['publishableKey']).toMatch(KEY_PREFIXES[`${test_mode}`]);
});

test('a reader’s token belongs to the store’s one place at the processor', async () => {
  const tokens = await Promise.all([0, 1].map(() => cashier.call('connection_token', { test_mode: true })));
  tokens.push(await cashier.call('connection_token', { test_mode: true }));
  const [first] = tokens;
  expect(first).toMatchObject({
    status: 200,
    body: { secret: expect.any(String), stripe_location_id: expect.stringMatching(/^tml_/), test_mode: true },
  });
  const places = new Set(tokens.map(({ body }) => body['stripe_location_id']));
  expect(places.size).toBe(1);
  const business = await cashier.call('connection_token', { location_id: null, test_mode: true });
  expect(business).toMatchObject({ status: 200, body: { stripe_location_id: null } });
});

test('a store without a full address learns what its readers need', async () => {
  const { db } = await testBackend();
  await db.exec(`insert into public.locations (id, business_id, name) values (9199, 9101, 'Tent')`);
  const answer = await cashier.call('connection_token', { location_id: '9199', test_mode: true });
  expect(answer).toMatchObject({ status: 400, body: { error: expect.stringContaining('address') } });
});

test('a store gets a new place when the processor doesn’t know the old one', async () => {
  const { db } = await testBackend();
  const place = async () =>
    (await cashier.call('connection_token', { test_mode: true })).body['stripe_location_id'];
  const first = await place();
  await db.exec('truncate payment_stand_in.terminal_locations cascade');
  const again = await place();
  expect(again).toMatch(/^tml_/);
  expect(again).not.toBe(first);
  expect(await place()).toBe(again);
});

test('a mended address is taken at once', async () => {
  const { db } = await testBackend();
  const locate = async (state: string) => {
    await db.query(
      `insert into public.locations (id, business_id, merchant_id, name, address) values (9198, 9101, 9101, 'Hut', $1)
       on conflict (id) do update set address = excluded.address`,
      [{ street: '1 Hut Road', city: 'Portland', state, zip: '04101' }],
    );
    return cashier.call('connection_token', { location_id: 9198, test_mode: true });
  };
  expect(await locate('Mane')).toMatchObject({
    status: 400,
    body: { error: expect.stringContaining('state') },
  });
  expect(await locate('ME')).toMatchObject({ status: 200 });
});

test.each([
  ['12 Dock St', { street: '12 Dock St', city: 'Portland', state: 'ME', zip: '', zipcode: '04101' }],
  ['12 Dock St', { street: '12 Dock St', city: 'Portland', state: 'ME', postal_code: '04101' }],
  ['12 Dock St', { street: '12 Dock St', city: 'Portland', state: 'ME', postcode: '04101' }],
  ['12 Dock St', '12 Dock St, Portland, ME 04101'],
  ['12 Dock St, Floor 2', ' 12 Dock St, Floor 2, Portland, ME, 04101, USA'],
])('readers are registered at %s, stored as %j', async (line1, address) => {
  const { db } = await testBackend();
  const sent = vi.spyOn(globalThis, 'fetch');
  const { rows } = await db.query<{ id: number }>(
    `insert into public.locations (business_id, merchant_id, name, address)
     values (9101, 9101, 'Dock', $1::text::jsonb) returning id`,
    [JSON.stringify(address)],
  );
  const answer = await cashier.call('connection_token', { location_id: rows[0]?.id, test_mode: true });
  expect(answer).toMatchObject({ status: 200, body: { stripe_location_id: expect.stringMatching(/^tml_/) } });
  const requests = sent.mock.calls.map((call) => new Request(...call));
  sent.mockRestore();
  const registration = requests.find(({ url }) => url.endsWith('/terminal/locations'));
  expect(Object.fromEntries(new URLSearchParams(await registration?.text()))).toMatchObject({
    'address[line1]': line1,
    'address[city]': 'Portland',
    'address[state]': 'ME',
    'address[postal_code]': '04101',
  });
});

test('a registered reader is listed', async () => {
  const reader = { registration_code: 'sepia-cerulean-aqua', label: 'Bar' };
  expect(await cashier.call('register-reader', reader)).toMatchObject({ status: 200 });
  const { body } = await cashier.call('list-readers', {});
  expect(body['readers']).toMatchObject([{ label: 'Bar' }]);
});

test.each([
  ['an amount below 0', 'cashier', { amount: -100 }, 400],
  ['an amount with a fraction', 'cashier', { amount: 10.5 }, 400],
  ['an amount as text', 'cashier', { amount: '1000' }, 400],
  ['less than a card can be charged', 'cashier', { amount: 10 }, 400],
  ['less than the order costs', 'cashier', { amount: 100, base_amount: 200 }, 400],
  ['another business', 'stranger', { amount: 1000, business_id: HARBOR }, 403],
  ['another business’s store', 'stranger', { amount: 1000, location_id: HARBOR }, 403],
  ['no business', 'cashier', { amount: 1000, business_id: null }, 400],
])('no card payment is made for %s', async (_case, who, request, status) => {
  const before = await processorBooks();
  const caller = who === 'cashier' ? cashier : stranger;
  for (const name of ['terminal_intent', 'payment_intent']) {
    const answer = await caller.call(name, request);
    expect(answer).toMatchObject({ status, body: { error: expect.any(String) } });
  }
  expect(await processorBooks()).toEqual(before);
});

test('the business’s fee for each card payment goes to the platform', async () => {
  const { db, url } = await testBackend();
  await db.exec(`update public.businesses set restaurant_order_fee_cents = 25 where id = 9101`);
  const { body } = await cashier.call('terminal_intent', { amount: 1000, payment_type: 'card_present' });
  const ledger: { intents: { id: string }[] } = await (await fetch(`${url}/payments-stand-in/ledger`)).json();
  const intent = ledger.intents.find(({ id }) => id === body['intent_id']);
  expect(intent).toMatchObject({ application_fee: 25, metadata: { business_id: String(HARBOR) } });
});

test('a receipt goes only to staff of the business', async () => {
  const order_id = await cashier.order(1000);
  expect(await stranger.call('send-receipt', { order_id, email: 'guest@example.com' })).toMatchObject({
    status: 404,
  });
  expect(await cashier.call('send-receipt', { order_id })).toMatchObject({ status: 400 });
  expect(await cashier.call('send-receipt', { order_id, email: 'guest@example.com' })).toMatchObject({
    status: 200,
  });
});

test('one order can’t be sent to any number of strangers', async () => {
  const order_id = await cashier.order(1000);
  const sent: number[] = [];
  for (let guest = 0; guest < 12; guest += 1) {
    const { status } = await cashier.call('send-receipt', { order_id, email: `guest${guest}@example.com` });
    sent.push(status);
  }
  expect(sent).toEqual([...Array.from({ length: 10 }, () => 200), 400, 400]);
});

test('nobody gets anything without a session', async () => {
  const { url, anonKey } = await testBackend();
  for (const name of ['checkout', 'connection_token', 'stripe_config']) {
    const response = await fetch(`${url}/functions/v1/${name}`, {
      method: 'POST',
      headers: { authorization: `Bearer ${anonKey}`, apikey: anonKey },
      body: '{}',
    });
    expect(response.status).toBe(401);
  }
});
