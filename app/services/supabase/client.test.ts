import AsyncStorage from '@react-native-async-storage/async-storage';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { getFreshAccessToken, refreshSessionNow, supabase, invokeEdge } from './client';
import { isNetworkError, isNoAnswer } from './errors';

const SESSION_KEY = 'sb-localhost-auth-token';
const seconds = () => Math.floor(Date.now() / 1000);
const session = (name: string, expiresIn: number) => ({
  access_token: `token-${name}`,
  refresh_token: `refresh-${name}`,
  token_type: 'bearer',
  expires_in: 3600,
  expires_at: seconds() + expiresIn,
  user: { id: '0b8f6c1e-51f5-4a37-9d2c-3c1f7c3c9a10', email: 'ana@example.com' },
});
const signIn = (expiresIn: number, name = 'old') =>
  AsyncStorage.setItem(SESSION_KEY, JSON.stringify(session(name, expiresIn)));

/** The sign-in service names its version where it refuses. */
const json = (body: unknown, status = 200) =>
  new Response(JSON.stringify(body), {
    status,
    headers: {
      'content-type': 'application/json',
      ...(status >= 400 && { 'x-supabase-api-version': '2024-01-01' }),
    },
  });
const unreachable = () => Promise.reject(new TypeError('fetch failed: Unable to resolve host'));
const neverAnswers = () => new Promise<Response>(() => {});

const network = vi.fn<(url: string, init: RequestInit) => Promise<Response>>();
const requests = (part: string) => network.mock.calls.filter(([url]) => url.includes(part));
const sentHeader = (part: string, name: string) => new Headers(requests(part).at(-1)?.[1].headers).get(name);

beforeEach(() => {
  // Waiting takes no time here, while the clock runs as if it did.
  vi.useFakeTimers().setTimerTickMode('nextTimerAsync');
  network.mockReset();
  vi.stubGlobal('fetch', network);
});

afterEach(async () => {
  // Ends what a test left open, so that the next one starts signed out and with a network.
  network.mockImplementation(() => Promise.resolve(json({ code: 'refresh_token_not_found' }, 400)));
  await refreshSessionNow();
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

describe('an outage', () => {
  it('keeps a person signed in whose token ran out, and goes on at once when the network returns', async () => {
    await signIn(-600);
    network.mockImplementation(unreachable);

    expect((await supabase.auth.getSession()).data.session?.user.email).toBe('ana@example.com');
    const { error } = await supabase.from('orders').select('id');
    expect(isNetworkError(error)).toBe(true);
    expect(isNetworkError((await supabase.auth.getUser()).error)).toBe(true);
    await expect(getFreshAccessToken()).rejects.toMatchObject({ code: 'NETWORK_ERROR' });
    await expect(invokeEdge('checkout')).rejects.toMatchObject({
      name: 'EdgeFunctionError',
      code: 'NETWORK_ERROR',
    });
    expect(requests('/rest/')).toHaveLength(0);

    network.mockImplementation(async (url) => json(url.includes('/token') ? session('new', 3600) : []));
    await refreshSessionNow();
    await supabase.from('orders').select('id');
    expect(sentHeader('/rest/', 'authorization')).toBe('Bearer token-new');
  });

  it('ends a session only when the backend itself refuses it', async () => {
    await signIn(-600);
    network.mockImplementation(async () => new Response('<html>Blocked</html>', { status: 403 }));
    expect((await supabase.auth.getSession()).data.session).not.toBeNull();

    network.mockImplementation(async () => json({ code: 'refresh_token_not_found' }, 400));
    await refreshSessionNow();
    expect((await supabase.auth.getSession()).data.session).toBeNull();
    await expect(getFreshAccessToken()).rejects.toMatchObject({
      code: 'AUTH_REQUIRED',
      message: 'User session missing or expired. Please sign in again.',
    });
  });

  it.each([
    ['a token still good', 3600],
    ['a token that ran out', -600],
  ])('signs out with %s while nothing answers', async (_, expiresIn) => {
    await signIn(expiresIn);
    network.mockImplementation(neverAnswers);
    const startedAt = Date.now();
    expect(await supabase.auth.signOut()).toEqual({ error: null });
    expect(Date.now() - startedAt).toBeLessThan(2500);
    expect(await AsyncStorage.getItem(SESSION_KEY)).toBeNull();
    expect(requests('/logout')[0]?.[0]).toContain('scope=local');
  });

  it('fails a request that gets no answer', async () => {
    await signIn(3600);
    network.mockImplementation(neverAnswers);
    const startedAt = Date.now();
    const read = supabase.from('orders').select('id');
    const call = invokeEdge('checkout').catch((error: unknown) => error);
    expect(isNetworkError((await read).error)).toBe(true);
    expect(Date.now() - startedAt).toBeLessThan(11_000);
    expect(await call).toMatchObject({ code: 'NETWORK_ERROR', message: 'Network request failed' });
    expect(Date.now() - startedAt).toBeLessThan(31_000);
  });
});

it('repeats a request once that the database has ended for another one', async () => {
  await signIn(3600);
  const deadlock = { code: '40P01', message: 'deadlock detected' };
  network.mockResolvedValueOnce(json(deadlock, 500)).mockResolvedValueOnce(json([{ id: 7 }]));
  const close = () => supabase.from('orders').update({ closed: true }).eq('id', 7).select('id');
  expect(await close()).toMatchObject({ data: [{ id: 7 }], error: null });
  expect(requests('/rest/').map(([, { body }]) => body)).toEqual(['{"closed":true}', '{"closed":true}']);

  network.mockImplementation(async () => json(deadlock, 500));
  expect(await close()).toMatchObject({ error: deadlock });
  expect(requests('/rest/')).toHaveLength(4);
});

const PAGE = '<html>Bad Gateway</html>';
it.each([
  [403, PAGE],
  [500, PAGE],
  [502, PAGE],
  [400, '{"message":"Project not specified"}'],
  [500, '{"error":"Internal server error"}'],
  [402, '{"message":"Service for this project is restricted"}'],
  [521, '{"message":"Web server is down"}'],
  [546, '{"code":"WORKER_LIMIT"}'],
  [200, ` ${PAGE}`],
  [405, '{"code":"25006","message":"cannot execute INSERT in a read-only transaction"}'],
  [500, '{"code":"57P02","message":"terminating connection because of crash of another server process"}'],
])('tells an outage that is reported as %i %s from a refusal', async (status, body) => {
  await signIn(3600);
  network.mockImplementation(async () => new Response(body, { status }));
  const failures = [
    await supabase.from('orders').select('id'),
    await supabase.auth.signInWithOtp({ email: 'ana@example.com' }),
  ];
  expect(failures.map(({ error }) => isNoAnswer(error))).toEqual([true, true]);
});

it('ends a session whose token is refused once it can not be renewed either', async () => {
  await signIn(3600, 'revoked');
  network.mockImplementation(async () => json({ message: 'Who are you?' }, 401));
  await expect(invokeEdge('checkout')).rejects.toMatchObject({
    message: 'Who are you?',
    code: 'UNAUTHORIZED',
    status: 401,
  });
  expect(await AsyncStorage.getItem(SESSION_KEY)).toBeNull();
});

it('goes on with a renewed sign-in that a full device does not take', async () => {
  await signIn(-600);
  vi.spyOn(console, 'warn').mockReturnValue();
  const write = vi.spyOn(AsyncStorage, 'setItem').mockRejectedValue(new Error('QuotaExceededError'));
  network.mockImplementation(async (url) => json(url.includes('/token') ? session('new', 3600) : []));
  for (let i = 0; i < 2; i += 1) expect((await supabase.from('orders').select('id')).error).toBeNull();
  expect(sentHeader('/rest/', 'authorization')).toBe('Bearer token-new');
  expect(requests('/token')).toHaveLength(1);
  write.mockRestore();
  await supabase.auth.signOut();
  expect((await supabase.auth.getSession()).data.session).toBeNull();
});

it.each([
  [402, 'the sign-in service'],
  [409, 'the sign-in service'],
  [429, 'the sign-in service'],
  [400, 'a gateway'],
  [401, 'a gateway'],
  [403, 'a gateway'],
])('keeps a session whose renewal is answered with %i by %s', async (status, who) => {
  // The client doesn't ask again for a token whose renewal an earlier test has seen refused.
  await signIn(-600, String(status));
  network.mockImplementation(async () => {
    const answer = json({ code: 'not_now', message: 'Not now' }, status);
    if (who === 'a gateway') answer.headers.delete('x-supabase-api-version');
    return answer;
  });
  expect((await supabase.auth.getSession()).data.session).not.toBeNull();
  expect(requests('/token')).not.toHaveLength(0);
});

it('takes an answer that broke off for none', async () => {
  await signIn(3600);
  // Long enough to be judged by its brackets.
  const rows = Array.from({ length: 3000 }, (_, id) => ({ id, tags: ['hot'], note: 'Door [2' }));
  const whole = JSON.stringify(rows);
  const headers = { 'content-type': 'application/json; charset=utf-8' };
  const read = async (text: string) => {
    network.mockImplementation(async () => new Response(text, { headers }));
    return supabase.from('orders').select('id');
  };
  expect((await read(whole)).data).toEqual(rows);
  for (const length of [0, 20, whole.length / 2, whole.lastIndexOf(']', whole.length - 2) + 1]) {
    expect(isNetworkError((await read(whole.slice(0, length))).error)).toBe(true);
  }

  network.mockImplementation(
    async () => new Response(null, { headers: { ...headers, 'content-range': '*/7' } }),
  );
  expect(await supabase.from('orders').select('id', { count: 'exact', head: true })).toMatchObject({
    count: 7,
  });
  network.mockImplementation(async () => new Response(null, { status: 204, headers }));
  expect((await supabase.from('orders').delete().eq('id', 7)).error).toBeNull();
});

describe('invokeEdge', () => {
  beforeEach(() => signIn(3600));

  it('sends the token, the key and the headers of its caller', async () => {
    network.mockImplementation(async () => json({ total: 1250 }));
    expect(
      await invokeEdge('checkout', { order_id: 7 }, { idempotencyKey: 'k-1', headers: { 'x-till': '2' } }),
    ).toEqual({
      total: 1250,
    });
    expect(sentHeader('/functions/v1/checkout', 'authorization')).toBe('Bearer token-old');
    expect(sentHeader('/functions/v1/checkout', 'x-idempotency-key')).toBe('k-1');
    expect(sentHeader('/functions/v1/checkout', 'x-till')).toBe('2');
    expect(requests('/functions/')[0]?.[1].body).toBe('{"order_id":7}');

    await invokeEdge('cancel', {}, { idempotencyKey: '' });
    expect(sentHeader('/functions/v1/cancel', 'x-idempotency-key')).toBeNull();
  });

  it.each([
    [200, '{"error":"Already paid"}', { message: 'Already paid', code: 'EDGE_FUNCTION_ERROR' }],
    [200, '{"error":"Declined","code":"card_declined"}', { message: 'Declined', code: 'card_declined' }],
    [200, '{"error":{"message":"Broken"}}', { message: 'Broken', code: 'EDGE_FUNCTION_ERROR' }],
    [404, '{"error":"Gone","code":"missing"}', { status: 404, data: { error: 'Gone', code: 'missing' } }],
    [404, '{"code":"NOT_FOUND","message":"Never deployed"}', { message: 'Never deployed', status: 404 }],
    [404, '{"code":"NOT_FOUND_FUNCTION_BLOB","message":"Gone"}', { code: 'NO_ANSWER' }],
    [500, '{"code":"WORKER_ERROR","message":"It exited"}', { code: 'NO_ANSWER' }],
    [500, '{"error":"Something went wrong"}', { message: 'Something went wrong', status: 500 }],
    [503, '{"message":"upstream connect error"}', { code: 'NO_ANSWER', status: 503 }],
    [503, '{"error":"Cards are not set up"}', { message: 'Cards are not set up', status: 503 }],
  ])('turns the answer %i %s into an error', async (status, body, error) => {
    const headers = { 'content-type': 'application/json' };
    network.mockImplementation(async () => new Response(body, { status, headers }));
    await expect(invokeEdge('checkout')).rejects.toMatchObject({ name: 'EdgeFunctionError', ...error });
  });

  it.each([PAGE, 'Back soon', ''])('takes a success that reads "%s" for no answer', async (text) => {
    network.mockImplementation(async () => new Response(text));
    await expect(invokeEdge('checkout')).rejects.toMatchObject({ code: 'NO_ANSWER' });
  });
});

it.each([
  [null, false],
  ['Failed to FETCH', true],
  [new Error('Request TimeOut'), true],
  [new DOMException('Stopped', 'AbortError'), true],
  [{ message: 'TypeError: Network request failed' }, true],
  [new Error(''), false],
  [{ message: 'Invalid token' }, false],
])('isNetworkError(%s) is %s', (failure, expected) => {
  expect(isNetworkError(failure)).toBe(expected);
});
