import type { AuthChangeEvent } from '@supabase/supabase-js';
import { act, cleanup, renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import * as nativeAlert from '../../platform/alert';
import type { NetworkState } from '../../platform/network';
import { storage } from '../../platform/storage';
import * as functions from '../data/payments/functions';
import { buildPosOrderPayload } from '../services/checkout/placing/payload';
import { transformOrder } from '../services/orders/transformOrder';
import { orderService } from '../services/OrderService';
import { refreshSessionNow } from '../services/supabase/client';
import { EdgeFunctionError } from '../services/supabase/errors';
import { netFetch } from '../services/supabase/netFetch';
import type { OutboxMode } from '../store/outbox/types';
import { useToastStore } from '../store/toasts';
import { useOfflineStore } from '../store/useOfflineStore';
import { sendEntry } from './network/sendEntry';
import { NetworkProvider, useNetwork } from './NetworkProvider';

const device = vi.hoisted(() => ({
  state: { isConnected: true } as NetworkState,
  isSignedIn: true,
  report: (_state: NetworkState) => {},
  announce: (_event: AuthChangeEvent) => {},
}));
vi.mock('../../platform/network', () => ({
  getNetworkState: vi.fn(async () => device.state),
  networkStateService: {
    getState: async () => device.state,
    subscribe(listener: typeof device.report) {
      device.report = listener;
      return () => {};
    },
  },
}));
vi.mock('../services/supabase/client', async () => ({
  ...(await import('../services/supabase/errors')),
  refreshSessionNow: vi.fn(async () => {}),
  supabase: {
    auth: {
      getSession: async () => ({ data: { session: device.isSignedIn ? {} : null } }),
      onAuthStateChange(listener: typeof device.announce) {
        device.announce = listener;
        return { data: { subscription: { unsubscribe() {} } } };
      },
    },
  },
}));
vi.mock('./network/sendEntry');
const send = vi.mocked(sendEntry);

const OFFLINE = new TypeError('Network request failed');
const REFUSED = { code: '22023', message: 'No such table' };

const sentIds = () => send.mock.calls.map(([{ id }]) => id);
const queue = () => useOfflineStore.getState().syncQueue.map(({ id, retryCount }) => [id, retryCount]);
const toast = () => useToastStore.getState().toast;
const wait = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms));

const enqueue = (idempotencyKey: string, mode: OutboxMode = 'save_only') => {
  const orderPayload = buildPosOrderPayload({ businessId: 7, locationId: 3 });
  return useOfflineStore.getState().enqueueOrder({ idempotencyKey, mode, orderPayload });
};

async function start() {
  const { result } = renderHook(useNetwork, { wrapper: NetworkProvider });
  await wait(0);
  return result;
}

beforeEach(() => {
  vi.useFakeTimers();
  Object.assign(device, { state: { isConnected: true }, isSignedIn: true });
  useToastStore.setState({ toast: null });
  send.mockReset().mockResolvedValue();
});
afterEach(async () => {
  cleanup();
  useOfflineStore.getState().clearQueue();
  useOfflineStore.getState().clearDeadLetterQueue();
  await vi.runAllTimersAsync();
  vi.useRealTimers();
});

it('stops at the first order that finds no network and goes on after a growing wait', async () => {
  await enqueue('a');
  await enqueue('b');
  await enqueue('c');
  send.mockResolvedValueOnce().mockRejectedValue(OFFLINE);
  await start();
  expect(sentIds()).toEqual(['a', 'b']);
  expect(queue()).toEqual([
    ['b', 0],
    ['c', 0],
  ]);
  expect(toast()).toMatchObject({ kind: 'success', text: '1 queued order synced to server.' });

  for (const seconds of [3, 6, 12, 24, 48, 60, 60]) {
    send.mockClear();
    await wait(seconds * 1000 - 1);
    expect(send).not.toHaveBeenCalled();
    await wait(1);
    expect(sentIds()).toEqual(['b']);
  }
  send.mockReset();
  await act(async () => {
    device.report({ isConnected: true, isInternetReachable: false });
    device.report({ isConnected: true });
  });
  expect(sentIds()).toEqual(['b', 'c']);
  expect(queue()).toEqual([]);
});

it.each<[OutboxMode, string | undefined]>([
  ['cash_paid', 'Cash Orders Failed to Sync'],
  ['save_only', undefined],
])('hands an order (%s) that was refused three times to staff', async (mode, title) => {
  await enqueue('a', mode);
  await enqueue('b');
  send.mockImplementation(async ({ id }) => {
    if (id === 'a') throw REFUSED;
  });
  const network = await start();
  expect(queue()).toEqual([['a', 1]]);
  useToastStore.setState({ toast: null });
  // Nothing else happens at the counter.
  await wait(120_000);
  expect(toast()?.title).toBe(title);
  expect(network.current).toMatchObject({
    pendingCount: 0,
    deadLetterQueue: [{ id: 'a', deadLetterReason: 'No such table', retryCount: 3 }],
    cashPaidDeadLetterCount: title ? 1 : 0,
  });

  send.mockReset();
  act(() => network.current.retryDeadLetter('a'));
  await act(async () => {
    expect(await network.current.triggerSync()).toEqual({ syncedCount: 1, remainingCount: 0 });
  });
  expect(network.current.deadLetterCount).toBe(0);
});

it('counts no outage as a refusal, and passes over an order that nobody looked at', async () => {
  await enqueue('a', 'cash_paid');
  await enqueue('b');
  const unavailable = { message: 'Service Unavailable', status: 503 };
  send.mockRejectedValueOnce(OFFLINE).mockRejectedValueOnce(OFFLINE).mockRejectedValueOnce(unavailable);
  await start();
  await wait(3_000);
  await wait(6_000);
  expect(sentIds()).toEqual(['a', 'a', 'a', 'b']);
  expect(queue()).toEqual([['a', 0]]);
  await wait(12_000);
  expect(queue()).toEqual([]);
});

it('lets unpaid orders past payments that get no answer, and asks for one payment at a time, each time another', async () => {
  await enqueue('a', 'cash_paid');
  await enqueue('b', 'cash_paid');
  await enqueue('c', 'pay_later');
  send.mockImplementation(async ({ mode }) => {
    if (mode !== 'cash_paid') return;
    await new Promise((resolve) => setTimeout(resolve, 30_000));
    throw new EdgeFunctionError(OFFLINE.message, { code: 'NETWORK_ERROR' });
  });
  await start();
  await wait(10_000);
  await enqueue('d', 'cash_paid');
  await wait(20_000);
  expect(sentIds()).toEqual(['a', 'c']);
  await wait(2_999);
  expect(sentIds()).toEqual(['a', 'c']);
  await wait(1);
  expect(sentIds()).toEqual(['a', 'c', 'b']);
  send.mockReset();
  await wait(36_000);
  expect(sentIds()).toEqual(['d', 'a', 'b']);
});

it.each([
  { code: '42501', message: 'You have no access to this location.' },
  Object.assign(new Error('Forbidden'), { code: 'EDGE_FUNCTION_ERROR', status: 403 }),
])("keeps another business's order until its staff are back: $message", async (refusal) => {
  await enqueue('a');
  await enqueue('b');
  send.mockRejectedValueOnce(refusal);
  await start();
  expect(sentIds()).toEqual(['a', 'b']);
  expect(queue()).toEqual([['a', 0]]);
  await wait(60_000);
  expect(queue()).toEqual([]);
});

it('waits for a sign-in', async () => {
  device.isSignedIn = false;
  await enqueue('a');
  await start();
  await wait(120_000);
  expect(send).not.toHaveBeenCalled();
  device.isSignedIn = true;
  await act(async () => device.announce('SIGNED_IN'));
  expect(sentIds()).toEqual(['a']);
});

it('sends each order once when several things start it, and takes along what came meanwhile', async () => {
  const network = await start();
  await enqueue('a');
  let finish = () => {};
  send.mockReturnValueOnce(new Promise((resolve) => (finish = resolve)));
  await act(async () => {
    void network.current.triggerSync();
    void network.current.triggerSync();
  });
  expect(network.current.isSyncing).toBe(true);
  await act(async () => {
    await enqueue('b');
    expect(await network.current.triggerSync()).toEqual({ syncedCount: 0, remainingCount: 2 });
    finish();
  });
  expect(sentIds()).toEqual(['a', 'b']);
  expect(network.current.isSyncing).toBe(false);
});

it('sends at once what is taken while it sends', async () => {
  await enqueue('a');
  send.mockImplementationOnce(async () => {
    await enqueue('b');
  });
  await start();
  expect(sentIds()).toEqual(['a', 'b']);
});

it('counts one refusal for a burst of triggers', async () => {
  const network = await start();
  await enqueue('a');
  send.mockRejectedValue(REFUSED);
  await act(async () => {
    await Promise.all([1, 2, 3].map(() => network.current.triggerSync()));
  });
  expect(queue()).toEqual([['a', 1]]);
});

it('sends an order that was queued while the tablet counts as online', async () => {
  await start();
  await enqueue('a');
  await wait(3_000);
  expect(sentIds()).toEqual(['a']);
});

it('tries soon again for an order that is taken long after the line broke', async () => {
  await enqueue('a');
  send.mockRejectedValue(OFFLINE);
  await start();
  await wait(95_000);
  send.mockReset();
  await enqueue('b');
  await wait(3_000);
  expect(sentIds()).toEqual(['a', 'b']);
});

it('sends nothing without a network, and notices its return whoever sees it first', async () => {
  device.state = { isConnected: false };
  await enqueue('a');
  const network = await start();
  await wait(120_000);
  expect(network.current.isConnected).toBe(false);
  expect(send).not.toHaveBeenCalled();
  device.state = { isConnected: true };
  await act(() => network.current.refreshNetworkStatus());
  expect(network.current.isConnected).toBe(true);
  expect(sentIds()).toEqual(['a']);
});

it('tries any network at once, though the device says that it leads nowhere', async () => {
  device.state = { isConnected: false };
  await enqueue('a');
  const network = await start();
  device.state = { isConnected: true, isInternetReachable: false };
  send.mockRejectedValueOnce(OFFLINE);
  await act(async () => device.report(device.state));
  expect(sentIds()).toEqual(['a']);
  // Android repeats itself whenever the signal changes.
  await act(async () => device.report(device.state));
  expect(sentIds()).toEqual(['a']);
  await wait(3_000);
  expect(sentIds()).toEqual(['a', 'a']);
  expect(network.current.isConnected).toBe(false);

  cleanup();
  await enqueue('b');
  await start();
  expect(sentIds()).toEqual(['a', 'a', 'b']);
});

const NO_INTERNET = { isConnected: true, isInternetReachable: false };

/** Something asks the backend, which answers or doesn't. */
async function ask(isAnswered: boolean): Promise<void> {
  vi.stubGlobal('fetch', async () => {
    if (isAnswered) return new Response('[]');
    throw OFFLINE;
  });
  await act(() => netFetch('https://backend.test/rest/v1/orders').catch(() => {}));
  vi.unstubAllGlobals();
}

it('is online while the backend answers, though the device sees no internet', async () => {
  device.state = NO_INTERNET;
  const network = await start();
  expect(network.current.isConnected).toBe(false);
  vi.mocked(refreshSessionNow).mockClear();
  await ask(true);
  await ask(true);
  expect(network.current.isConnected).toBe(true);
  expect(refreshSessionNow).toHaveBeenCalledOnce();
  // Whoever signs out sends what waits here.
  expect(await network.current.refreshNetworkStatus()).toBe(true);
  await wait(11_000);
  await ask(false);
  expect(network.current.isConnected).toBe(false);
  expect(await network.current.refreshNetworkStatus()).toBe(false);
});

it.each([
  ['it sees the internet', { isConnected: true, isInternetReachable: true }, true],
  ['it has no network', { isConnected: false, isInternetReachable: false }, false],
])('forgets answers once the device says that %s', async (_, state, isConnected) => {
  device.state = NO_INTERNET;
  const network = await start();
  for (const learn of [async () => device.report(state), network.current.refreshNetworkStatus]) {
    await ask(true);
    device.state = state;
    await act<unknown>(learn);
    // This one was on its way.
    await ask(true);
    expect(network.current.isConnected).toBe(isConnected);
    device.state = NO_INTERNET;
    await act(async () => device.report(NO_INTERNET));
    expect(network.current.isConnected).toBe(false);
  }
});

it('counts an answer that came before the device has said anything', async () => {
  const network = await start();
  device.report({ isConnected: true });
  await ask(true);
  await act(async () => device.report(NO_INTERNET));
  expect(network.current.isConnected).toBe(true);
});

it('tells what cash is still to be given back, also when the first look at its order found no network', async () => {
  const sale = { orderId: 5, orderKey: 'cart', receivedCents: 2000, changeCents: 460 };
  await storage.setItem('unread-cash-sale:last', JSON.stringify(sale));
  const order = transformOrder({ id: 5, number: 440, payment_status: 'paid' });
  vi.spyOn(functions, 'invokeCheckout').mockResolvedValue({});
  const look = vi.spyOn(orderService, 'getOrderById').mockRejectedValueOnce(OFFLINE).mockResolvedValue(order);
  const alert = vi.spyOn(nativeAlert, 'showNativeAlert').mockReturnValue();
  await start();
  expect(look).toHaveBeenCalledOnce();
  expect(alert).not.toHaveBeenCalled();
  await wait(120_000);
  const text = expect.stringContaining('To give back: $4.60');
  expect(alert).toHaveBeenCalledExactlyOnceWith('Already Paid', text, expect.anything());
});
