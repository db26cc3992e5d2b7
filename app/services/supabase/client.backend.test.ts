import { setTimeout as sleep } from 'node:timers/promises';
import { afterAll, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { cut, signIn, signInTo, testBackend } from '../../../local-backend/testing';
import { addPeople, CASHIER } from '../../../local-backend/testPeople';

const { disk: stored, storage } = await vi.hoisted(async () =>
  (await import('../../../test/deviceStorage')).deviceStorage(),
);
vi.mock('../../../platform/storage', () => ({ storage }));

const SESSION_KEY = 'sb-127-auth-token';
const reachBackend = globalThis.fetch;
let isOnline = true;

/** The app's module as a start of the app loads it. */
async function startApp() {
  vi.resetModules();
  return import('./client');
}
type App = Awaited<ReturnType<typeof startApp>>;

const signInHere = ({ supabase }: App) => signInTo(supabase, CASHIER);

const readLocations = async ({ supabase }: App) =>
  supabase.from('locations').select('id').eq('business_id', 9001);

beforeAll(async () => {
  await addPeople();
  // The public key stays the built-in one, as in the browser.
  vi.stubEnv('EXPO_PUBLIC_SUPABASE_URL', (await testBackend()).url);
  vi.stubGlobal('fetch', (...request: Parameters<typeof fetch>) =>
    isOnline ? reachBackend(...request) : Promise.reject(new TypeError('fetch failed')),
  );
});
beforeEach(() => {
  isOnline = true;
  stored.clear();
});
afterAll(() => {
  vi.unstubAllGlobals();
});

it('starts without a network on a token that ran out, and works again when the network returns', async () => {
  await signInHere(await startApp());
  const session = JSON.parse(stored.get(SESSION_KEY) ?? '');
  stored.set(SESSION_KEY, JSON.stringify({ ...session, access_token: 'ran.out.now', expires_at: 1 }));
  isOnline = false;

  const app = await startApp();
  const startedAt = Date.now();
  expect((await app.supabase.auth.getSession()).data.session?.user.email).toBe(CASHIER);
  expect(Date.now() - startedAt).toBeLessThan(10_000);
  expect(app.isNetworkError((await readLocations(app)).error)).toBe(true);

  isOnline = true;
  await app.refreshSessionNow();
  expect((await readLocations(app)).data).toEqual([{ id: 9001 }]);
});

it('ends the session of this device alone', async () => {
  const app = await startApp();
  await signInHere(app);
  const otherTablet = await signIn(CASHIER);
  await app.supabase.auth.signOut();

  expect((await readLocations(app)).data ?? []).toEqual([]);
  expect((await otherTablet.auth.refreshSession()).error).toBeNull();
  expect((await otherTablet.from('locations').select('id').eq('business_id', 9001)).data).toHaveLength(1);
});

it('hears of changes that only the signed-in person may see', async () => {
  const app = await startApp();
  // The connection stands before anybody has signed in.
  app.supabase.realtime.connect();
  await signInHere(app);
  const onUpdate = vi.fn<(business: { name: string | null }) => void>();
  const { subscribeBusinessPaymentConfig } = await import('../../data/paymentsRepo');
  const stop = subscribeBusinessPaymentConfig({ businessId: 9001, onUpdate });
  await vi.waitFor(() => expect(onUpdate).toHaveBeenCalled());
  const { db } = await testBackend();
  await db.exec(`update public.businesses set name = 'Uno' where id = 9001`);
  await vi.waitFor(() => expect(onUpdate.mock.lastCall?.[0].name).toBe('Uno'));

  // Read again, as each minute, just before it changes; that answer comes last.
  const ask = vi.spyOn(globalThis, 'fetch');
  await cut({ kind: 'slow', target: 'businesses', ms: 600 });
  await app.supabase.auth.refreshSession();
  await sleep(200);
  await db.exec(`update public.businesses set name = 'Due' where id = 9001`);
  await Promise.all(ask.mock.results.map(({ value }) => value));
  await sleep(50);
  expect(onUpdate.mock.lastCall?.[0].name).toBe('Due');
  stop();
});
