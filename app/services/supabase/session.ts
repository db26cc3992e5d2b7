import type { AuthError, Session, SupabaseClient, UserResponse } from '@supabase/supabase-js';
import { NetworkError } from './errors';
import type { RefreshFetch } from './refreshFetch';
import type { SignInStore } from './signInStore';

const LONGEST_WAIT_MS = 2_000;
/** A token that is refused sooner than this after a renewal isn't refused for its age. */
const RENEWALS_APART_MS = 60_000;

type Auth = SupabaseClient['auth'];
type SessionAnswer = Awaited<ReturnType<Auth['getSession']>>;

/**
 * Makes a client's sign-in outlast an outage: a stored session counts until the backend refuses it, though its token
 * may have run out meanwhile, and neither reading it nor signing out waits for a missing network.
 */
export class DeviceSession {
  private readonly auth: Auth;
  private readonly refresh: RefreshFetch;
  private readonly store: SignInStore;
  private renewedAt = -RENEWALS_APART_MS;
  private readonly askClient: Auth['getSession'];
  private readonly askForUser: Auth['getUser'];

  constructor(client: SupabaseClient, refresh: RefreshFetch, store: SignInStore) {
    this.auth = client.auth;
    this.refresh = refresh;
    this.store = store;
    this.askClient = this.auth.getSession.bind(this.auth);
    this.askForUser = this.auth.getUser.bind(this.auth);
    Object.assign(this.auth, {
      getSession: () => this.getSession(),
      getUser: (jwt?: string) => this.getUser(jwt),
      signOut: () => this.signOut(),
    });
    client['accessToken'] = () => this.accessToken();
  }

  /** The token for the next request; null when signed out. While signed in, having none means having no network. */
  async accessToken(): Promise<string | null> {
    const fresh = (await this.freshSession())?.data.session;
    const session = fresh ?? (await this.storedSession());
    if (!session) return null;
    if (!fresh && hasRunOut(session)) throw new NetworkError();
    return session.access_token;
  }

  /** The token to use in place of one that the backend has refused; null when there is no other. */
  async tokenAfter(refused: string): Promise<string | null> {
    const session = await this.storedSession();
    // Requests come in bursts, and the first one's renewal serves them all.
    if (refused === session?.access_token && refused !== this.store.refusedToken) {
      // Unlike the clock, this time can't be set.
      const now = performance.now();
      if (now - this.renewedAt < RENEWALS_APART_MS) return null;
      this.renewedAt = now;
      this.store.refusedToken = refused;
    }
    return this.accessToken();
  }

  async renewRefused(): Promise<void> {
    const session = await this.storedSession();
    if (session) await this.tokenAfter(session.access_token).catch(() => {});
  }

  /** To be called when the network returns. */
  async refreshNow(): Promise<void> {
    this.refresh.retryNow();
    await this.freshSession();
  }

  private async getSession(): Promise<SessionAnswer> {
    const answer = await this.freshSession();
    if (answer?.data.session) return answer;
    const session = await this.storedSession();
    return session ? { data: { session }, error: null } : { data: { session: null }, error: null };
  }

  private async getUser(jwt?: string): Promise<UserResponse | { data: { user: null }; error: NetworkError }> {
    try {
      return await this.askForUser(jwt ?? (await this.accessToken()) ?? undefined);
    } catch (error) {
      if (error instanceof NetworkError) return { data: { user: null }, error };
      throw error;
    }
  }

  /** Ends the session of this device alone, also without a network. */
  private async signOut(): Promise<{ error: AuthError | null }> {
    const session = await this.storedSession();
    const revoked = session && this.auth.admin.signOut(session.access_token, 'local');
    await this.auth['_removeSession']();
    if (revoked) await within(LONGEST_WAIT_MS, revoked);
    return { error: null };
  }

  /** The session with a token that the backend accepts, refreshed if need be; none when that can't be had in time. */
  private freshSession(): Promise<SessionAnswer | undefined> {
    // The auth client would answer with a past failure for a minute.
    if (this.auth['lastRefreshFailure']?.result.error?.name === 'AuthRetryableFetchError') {
      this.auth['lastRefreshFailure'] = null;
    }
    return within(this.refresh.failing ? 0 : LONGEST_WAIT_MS, this.askClient());
  }

  private async storedSession(): Promise<Session | null> {
    const text = await this.store.getItem(this.auth['storageKey']);
    try {
      const session: Session | null = JSON.parse(text ?? 'null');
      return session?.access_token ? session : null;
    } catch {
      return null;
    }
  }
}

function hasRunOut({ expires_at: expiresAt }: Session): boolean {
  return expiresAt !== undefined && expiresAt * 1000 <= Date.now();
}

async function within<T>(limitMs: number, work: Promise<T>): Promise<T | undefined> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const late = new Promise<undefined>((resolve) => {
    timer = setTimeout(() => resolve(undefined), limitMs);
  });
  try {
    return await Promise.race([work, late]);
  } finally {
    clearTimeout(timer);
  }
}
