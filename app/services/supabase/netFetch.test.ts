import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { hearAnswers, netFetch } from './netFetch';

const ORDERS = 'https://backend.test/rest/v1/orders';
const CHECKOUT = 'https://backend.test/functions/v1/checkout';
const RELEASES = 'https://packages.test/repos/register/releases/latest';

const network = vi.fn<typeof fetch>();
let heard: boolean[];
let stopHearing: () => void;
let now = 0;

beforeEach(() => {
  now += 60_000;
  vi.spyOn(performance, 'now').mockImplementation(() => now);
  vi.stubGlobal('fetch', network);
  heard = [];
  stopHearing = hearAnswers((isAnswering) => heard.push(isAnswering));
});
afterEach(() => {
  stopHearing();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

const LOST = new TypeError('fetch failed: Unable to resolve host');
const answer = (status: number, text: string) => new Response(text, { status });
const PAGE = answer(502, '<html>Bad Gateway</html>');

it.each([
  ['an answer', ORDERS, answer(200, '[]'), [true]],
  ['a refusal', ORDERS, answer(403, '{"code":"42501"}'), [true]],
  ["a function's answer", CHECKOUT, answer(200, '{}'), [true]],
  ["a gateway's page", ORDERS, PAGE, []],
  ['a lost request', ORDERS, LOST, [false]],
  ['payments that are down', CHECKOUT, LOST, []],
  ['an answer of somebody else', RELEASES, answer(200, '{}'), []],
  ['no answer of somebody else', RELEASES, LOST, []],
])('learns from %s whether the backend answers', async (_, url, outcome, expected) => {
  network.mockImplementationOnce(async () => {
    if (outcome instanceof Response) return outcome;
    throw outcome;
  });
  await netFetch(url).catch(() => {});
  expect(heard).toEqual(expected);
});

it('learns nothing from a request that was called off', async () => {
  network.mockImplementationOnce(
    (_, init) =>
      new Promise((_resolve, reject) => init?.signal?.addEventListener('abort', () => reject(LOST))),
  );
  const caller = new AbortController();
  const request = netFetch(ORDERS, { signal: caller.signal });
  caller.abort();
  await expect(request).rejects.toBe(LOST);
  expect(heard).toEqual([]);
});

it('takes one lost answer for no outage while others arrive', async () => {
  let lose = () => {};
  network.mockReturnValueOnce(new Promise((_, reject) => (lose = () => reject(LOST))));
  network.mockResolvedValueOnce(answer(200, '[]')).mockRejectedValueOnce(LOST);
  const slow = netFetch(ORDERS);
  await netFetch(ORDERS);
  now += 11_000;
  lose();
  await expect(slow).rejects.toMatchObject({ code: 'NETWORK_ERROR' });
  expect(heard).toEqual([true]);
  // What arrived long before it began says nothing of the line as it is now.
  now += 11_000;
  await expect(netFetch(ORDERS)).rejects.toMatchObject({ code: 'NETWORK_ERROR' });
  expect(heard).toEqual([true, false]);
});

it('takes a request that always fails at once for no outage when the others are answered', async () => {
  network.mockImplementation(async (url) => {
    if (url === ORDERS) throw LOST;
    return answer(200, '[]');
  });
  await netFetch(CHECKOUT);
  await expect(netFetch(ORDERS)).rejects.toMatchObject({ code: 'NETWORK_ERROR' });
  expect(heard).toEqual([true]);
});
