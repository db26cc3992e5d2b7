import { NetworkError } from './errors';
import { addressOf, netFetch } from './netFetch';

const RETRY_MS = 5_000;
/** Past this the auth client does not add its own growing waits, which would outlast the return of the network. */
const GIVE_UP_MS = 30_000;

/**
 * Sends the requests of the auth client. A token refresh without an answer stays open and is tried again, at once
 * when the network returns, so that nobody is signed out or kept waiting by an outage.
 */
export class RefreshFetch {
  /** True from a refresh without an answer to the next one with an answer. */
  failing = false;
  private startOver = () => {};

  readonly fetch: typeof fetch = async (input, init) => {
    const url = addressOf(input);
    const isRefresh = url.includes('grant_type=refresh_token');
    return byOwnClock(await (isRefresh ? this.insist(url, init) : netFetch(url, init)));
  };

  /** Takes up an open refresh again: what was sent before the network returned gets no answer any more. */
  retryNow(): void {
    this.failing = false;
    this.startOver();
  }

  private async insist(url: string, init?: RequestInit): Promise<Response> {
    const giveUpAt = Date.now() + GIVE_UP_MS;
    for (;;) {
      const attempt = new AbortController();
      this.startOver = () => attempt.abort();
      const answer = await netFetch(url, { ...init, signal: attempt.signal }).catch(() => null);
      if (answer && isVerdict(answer)) {
        this.failing = false;
        return answer;
      }
      if (attempt.signal.aborted) continue;
      this.failing = true;
      if (Date.now() >= giveUpAt) throw new NetworkError();
      await this.pause();
    }
  }

  private pause(): Promise<void> {
    return new Promise((resolve) => {
      const timer = setTimeout(resolve, RETRY_MS);
      this.startOver = () => {
        clearTimeout(timer);
        resolve();
      };
    });
  }
}

/** Those that end a session. All others, such as "too many requests", say nothing about it. */
const REFUSALS = [400, 401, 403];

/** Gateways refuse with the same statuses, but only the sign-in service names its version, and only where it refuses. */
function isVerdict({ ok, status, headers }: Response): boolean {
  const isRefusal = REFUSALS.includes(status) && headers.has('x-supabase-api-version');
  return (ok || isRefusal) && (headers.get('content-type')?.includes('json') ?? false);
}

/**
 * A session's end comes by the service's clock, which means nothing on a tablet whose own is wrong. Without it, the
 * client reckons by its own from how long the session lasts.
 */
async function byOwnClock(answer: Response): Promise<Response> {
  const { ok, status, statusText, headers } = answer;
  if (!ok || status === 204) return answer;
  const content: Record<string, unknown> = await answer.json();
  delete content['expires_at'];
  return new Response(JSON.stringify(content), { status, statusText, headers });
}
