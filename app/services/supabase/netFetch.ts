import { inTime } from '../../../platform/timeLimit';
import { textField } from '../../shared/fields';
import { NetworkError, NO_ANSWER } from './errors';
import { isWholeJson } from './wholeJson';

const ANSWER_MS = 10_000;
const FUNCTION_ANSWER_MS = 30_000;
const BODY_MS = 60_000;

/** When the backend last answered, by a clock that can't be set. */
let answeredAt = -Infinity;
let tell = (_isAnswering: boolean): void => {};

/**
 * Until the returned function is called, one listener learns each time that the backend has answered, and when nobody
 * answers any more.
 */
export function hearAnswers(listener: typeof tell): () => void {
  tell = listener;
  return () => {
    tell = () => {};
  };
}

/**
 * The request function under the backend client. Platforms word a missing network differently, and Android waits
 * for ever on a dead Wi-Fi; here both end in one error. The answer's body, always text, is read before returning,
 * so that a connection lost halfway ends the same way, also on Android, which takes half a body for a whole one.
 */
export const netFetch: typeof fetch = async (input, init) => {
  const url = addressOf(input);
  const asked = /\/(functions|rest|auth)\/v1\//.exec(url)?.[1];
  const askedAt = performance.now();
  const ending = new AbortController();
  const end = () => ending.abort();
  const callers = init?.signal;
  if (callers?.aborted) end();
  callers?.addEventListener('abort', end);
  const ask = async () => {
    const request = fetch(url, { ...init, signal: ending.signal });
    const answer = await inTime(request, url.includes('/functions/v1/') ? FUNCTION_ANSWER_MS : ANSWER_MS);
    const text = await inTime(answer.text(), BODY_MS);
    if (owesJson(answer, init?.method) && !isWholeJson(text)) throw new Error('The answer broke off.');
    return { answer, text };
  };
  try {
    const first = await ask();
    const { answer, text } = isDeadlock(first.answer.status, first.text) ? await ask() : first;
    const { status, statusText, headers } = answer;
    if (asked) {
      if (isFromGateway(asked, status, text)) return new Response(SAYS_NO_ANSWER, { status: 503 });
      answeredAt = performance.now();
      tell(true);
    }
    return new Response(text || null, { status, statusText, headers });
  } catch (error) {
    end();
    if (callers?.aborted) throw error;
    // Functions can be down alone, and on a slow line one answer gets lost while others arrive. Soon after an answer nothing
    // counts either: much is asked anew when the connection is back, and what always fails at once would end it each time.
    const isSilent = answeredAt < Math.min(askedAt, performance.now() - ANSWER_MS);
    if (asked && asked !== 'functions' && isSilent) tell(false);
    throw new NetworkError(error);
  } finally {
    callers?.removeEventListener('abort', end);
  }
};

/** Of two requests that wait for each other, the database lets one go on and ends the other, of which nothing is done. */
const isDeadlock = (status: number, text: string) => status === 500 && text.includes('"40P01"');

function owesJson({ status, headers }: Response, method?: string): boolean {
  const hasBody = method !== 'HEAD' && status !== 204 && status !== 304;
  return hasBody && (headers.get('content-type')?.includes('json') ?? false);
}

/** The database is being ended, or its disk is full and it only reads. */
const OUT_OF_SERVICE = /^(57P|25006)/;

/**
 * Whoever was asked signs a refusal: functions with an `error` for staff, the database's interface and the sign-in service
 * with a `code`, unless they are down themselves. All else is a gateway's, which reports outages with any status, as a page
 * or as JSON.
 */
function isFromGateway(asked: string, status: number, text: string): boolean {
  // Pages that ask for patience come as successes. Functions always speak JSON, the others may say nothing.
  if (status < 400) return asked === 'functions' ? !isWholeJson(text) : /^\s*</.test(text);
  try {
    const answer: unknown = JSON.parse(text || 'null');
    // A token that was refused is to be renewed, whoever has looked at it.
    if (status === 401) return false;
    const code = textField(answer, 'code');
    if (asked !== 'functions') return !code || status >= 502 || OUT_OF_SERVICE.test(code);
    // One that was never deployed won't answer later either.
    return !textField(answer, 'error') && !(status === 404 && code === 'NOT_FOUND');
  } catch {
    return true;
  }
}

const SAYS_NO_ANSWER = JSON.stringify({ code: NO_ANSWER, message: 'No answer' });

export function addressOf(input: string | { url: string } | { href: string }): string {
  if (typeof input === 'string') return input;
  return 'url' in input ? input.url : input.href;
}
