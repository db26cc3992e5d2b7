import { afterEach, beforeAll, expect, it, vi } from 'vitest';
import { signInTo, testBackend } from '../../../local-backend/testing';
import { addPeople, CASHIER } from '../../../local-backend/testPeople';

const { disk: stored, storage } = await vi.hoisted(async () =>
  (await import('../../../test/deviceStorage')).deviceStorage(),
);
vi.mock('../../../platform/storage', () => ({ storage }));

const MINUTE = 60_000;
const HOUR = 60 * MINUTE;
const SESSION_KEY = 'sb-127-auth-token';

/** A signed-in tablet whose clock is this far ahead of the service's. */
async function tabletAhead(byMs: number) {
  vi.resetModules();
  stored.clear();
  (await testBackend()).clock.aheadMs = -byMs;
  const app = await import('./client');
  await signInTo(app.supabase, CASHIER);
  // Its own alone: those of earlier tests go on renewing theirs in the background.
  let renewals = 0;
  app.supabase.auth.onAuthStateChange((event) => {
    if (event === 'TOKEN_REFRESHED') renewals += 1;
  });
  return { ...app, renewals: () => renewals };
}
type Tablet = Awaited<ReturnType<typeof tabletAhead>>;

const readLocations = async ({ supabase }: Tablet) => {
  const { data, error } = await supabase.from('locations').select('id').eq('business_id', 9001);
  return error ?? data;
};
const FOUND = [{ id: 9001 }];

beforeAll(async () => {
  await addPeople();
  vi.stubEnv('EXPO_PUBLIC_SUPABASE_URL', (await testBackend()).url);
});
afterEach(async () => {
  vi.useRealTimers();
  (await testBackend()).clock.aheadMs = 0;
});

it.each([
  ['three hours behind', -3 * HOUR],
  ['ten minutes behind', -10 * MINUTE],
  ['right', 0],
  ['ten minutes ahead', 10 * MINUTE],
  ['three hours ahead', 3 * HOUR],
])('works for hours on a tablet whose clock is %s, and renews its sign-in once in each', async (_, byMs) => {
  const tablet = await tabletAhead(byMs);
  vi.useFakeTimers({ toFake: ['Date'] });
  for (let minutes = 0; minutes < 180; minutes += 5) {
    vi.setSystemTime(Date.now() + 5 * MINUTE);
    expect(await readLocations(tablet)).toEqual(FOUND);
  }
  expect(tablet.renewals()).toBe(3);
});

it.each([
  ['set back two hours', 2 * HOUR],
  ['set back, with a sign-in that an older app has stored', 2 * HOUR, 2 * HOUR],
])(
  'goes on when the clock was %s: all refused requests together renew the sign-in once',
  async (_, byMs, ahead = 0) => {
    const tablet = await tabletAhead(0);
    const session = JSON.parse(stored.get(SESSION_KEY) ?? '');
    stored.set(SESSION_KEY, JSON.stringify({ ...session, expires_at: session.expires_at + ahead / 1000 }));
    (await testBackend()).clock.aheadMs = byMs;

    const { supabase, invokeEdge } = tablet;
    const locations = supabase.from('locations');
    const [query, count, procedure, edge, ...others] = await Promise.all([
      readLocations(tablet),
      // A refusal of this one has no body.
      locations.select('id', { count: 'exact', head: true }).eq('business_id', 9001),
      supabase.rpc('nothing'),
      invokeEdge('stripe_config', { test_mode: true }),
      ...Array.from({ length: 10 }, () => readLocations(tablet)),
    ]);
    expect([query, ...others]).toEqual(Array.from({ length: 11 }, () => FOUND));
    expect(count.count).toBe(1);
    expect(procedure.status).toBe(404);
    expect(edge).toMatchObject({ publishableKey: expect.any(String) });
    expect(tablet.renewals()).toBe(1);
  },
);

it('asks no more for tokens when the backend refuses new ones, too', async () => {
  const tablet = await tabletAhead(0);
  const { clock } = await testBackend();
  clock.aheadMs = 2 * HOUR;
  expect(await readLocations(tablet)).toEqual(FOUND);
  clock.aheadMs = 4 * HOUR;
  for (let i = 0; i < 3; i += 1)
    expect(await readLocations(tablet)).toMatchObject({ message: 'JWT expired' });
  expect(tablet.renewals()).toBe(1);
});

it('follows changes after the clock was set back, though nothing else asks the backend', async () => {
  const tablet = await tabletAhead(0);
  const { db, clock } = await testBackend();
  clock.aheadMs = 2 * HOUR;
  const onUpdate = vi.fn<(business: { name: string | null }) => void>();
  const { subscribeBusinessPaymentConfig } = await import('../../data/paymentsRepo');
  const stop = subscribeBusinessPaymentConfig({ businessId: 9001, onUpdate });
  await vi.waitFor(async () => {
    await db.exec(`update public.businesses set name = 'Uno' where id = 9001`);
    expect(onUpdate.mock.lastCall?.[0].name).toBe('Uno');
  });
  expect(tablet.renewals()).toBe(1);
  stop();
  await tablet.supabase.removeAllChannels();
});
