import type { AuthError, Session, SupabaseClient, UserResponse } from '@supabase/supabase-js';
import { storage } from '../../../platform/storage';
import { NetworkError } from './errors';
import type { RefreshFetch } from './refreshFetch';

const LONGEST_WAIT_MS = 2_000;

type Auth = SupabaseClient['auth'];
type SessionAnswer = Awaited<ReturnType<Auth['getSession']>>;

/**
 * Makes a client's sign-in outlast an outage: a stored session counts until the backend refuses it, though its token
 * may have run out meanwhile, and neither reading it nor signing out waits for a missing network.
 */
export class DeviceSession {
  private readonly auth: Auth;
  private readonly refresh: RefreshFetch;
  private readonly askClient: Auth['getSession'];
  private readonly askForUser: Auth['getUser'];

  constructor(client: SupabaseClient, refresh: RefreshFetch) {
    this.auth = client.auth;
    this.refresh = refresh;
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
    const text = await storage.getItem(this.auth['storageKey']);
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
