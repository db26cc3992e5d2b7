import { afterEach, expect, test, vi } from 'vitest';
import { configureLocalBackend, findLocalBackend } from './localBackend';
import { getDeviceAddress, getNetworkState, networkStateService } from './network';

const answers =
  (body: unknown, status = 200) =>
  async () =>
    new Response(JSON.stringify(body), { status });
const info = { local: true, address: '192.168.1.20', printer: { host: '127.0.0.1', port: 9100 } };

function start(fetchAnswer: () => Promise<Response>, onLine = true) {
  vi.stubGlobal('fetch', fetchAnswer);
  vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(onLine);
  configureLocalBackend({ baseUrl: 'http://localhost:8080', accessToken: async () => 'token' });
}

afterEach(() => {
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

const noAnswer = async () => {
  throw new TypeError('Failed to fetch');
};

test.each([
  ['a network', true, noAnswer, true],
  ['no network', false, noAnswer, false],
  ['no network, but a backend on this computer', false, answers(info), true],
  ['no network and a hosted project behind a cache', false, answers({ message: 'no route' }, 404), false],
])('with %s', async (_, onLine, fetchAnswer, isConnected) => {
  start(fetchAnswer, onLine);
  expect(await getNetworkState()).toMatchObject({ isConnected });
});

test('reports only the latest of two quick changes', async () => {
  start(answers(info), false);
  const listener = vi.fn();
  const unsubscribe = networkStateService.subscribe(listener);
  window.dispatchEvent(new Event('offline'));
  vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(true);
  window.dispatchEvent(new Event('online'));
  await vi.waitFor(() => expect(listener).toHaveBeenCalled());
  await findLocalBackend();
  expect(listener.mock.calls).toEqual([[{ isConnected: true, isInternetReachable: true }]]);
  unsubscribe();
});

test('knows the address from the local backend, and asks again after a lost answer', async () => {
  start(noAnswer);
  expect(await getDeviceAddress()).toBe('');
  vi.stubGlobal('fetch', answers(info));
  expect(await getDeviceAddress()).toBe('192.168.1.20');
});

test('takes the page of a hosted project for no local backend', async () => {
  start(async () => new Response('<!doctype html>'));
  expect(await findLocalBackend()).toBeNull();
});
