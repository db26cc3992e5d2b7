import type { SupabaseClient } from '@supabase/supabase-js';
import { Refusal, UnknownOutcome, isUnclear } from './refusal.ts';

const REFUSED_RIGHT = '42501';
const REFUSED_REQUEST = ['P0001', '22023', '22P02', '22003'];
const TRIES = 3;

/**
 * Calls one of the backend's own procedures. They may be repeated, and must be when no answer came: the money may have
 * moved already.
 */
export async function callProcedure<T>(backend: SupabaseClient, name: string, args: object): Promise<T> {
  for (let tried = 1; ; tried += 1) {
    const { data, error, status } = await backend.rpc(name, args);
    if (!error) return data;
    if (error.code === REFUSED_RIGHT) throw new Refusal(403, error.message);
    if (REFUSED_REQUEST.includes(error.code)) throw new Refusal(400, error.message);
    console.error(`${name} failed: ${error.code} ${error.message}`);
    if (!isUnclear(error.code, status)) throw new Refusal(500, 'Something went wrong. Please try again.');
    if (tried === TRIES) throw new UnknownOutcome();
  }
}
