import { beforeEach, expect, it, vi } from 'vitest';
import * as paymentsRepo from '../../app/data/paymentsRepo';
import type { Merchant } from '../../app/data/types';
import { setCurrentTenantScope } from '../../app/utils/authStorage';
import {
  fetchTerminalConnectionTokenFlow,
  isPlaceholderTerminalLocationId,
  resolveTerminalLocationId,
} from './location';
import { startRegister } from './testing';

vi.mock('../../app/data/payments/functions');
vi.mock('../../app/data/payments/merchants');
const repo = vi.mocked(paymentsRepo);

const stored = (stripeId: string) => ({
  id: 1,
  business_id: 7,
  location_id: 3,
  stripe_id: stripeId,
  created_at: '',
});

beforeEach(() => {
  startRegister();
  repo.fetchTerminalLocation.mockResolvedValue(null);
  repo.fetchMerchantForBusiness.mockResolvedValue({
    businessId: 7,
    locationId: 3,
    testMode: false,
    merchant: { id: 5 } as Merchant,
    stripeAccountId: 'acct_1',
    liveAccountId: 'acct_1',
    testAccountId: null,
  });
  repo.invokeConnectionToken.mockResolvedValue({ secret: 'pst_1', stripe_location_id: 'tml_9' });
});

it.each([
  ['tml_1', false],
  ['  tml_1 ', false],
  ['tml_ZorvanikLoc1', true],
  ['loc_1', true],
  ['', true],
  [null, true],
])('the terminal location %j is a placeholder: %s', (id, expected) => {
  expect(isPlaceholderTerminalLocationId(id)).toBe(expected);
});

it('asks for a token in the mode that the backend has now', async () => {
  repo.fetchTerminalLocation.mockResolvedValue(stored('tml_ZorvanikLoc1'));
  expect(await fetchTerminalConnectionTokenFlow()).toBe('pst_1');
  expect(repo.fetchTerminalLocation).toHaveBeenCalledWith({ businessId: 7, locationId: 3, testMode: false });
  expect(repo.invokeConnectionToken).toHaveBeenCalledWith({
    merchant_id: '5',
    business_id: 7,
    location_id: '3',
    stripe_location_id: null,
    stripe_account_id: 'acct_1',
    test_mode: false,
  });
  setCurrentTenantScope({ stripeTestMode: false });
  expect(await resolveTerminalLocationId({ provisionIfMissing: false })).toBe('tml_9');
});

it.each<[string, () => unknown, string]>([
  [
    'without a business',
    () => setCurrentTenantScope({ businessId: null }),
    'Missing active restaurant workspace for Terminal.',
  ],
  [
    'when the backend gives none',
    () => repo.invokeConnectionToken.mockResolvedValue({}),
    'Empty Terminal connection secret returned.',
  ],
  [
    'when the backend refuses',
    () => repo.invokeConnectionToken.mockRejectedValue(new Error('No access')),
    'No access',
  ],
])('says why there is no token %s', async (_, prepare, text) => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue();
  prepare();
  await expect(fetchTerminalConnectionTokenFlow()).rejects.toThrow(text);
  expect(warn).toHaveBeenCalledWith('[TerminalProvider] fetchConnectionToken error:', text);
  warn.mockRestore();
});

it('registers a place for readers only when asked to, and only once', async () => {
  expect(await resolveTerminalLocationId({ provisionIfMissing: false })).toBeNull();
  expect(repo.invokeConnectionToken).not.toHaveBeenCalled();
  expect(await resolveTerminalLocationId()).toBe('tml_9');
  expect(await resolveTerminalLocationId()).toBe('tml_9');
  expect(repo.invokeConnectionToken).toHaveBeenCalledExactlyOnceWith({
    business_id: 7,
    location_id: '3',
    test_mode: true,
  });

  setCurrentTenantScope({ locationId: 4 });
  repo.fetchTerminalLocation.mockResolvedValue(stored('tml_4'));
  expect(await resolveTerminalLocationId()).toBe('tml_4');
  setCurrentTenantScope({ locationId: null });
  expect(await resolveTerminalLocationId()).toBeNull();
});
