import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { createClient } from '@supabase/supabase-js';
import { afterEach, beforeAll, describe, expect, it } from 'vitest';
import { startBackend } from './server';
import { anonymousClient, signIn, testBackend } from './testing';
import { addPeople, CASHIER } from './testPeople';

beforeAll(async () => {
  await addPeople();
});

describe('a bad network', () => {
  afterEach(async () => (await testBackend()).faults.clear());

  const rename = async (name: string) => {
    const client = await signIn(CASHIER);
    const { faults } = await testBackend();
    return {
      faults,
      write: () => client.from('customers').insert({ business_id: 9001, name }),
      written: async () => (await client.from('customers').select('id').eq('name', name)).data?.length,
    };
  };

  it('loses a request before the work, or its answer after it', async () => {
    const { faults, write, written } = await rename('Lost');
    faults.add({ kind: 'lose-request', target: 'rest/customers' });
    expect((await write()).error?.message).toMatch(/fetch failed/);
    expect(await written()).toBe(0);
    faults.add({ kind: 'lose-answer', target: 'rest/customers' });
    expect((await write()).error?.message).toMatch(/fetch failed/);
    expect(await written()).toBe(1);
  });

  it('strikes the named call only, as often as asked', async () => {
    const { faults, write, written } = await rename('Refused');
    faults.add({ kind: 'refuse', target: 'rest/customers', times: 2, status: 502 });
    expect((await (await anonymousClient()).rpc('nothing')).status).toBe(404);
    expect([(await write()).status, (await write()).status, (await write()).status]).toEqual([502, 502, 201]);
    expect(await written()).toBe(1);
  });
});

describe('edge functions', () => {
  it('run with the settings of this server', async () => {
    const client = await signIn(CASHIER);
    const known = await client.functions.invoke('stripe_config', { body: { test_mode: true } });
    expect(known.error ?? known.data).toMatchObject({ publishableKey: expect.stringMatching(/^pk_test/) });
    const unknown = await client.functions.invoke('../_shared/fields', { body: {} });
    expect(unknown.error?.context.status).toBe(404);
  });
});

describe('a data folder', () => {
  it('keeps data and sessions over a restart, and serves one server at a time', async () => {
    const dataDir = mkdtempSync(`${tmpdir()}/backend-`);
    const options = { port: 0, dataDir, seed: false, log: () => {} };
    const first = await startBackend(options);
    await first.db.exec(`
      insert into auth.users (id, email) values ('8a1b4f6e-6f0a-4c2e-9a51-0f6f2d1f9001', '${CASHIER}');
      insert into public.businesses (id, name) values (9001, 'One');
      insert into public.admins (user_id, business_id) values ('8a1b4f6e-6f0a-4c2e-9a51-0f6f2d1f9001', 9001);
    `);
    const client = createClient(first.url, first.anonKey, { auth: { persistSession: false } });
    await client.auth.signInWithOtp({ email: CASHIER });
    await client.auth.verifyOtp({ email: CASHIER, token: first.codeFor(CASHIER) ?? '', type: 'email' });
    const session = (await client.auth.getSession()).data.session;
    await expect(startBackend(options)).rejects.toThrow(/in use/);
    await first.close();

    const second = await startBackend(options);
    const again = createClient(second.url, 'the public key of some other project', {
      auth: { persistSession: false },
    });
    await again.auth.setSession({
      access_token: session?.access_token ?? '',
      refresh_token: session?.refresh_token ?? '',
    });
    expect((await again.from('businesses').select('name')).data).toEqual([{ name: 'One' }]);
    await second.close();
    rmSync(dataDir, { recursive: true });
  });
});
