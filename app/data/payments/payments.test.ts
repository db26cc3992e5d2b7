/*
 * Tests the payment reads against a recording client instead of a backend. Each test sets the
 * answers with answerWith, calls a read, and checks both the result and the requests kept in sent.
 * Before each test the answer is reset to an empty list.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { answerWith, refusal, sent, sentTo } from '../testing';
import { fetchPosBootstrapContext } from './bootstrap';
import { fetchChargesForTransactions } from './charges';
import { fetchMerchantForBusiness, fetchTerminalLocation } from './merchants';

// Vitest moves this call above the imports, so the factory loads the testing module itself.
vi.mock('../../services/supabase/client', async () => (await import('../testing')).recordingClient);

beforeEach(() => {
  answerWith(() => []);
});

/**
 * The test account follows from the live one: merchant(1) has acct_1 and acct_1Test.
 */
const merchant = (id: number, account = `acct_${id}`) => ({
  id,
  business_id: 7,
  stripe_account_id: account,
  related_accounts: { test_account_id: `${account}Test` },
  data: null,
});

it('reads the bootstrap context once for callers at the same time', async () => {
  answerWith(() => ({ business: { id: 7, stripe_test_mode: true }, merchant: merchant(1) }));
  const [first, second] = await Promise.all([
    fetchPosBootstrapContext(7, 3),
    fetchPosBootstrapContext('7', '3'),
  ]);
  // toBe compares identity: 7 and '7' must share one read, not just get equal answers.
  expect(second).toBe(first);
  expect(first).toMatchObject({
    testMode: true,
    stripeAccountId: 'acct_1Test',
    liveAccountId: 'acct_1',
    location: null,
  });
  expect(sent.map(({ body }) => body)).toEqual([{ p_business_id: 7, p_location_id: 3 }]);

  await fetchPosBootstrapContext(7);
  expect(sent.at(-1)?.body).toEqual({ p_business_id: 7, p_location_id: null });
});

it('reads the tables where the bootstrap procedure is missing, also without a merchant', async () => {
  answerWith(({ target }) => {
    // PGRST202 is PostgREST's code for a function it can't find, which is what leads to the table
    // reads.
    if (target === 'rpc/get_pos_bootstrap_context') return refusal('PGRST202', 404);
    if (target === 'businesses') return [{ id: 7, stripe_test_mode: false }];
    return target === 'merchants' ? refusal('42501', 403) : [];
  });
  expect(await fetchPosBootstrapContext(7, 3)).toMatchObject({
    business: { id: 7 },
    merchant: null,
    stripeAccountId: null,
    testMode: false,
  });

  // A refusal of another kind must reach the caller.
  answerWith(() => refusal('42501', 403));
  await expect(fetchPosBootstrapContext(7, 3)).rejects.toMatchObject({ code: '42501' });
});

it.each([
  ["the location's merchant", 5, 'acct_5', 5, 'acct_5'],
  ["the business's first one where that is gone", 6, 'acct_6', 2, 'acct_2'],
  ['nobody where the account is a placeholder', 5, 'acct_demo_5', 5, null],
])('pays out to %s', async (_, named, account, id, stripeAccountId) => {
  answerWith(({ target, filters }) => {
    if (target === 'businesses') return [{ id: 7, stripe_test_mode: false }];
    if (target === 'locations') return [{ id: 3, merchant_id: named }];
    // A filter on id marks the lookup through the location. Merchant 6 has no row there, so the
    // query by business answers with merchant 2.
    if (filters.id) return filters.id === 'eq.5' ? [merchant(5, account)] : [];
    return [merchant(2)];
  });
  const found = await fetchMerchantForBusiness(7, 3);
  expect(found.merchant?.id).toBe(id);
  expect(found.stripeAccountId).toBe(stripeAccountId);
});

it('finds the terminal location of the mode, or any where the backend does not tell modes apart', async () => {
  // Only requests with a mode filter are refused, so the retry without it succeeds.
  answerWith(({ filters }) => (filters.livemode ? refusal('42703') : [{ id: 1 }]));
  expect(await fetchTerminalLocation({ businessId: 7, testMode: true })).toEqual({ id: 1 });
  expect(sentTo('terminal_locations').map(({ filters }) => filters.livemode)).toEqual([
    'eq.false',
    undefined,
  ]);
});

it('asks nothing about no transactions, and about many in parts', async () => {
  expect(await fetchChargesForTransactions([])).toEqual([]);
  expect(sent).toHaveLength(0);
  // Each request answers with one row, so the three rows below count the requests made for 450
  // ids.
  answerWith(({ filters }) => [{ id: filters.transaction_id?.length }]);
  expect(await fetchChargesForTransactions(Array.from({ length: 450 }, (_, i) => i + 1))).toHaveLength(3);
});
