import AsyncStorage from '@react-native-async-storage/async-storage';
import { act, renderHook, waitFor } from '@testing-library/react';
import { beforeEach, expect, it, onTestFinished, vi } from 'vitest';
import { EMPTY_CONTEXT } from '../data/payments/bootstrap';
import * as paymentsRepo from '../data/paymentsRepo';
import type { Business, Location } from '../data/types';
import { beginPayment } from '../services/payments/openIntents';
import { forgetDeviceZone, getRuntimeFallbackTimeZone } from '../shared/zones';
import {
  clearAuthKeys,
  getCurrentTenantScope,
  registerResetOnScopeChange,
  resetCurrentTenantScope,
  resetScopeCaches,
  getScopeVersion,
} from '../utils/authStorage';
import { TenantScopeProvider, useTenantScope } from './TenantScope';

vi.mock('../data/payments/bootstrap');
vi.mock('../data/payments/businessConfig');
const repo = vi.mocked(paymentsRepo);

const oak: Location = { id: 3, business_id: 7, name: 'Oak Street' };
const pier: Location = { id: 4, business_id: 7, name: 'The Pier' };
const rival: Location = { id: 9, business_id: 8, name: 'Rival' };
const business = (id: number, more: Partial<Business> = {}): Business => ({
  id,
  name: `Business ${id}`,
  stripe_test_mode: true,
  pos_customer_service_fee_cents: id * 10,
  ...more,
});
const context = (id: number, location: Location | null = null) => ({
  ...EMPTY_CONTEXT,
  business: business(id),
  location,
  working_hours: { timezone: 'America/Chicago' },
});

const feeds = new Map<number, (row: Business) => void>();
const onReset = vi.fn<(info: object) => void>();

beforeEach(() => {
  resetCurrentTenantScope();
  feeds.clear();
  repo.fetchPosBootstrapContext.mockImplementation(async (id) => context(Number(id)));
  repo.subscribeBusinessPaymentConfig.mockImplementation(({ businessId, onUpdate }) => {
    const id = Number(businessId);
    if (onUpdate) feeds.set(id, onUpdate);
    return () => feeds.delete(id);
  });
  return registerResetOnScopeChange(onReset);
});

/** Resolves when the test says so. */
function later<Value>() {
  let resolve: (value: Value) => void = () => {};
  const promise = new Promise<Value>((settle) => {
    resolve = settle;
  });
  return { promise, resolve };
}

async function start(stored?: Location) {
  if (stored) await AsyncStorage.setItem('activeRestaurant', JSON.stringify(stored));
  const { result } = renderHook(useTenantScope, { wrapper: TenantScopeProvider });
  await waitFor(() => expect(result.current.isLoading).toBe(false));
  return result;
}
const choose = (scope: Awaited<ReturnType<typeof start>>, location: Location | null) =>
  act(() => scope.current.setActiveRestaurant(location));

it('takes up the stored location, and its fees when they arrive', async () => {
  const scope = await start(oak);
  expect(scope.current).toMatchObject({ businessId: 7, locationId: 3 });
  await waitFor(() => expect(scope.current.feeConfig.pos_customer_service_fee_cents).toBe(70));
  expect(scope.current.activeRestaurant).toMatchObject({
    ...oak,
    working_hours: { timezone: 'America/Chicago' },
  });
  expect(onReset).not.toHaveBeenCalled();
});

it('empties the caches of the old location before screens see the new one', async () => {
  const scope = await start(oak);
  const version = getScopeVersion();
  await choose(scope, oak);
  expect(onReset).not.toHaveBeenCalled();
  expect(getScopeVersion()).toBe(version);

  onReset.mockImplementation(() => {
    expect(scope.current.locationId).toBe(3);
    expect(getCurrentTenantScope()).toMatchObject({
      businessId: 8,
      locationId: 9,
      business: null,
      stripeTestMode: false,
    });
  });
  await choose(scope, rival);
  expect(onReset).toHaveBeenCalledExactlyOnceWith({
    businessId: 8,
    locationId: 9,
    scopeVersion: version + 1,
  });
  expect(scope.current).toMatchObject({ businessId: 8, business: { id: 8 }, scopeVersion: version + 1 });
  expect(JSON.parse((await AsyncStorage.getItem('activeRestaurant')) ?? '')).toMatchObject(rival);

  onReset.mockReset();
  await choose(scope, null);
  expect(scope.current).toMatchObject({ businessId: null, business: null, stripeTestMode: false });
  expect(await AsyncStorage.getItem('activeRestaurant')).toBeNull();
});

it('stays at a location as long as the device has no room for another', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  const scope = await start(oak);
  const write = vi.spyOn(AsyncStorage, 'setItem');
  write.mockImplementation(async (key) => {
    if (key === 'activeRestaurant') throw new Error('The quota has been exceeded.');
  });
  await act(() => expect(scope.current.setActiveRestaurant(pier)).rejects.toThrow('quota'));
  write.mockRestore();
  expect(scope.current.locationId).toBe(3);
  expect(getCurrentTenantScope().locationId).toBe(3);
  expect(onReset).not.toHaveBeenCalled();
});

it('forgets a location that was chosen while somebody signed out', async () => {
  const scope = await start(oak);
  await act(async () => {
    const late = later<ReturnType<typeof context>>();
    repo.fetchPosBootstrapContext.mockReturnValueOnce(late.promise);
    const switching = scope.current.setActiveRestaurant(pier);
    await clearAuthKeys();
    await resetScopeCaches({ businessId: null, locationId: null });
    late.resolve(context(7, pier));
    await switching;
  });
  expect(scope.current.activeRestaurant).toBeNull();
  expect(getCurrentTenantScope().locationId).toBeNull();
  expect(await AsyncStorage.getItem('activeRestaurant')).toBeNull();
});

it("doesn't take one location's settings for another's when they can't be loaded", async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  const scope = await start(oak);
  await waitFor(() => expect(scope.current.bootstrapContext?.locationId).toBe(3));
  repo.fetchPosBootstrapContext.mockRejectedValueOnce(new Error('offline'));
  await choose(scope, pier);
  expect(scope.current.bootstrapContext).toBeNull();
  expect(getCurrentTenantScope().bootstrapContext).toBeNull();
});

it('asks for the settings until they come', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  repo.fetchPosBootstrapContext.mockRejectedValueOnce(new Error('offline'));
  repo.fetchPosBootstrapContext.mockRejectedValueOnce(new Error('busy'));
  const scope = await start(oak);
  expect(scope.current.business).toBeNull();
  for (const tries of [2, 3]) {
    act(() => void window.dispatchEvent(new Event('online')));
    await waitFor(() => expect(repo.fetchPosBootstrapContext).toHaveBeenCalledTimes(tries));
    await act(async () => {});
  }
  await waitFor(() => expect(scope.current.bootstrapContext?.locationId).toBe(3));
  expect(scope.current.activeRestaurant?.working_hours).toBeDefined();
});

it('leaves nothing of the last person after a sign-out, late answers included', async () => {
  const scope = await start(oak);
  const version = getScopeVersion();
  const late = later<ReturnType<typeof context>>();
  repo.fetchPosBootstrapContext.mockReturnValueOnce(late.promise);
  const load = scope.current.refreshBusinessConfig();

  await act(async () => {
    await clearAuthKeys();
    // The answer may come before the caches are told.
    late.resolve(context(7, oak));
    await load;
    await resetScopeCaches({ businessId: null, locationId: null });
  });
  expect(scope.current).toMatchObject({ businessId: null, activeRestaurant: null, business: null });
  expect(getScopeVersion()).toBe(version + 1);
  expect(feeds.size).toBe(0);
  expect(getCurrentTenantScope().businessId).toBeNull();
  expect(await AsyncStorage.getItem('activeRestaurant')).toBeNull();
});

it("follows the business's fees and payment mode at each of its locations", async () => {
  const scope = await start(oak);
  await choose(scope, pier);
  act(() => feeds.get(7)?.(business(7, { stripe_test_mode: false, pos_customer_service_fee_cents: 5 })));
  expect(scope.current.stripeTestMode).toBe(false);
  expect(getCurrentTenantScope().feeConfig?.pos_customer_service_fee_cents).toBe(5);
});

it('leaves a payment its mode, whoever switches that meanwhile and however', async () => {
  const scope = await start(oak);
  const setMode = (stripe_test_mode: boolean) => business(7, { stripe_test_mode });
  const ways = [
    async () => feeds.get(7)?.(setMode(false)),
    () => scope.current.refreshBusinessConfig(),
    () => scope.current.setPaymentMode(false),
  ];
  repo.fetchPosBootstrapContext.mockResolvedValue({ ...context(7), business: setMode(false) });
  repo.setBusinessPaymentMode.mockResolvedValue({});
  for (const change of ways) {
    act(() => feeds.get(7)?.(setMode(true)));
    const endPayment = beginPayment();
    let changed: Promise<unknown> = Promise.resolve();
    await act(async () => void (changed = change()));
    expect(scope.current.stripeTestMode).toBe(true);
    await act(async () => {
      endPayment();
      await changed;
    });
    expect(scope.current.stripeTestMode).toBe(false);
  }
});

it('switches the payment mode of the business it was asked for, not of one chosen meanwhile', async () => {
  const scope = await start(oak);
  repo.setBusinessPaymentMode.mockResolvedValueOnce({});
  await act(async () => expect(await scope.current.setPaymentMode(false)).toBe(false));
  expect(scope.current.stripeTestMode).toBe(false);

  const answer = later<Partial<Business>>();
  repo.setBusinessPaymentMode.mockReturnValueOnce(answer.promise);
  const switching = scope.current.setPaymentMode(false);
  await choose(scope, rival);
  answer.resolve({ stripe_test_mode: false });
  await act(async () => {
    await switching;
  });
  expect(scope.current).toMatchObject({ businessId: 8, stripeTestMode: true });

  await choose(scope, null);
  await expect(scope.current.setPaymentMode(true)).rejects.toThrow(
    'Cannot switch payment mode without an active business.',
  );
});

it('takes up the corrected zone of the tablet when the app comes to the front', async () => {
  onTestFinished(() => {
    vi.restoreAllMocks();
    forgetDeviceZone();
  });
  await start();
  getRuntimeFallbackTimeZone();
  // The engine still gives the old offset, as a tablet's does.
  const options = new Intl.DateTimeFormat().resolvedOptions();
  vi.spyOn(Intl.DateTimeFormat.prototype, 'resolvedOptions').mockReturnValue({
    ...options,
    timeZone: 'Pacific/Honolulu',
  });
  const turn = (state: string) => {
    vi.spyOn(document, 'visibilityState', 'get').mockReturnValue(state as DocumentVisibilityState);
    act(() => void document.dispatchEvent(new Event('visibilitychange')));
  };
  turn('hidden');
  turn('visible');
  expect(getRuntimeFallbackTimeZone()).toBe('Pacific/Honolulu');
});
