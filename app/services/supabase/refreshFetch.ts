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
    if (!url.includes('grant_type=refresh_token')) return netFetch(url, init);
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
  };

  /** Takes up an open refresh again: what was sent before the network returned gets no answer any more. */
  retryNow(): void {
    this.failing = false;
    this.startOver();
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

/** Only the auth service's own answer may end a session: not a gateway's error page, nor "too many requests". */
function isVerdict(answer: Response): boolean {
  const isJson = answer.headers.get('content-type')?.includes('json') ?? false;
  return isJson && answer.status < 500 && answer.status !== 408 && answer.status !== 429;
}
