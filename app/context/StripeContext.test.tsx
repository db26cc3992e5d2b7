import { act, renderHook, waitFor } from '@testing-library/react';
import { beforeEach, expect, it, vi } from 'vitest';
import { EMPTY_CONTEXT } from '../data/payments/bootstrap';
import * as paymentsRepo from '../data/paymentsRepo';
import type { Business, Location, Merchant } from '../data/types';
import { TenantScopeProvider, useTenantScope } from '../providers/TenantScope';
import { resetCurrentTenantScope } from '../utils/authStorage';
import { useConfig } from './stripe/config';
import { StripeProvider, useStripe } from './StripeContext';

vi.mock('../data/payments/bootstrap');
vi.mock('../data/payments/businessConfig');
vi.mock('../data/payments/functions');
vi.mock('../data/payments/merchants');
const repo = vi.mocked(paymentsRepo);

const oak: Location = { id: 3, business_id: 7, name: 'Oak Street' };
const merchant = { id: 5, business_id: 7 } as Merchant;
const accounts = { liveAccountId: ' acct_L ', testAccountId: 'acct_T', stripeAccountId: 'acct_T' };
const website = { id: 9, stripe_test_mode: true };

/** The context that the session loaded at its start, in test mode. */
const context = (id: number) => ({
  ...EMPTY_CONTEXT,
  business: { id, name: 'Oak', stripe_test_mode: true } as Business,
  merchant,
  website,
  ...accounts,
});

beforeEach(() => {
  resetCurrentTenantScope();
  useConfig.setState(useConfig.getInitialState());
  repo.fetchPosBootstrapContext.mockImplementation(async (id) => context(Number(id)));
  repo.subscribeBusinessPaymentConfig.mockReturnValue(() => {});
  repo.setBusinessPaymentMode.mockImplementation(async ({ testMode }) => ({ stripe_test_mode: testMode }));
  repo.fetchWebsiteStripeTestMode.mockResolvedValue(website);
  repo.fetchMerchantForBusiness.mockResolvedValue({
    businessId: 7,
    locationId: 3,
    testMode: true,
    merchant,
    ...accounts,
  });
  repo.invokeStripeConfig.mockImplementation(async (body) => ({
    publishableKey: 'test_mode' in body && body.test_mode ? ' pk_test_1 ' : 'pk_live_1',
  }));
});

async function start(location: Location | null = oak) {
  const { result } = renderHook(() => ({ stripe: useStripe(), scope: useTenantScope() }), {
    wrapper: ({ children }) => (
      <TenantScopeProvider>
        <StripeProvider>{children}</StripeProvider>
      </TenantScopeProvider>
    ),
  });
  await waitFor(() => expect(result.current.scope.isLoading).toBe(false));
  if (location) await act(() => result.current.scope.setActiveRestaurant(location));
  await waitFor(() => expect(result.current.stripe.isLoading).toBe(false));
  return result;
}

it('asks the backend for the key and takes the accounts that the session knows', async () => {
  const { current } = await start();
  expect(repo.fetchMerchantForBusiness).not.toHaveBeenCalled();
  expect(current.stripe).toMatchObject({
    publishableKey: 'pk_test_1',
    merchant,
    stripeAccountId: 'acct_T',
    liveAccountId: 'acct_L',
    isTestMode: true,
    websiteId: 9,
    websiteTestMode: true,
  });
});

it('hands out neither the key nor the account of the other payment mode', async () => {
  const result = await start();
  let answer: (found: { publishableKey: string }) => void = () => {};
  repo.invokeStripeConfig.mockReturnValue(new Promise((resolve) => (answer = resolve)));
  act(() => void result.current.stripe.setPosTestMode?.(false));
  await waitFor(() => expect(result.current.stripe.isTestMode).toBe(false));
  expect(result.current.stripe).toMatchObject({ publishableKey: null, stripeAccountId: 'acct_L' });

  await act(async () => answer({ publishableKey: 'pk_live_1' }));
  expect(result.current.stripe).toMatchObject({ publishableKey: 'pk_live_1', stripeAccountId: 'acct_L' });

  act(() => result.current.stripe.setStripeAccountId?.('acct_test_placeholder'));
  expect(result.current.stripe.stripeAccountId).toBeNull();
});

it('says why there is no key, and finds it when asked again', async () => {
  const result = await start();
  repo.fetchPosBootstrapContext.mockRejectedValue(new Error('offline'));
  repo.fetchMerchantForBusiness.mockRejectedValueOnce(new Error('Network request failed'));
  await act(() => result.current.scope.setActiveRestaurant({ ...oak, id: 4 }));
  await waitFor(() => expect(result.current.stripe.error?.kind).toBe('offline'));
  expect(result.current.stripe.publishableKey).toBeNull();

  await act(async () => {
    expect(await result.current.stripe.fetchPublishableKey?.()).toBe('pk_test_1');
  });
  expect(result.current.stripe).toMatchObject({ publishableKey: 'pk_test_1', error: null });
});

it('does not take a key that nobody answered for a missing account', async () => {
  repo.invokeStripeConfig.mockRejectedValueOnce({ code: 'NO_ANSWER' });
  const result = await start();
  expect(result.current.stripe).toMatchObject({
    publishableKey: null,
    error: { kind: 'unanswered' },
    merchant,
  });
});

it('drops what it learns of a business that was left meanwhile', async () => {
  const result = await start();
  let answer: (found: { publishableKey: string }) => void = () => {};
  repo.invokeStripeConfig.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
  const asked = result.current.stripe.fetchPublishableKey?.();
  await act(() => result.current.scope.clearActiveRestaurant());
  await act(async () => answer({ publishableKey: 'pk_test_old' }));
  expect(await asked).toBeNull();
  expect(result.current.stripe).toMatchObject({
    publishableKey: null,
    merchant: null,
    stripeAccountId: null,
  });
});

it("shows the storefront's new mode, whichever register switched it", async () => {
  let announce: ((row: Business) => void) | undefined;
  repo.subscribeBusinessPaymentConfig.mockImplementation(({ onUpdate }) => {
    announce = onUpdate;
    return () => {};
  });
  const result = await start();
  repo.fetchWebsiteStripeTestMode.mockResolvedValue({ ...website, stripe_test_mode: false });
  await act(async () => {
    expect(await result.current.stripe.setWebsiteTestMode?.(false)).toMatchObject({ success: true });
  });
  expect(result.current.stripe).toMatchObject({ isTestMode: false, websiteTestMode: false });

  repo.fetchWebsiteStripeTestMode.mockResolvedValue(website);
  act(() => announce?.({ ...context(7).business, stripe_test_mode: true }));
  await waitFor(() => expect(result.current.stripe.websiteTestMode).toBe(true));

  repo.fetchWebsiteStripeTestMode.mockResolvedValue({ ...website, stripe_test_mode: false });
  act(() => announce?.({ ...context(7).business, stripe_test_mode: false }));
  await waitFor(() => expect(result.current.stripe.websiteTestMode).toBe(false));
});

it("shows the storefront's mode as it was when the switch failed", async () => {
  const result = await start();
  repo.setBusinessPaymentMode.mockRejectedValueOnce(new Error('Not allowed'));
  await act(async () => {
    const outcome = await result.current.stripe.setWebsiteTestMode?.(false);
    expect(outcome).toEqual({ success: false, error: 'Not allowed' });
  });
  expect(result.current.stripe.websiteTestMode).toBe(true);
});
