import { createClient, type SupabaseClient } from '@supabase/supabase-js';
import { WebSocket } from 'ws';
import { reseed } from './database/demonstration';
import type { Fault } from './faults';
import { startBackend, type LocalBackend } from './server';

// Node 20 has none, and the client library does not start without.
if (!('WebSocket' in globalThis)) Object.assign(globalThis, { WebSocket });

const shared = globalThis as typeof globalThis & { testBackend?: Promise<LocalBackend> };

/** One server for all test files of a worker: starting one takes longer than most tests. */
export const testBackend = (): Promise<LocalBackend> =>
  (shared.testBackend ??= startBackend({ port: 0, seed: true, log: () => {} }));

/** Ends the worker's server, whose tables a test has changed for good; the next file starts another one. */
export async function discardBackend(): Promise<void> {
  const backend = await testBackend();
  shared.testBackend = undefined;
  await backend.close();
}

export async function anonymousClient(): Promise<SupabaseClient> {
  const { url, anonKey } = await testBackend();
  return createClient(url, anonKey, {
    auth: { persistSession: false, autoRefreshToken: false },
    db: { retry: false },
  });
}

/** Signs in the way people do it. */
export async function signInTo(client: SupabaseClient, email: string): Promise<void> {
  const sent = await client.auth.signInWithOtp({ email, options: { shouldCreateUser: false } });
  if (sent.error) throw sent.error;
  const token = (await testBackend()).codeFor(email) ?? '';
  const { error } = await client.auth.verifyOtp({ email, token, type: 'email' });
  if (error) throw error;
}

/** The app's own client library, signed in. */
export async function signIn(email: string): Promise<SupabaseClient> {
  const client = await anonymousClient();
  await signInTo(client, email);
  return client;
}

/** Lets the next requests go wrong. */
export async function cut(...faults: Fault[]): Promise<void> {
  const backend = await testBackend();
  for (const fault of faults) backend.faults.add(fault);
}

/** Whether an earlier test file of this worker has used the server. */
export const isRunning = (): boolean => shared.testBackend !== undefined;

/** The demonstration data as they were at the start, and a network without faults. */
export async function reset(): Promise<void> {
  const { db, faults, clock } = await testBackend();
  faults.clear();
  clock.aheadMs = 0;
  await reseed(db);
}
