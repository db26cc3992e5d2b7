import { createClient } from '@supabase/supabase-js';
import { AppState } from 'react-native';
import { at, textField } from '../../shared/fields';
import { callFailure, networkFailure, wording } from './edgeFailure';
import { EdgeFunctionError, NetworkError } from './errors';
import { addressOf } from './netFetch';
import { RefreshFetch } from './refreshFetch';
import { renewingFetch } from './renewingFetch';
import { DeviceSession } from './session';
import { readBackendSettings } from './settings';
import { SignInStore } from './signInStore';

export { EdgeFunctionError, isNetworkError } from './errors';

const { url, anonKey } = readBackendSettings();
const refresh = new RefreshFetch();
const signInStore = new SignInStore();
const ask = renewingFetch((refused) => session.tokenAfter(refused));

/** The one connection to the backend. */
export const supabase = createClient(url, anonKey, {
  auth: {
    storage: signInStore,
    flowType: 'pkce',
    persistSession: true,
    autoRefreshToken: true,
    detectSessionInUrl: false,
    // Its initialisation waits for a refresh and holds back every sign-in event until then.
    skipAutoInitialize: true,
  },
  // Its own repeated reads would keep a screen waiting for seven seconds before it learns that the network is missing.
  db: { retry: false },
  global: {
    fetch: (input, init) => {
      const address = addressOf(input);
      return (address.includes('/auth/v1/') ? refresh.fetch : ask)(address, init);
    },
  },
});
const session = new DeviceSession(supabase, refresh, signInStore);

/** Whether the person at work is still signed in after a restart; on a full device nobody is. */
export const isSignInWritten = (): boolean => signInStore.isWritten();

let isRefreshBound = false;

/** Refreshes tokens while the app is in the foreground. */
export function bindSupabaseAutoRefresh(): void {
  if (isRefreshBound) return;
  isRefreshBound = true;
  void supabase.auth.startAutoRefresh();
  AppState.addEventListener('change', (state) => {
    void (state === 'active' ? supabase.auth.startAutoRefresh() : supabase.auth.stopAutoRefresh());
  });
}

bindSupabaseAutoRefresh();

/** To be called when the network returns: tokens that ran out meanwhile are renewed at once. */
export function refreshSessionNow(): Promise<void> {
  return session.refreshNow();
}

/** To be called when a feed is refused for a sign-in that seems good here. */
export const renewRefusedSession = (): Promise<void> => session.renewRefused();

/** The signed-in person's token, renewed first when it is about to run out. */
export async function getFreshAccessToken(): Promise<string> {
  const token = await session.accessToken();
  if (token) return token;
  throw new EdgeFunctionError('User session missing or expired. Please sign in again.', {
    code: 'AUTH_REQUIRED',
  });
}

export interface EdgeCallOptions {
  idempotencyKey?: string | null;
  headers?: Record<string, string>;
}

/** Calls an edge function for the signed-in person; every failure is an `EdgeFunctionError`. */
export async function invokeEdge<Answer = unknown>(
  name: string,
  body: object = {},
  { idempotencyKey, headers }: EdgeCallOptions = {},
): Promise<Answer | null> {
  const token = await getFreshAccessToken().catch((error: unknown) => {
    throw error instanceof NetworkError ? networkFailure(error) : error;
  });
  const result = await supabase.functions.invoke<Answer>(name, {
    body: { ...body },
    headers: {
      Authorization: `Bearer ${token}`,
      ...(idempotencyKey ? { 'x-idempotency-key': idempotencyKey } : {}),
      ...headers,
    },
  });
  if (result.error) throw await callFailure(result.error, result.response);
  const { data } = result;
  const refusal = at(data, 'error');
  if (refusal) {
    throw new EdgeFunctionError(wording(refusal), {
      code: textField(data, 'code') || 'EDGE_FUNCTION_ERROR',
      data,
    });
  }
  return data;
}

export default supabase;
