import { REALTIME_SUBSCRIBE_STATES, type SupabaseClient } from '@supabase/supabase-js';
import { afterAll, beforeAll, describe, expect, it, vi } from 'vitest';
import { signIn, testBackend } from '../testing';
import { addPeople, CASHIER, OUTSIDER } from '../testPeople';

const clients: SupabaseClient[] = [];

beforeAll(async () => {
  await addPeople();
});
afterAll(() => Promise.all(clients.map((client) => client.removeAllChannels())));

interface Seen {
  eventType: string;
  new: Record<string, unknown>;
  old: Record<string, unknown>;
}

async function follow(email: string, filter: string): Promise<Seen[]> {
  const client = await signIn(email);
  clients.push(client);
  const seen: Seen[] = [];
  await new Promise<void>((resolve, reject) => {
    client
      .channel(`orders-${email}-${filter}`)
      .on('postgres_changes', { event: '*', schema: 'public', table: 'orders', filter }, (change) =>
        seen.push(change),
      )
      .on('postgres_changes', { event: 'UPDATE', schema: 'public', table: 'businesses' }, (change) =>
        seen.push(change),
      )
      .subscribe((status, error) => {
        if (status === REALTIME_SUBSCRIBE_STATES.SUBSCRIBED) resolve();
        else reject(error ?? new Error(status));
      });
  });
  return seen;
}

describe('row changes', () => {
  it('reach those who asked for them and may see the row, in order', async () => {
    const { db } = await testBackend();
    const [here, elsewhere, outsider] = [
      await follow(CASHIER, 'location_id=eq.9001'),
      await follow(CASHIER, 'location_id=eq.9002'),
      await follow(OUTSIDER, 'location_id=eq.9001'),
    ];
    await db.exec(`
      insert into public.orders (id, business_id, location_id, status) values (9001, 9001, 9001, 'pending');
      update public.orders set status = 'done' where id = 9001;
    `);
    await vi.waitFor(() => expect(here).toHaveLength(2));
    await db.exec('delete from public.orders where id = 9001');
    await vi.waitFor(() => expect(here).toHaveLength(3));
    expect(here.map((change) => [change.eventType, change.new['status']])).toEqual([
      ['INSERT', 'pending'],
      ['UPDATE', 'done'],
      ['DELETE', undefined],
    ]);
    expect(here[2]?.old).toEqual({ id: 9001 });
    expect(elsewhere).toEqual([]);
    // Nobody can look up who might have seen a row that is gone; only its id is told.
    expect(outsider.map((change) => change.eventType)).toEqual(['DELETE']);
  });

  it('come through the API too, and not from a change that was undone', async () => {
    const { db } = await testBackend();
    const seen = await follow(CASHIER, 'business_id=eq.9001');
    await db
      .transaction(async (tx) => {
        await tx.exec(`update public.businesses set name = 'Undone' where id = 9001`);
        await tx.rollback();
      })
      .catch(() => {});
    await db.exec(`update public.businesses set stripe_test_mode = false where id = 9001`);
    await vi.waitFor(() => expect(seen).toHaveLength(1));
    expect(seen[0]?.new).toMatchObject({ id: 9001, name: 'One', stripe_test_mode: false });
  });
});
