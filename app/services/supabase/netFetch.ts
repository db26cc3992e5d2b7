import { inTime } from '../../../platform/timeLimit';
import { textField } from '../../shared/fields';
import { NetworkError, NO_ANSWER } from './errors';
import { isWholeJson } from './wholeJson';

const ANSWER_MS = 10_000;
const FUNCTION_ANSWER_MS = 30_000;
const BODY_MS = 60_000;

/**
 * The request function under the backend client. Platforms word a missing network differently, and Android waits
 * for ever on a dead Wi-Fi; here both end in one error. The answer's body, always text, is read before returning,
 * so that a connection lost halfway ends the same way, also on Android, which takes half a body for a whole one.
 */
export const netFetch: typeof fetch = async (input, init) => {
  const url = addressOf(input);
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
    if (isFromGateway(status, text)) return new Response(SAYS_NO_ANSWER, { status: 503 });
    return new Response(text || null, { status, statusText, headers });
  } catch (error) {
    end();
    throw callers?.aborted ? error : new NetworkError(error);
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

/**
 * Gateways answer with pages, whatever the status, and with technical terms, the backend's own functions with an `error`
 * for staff. Hosted projects have statuses of their own, up to 546, for being down, paused or worn out, and 402 for an
 * unpaid bill.
 */
function isFromGateway(status: number, text: string): boolean {
  const isOutage = status >= 502 || status === 402;
  if (!isOutage && (status < 400 || !text)) return false;
  try {
    return !textField(JSON.parse(text), 'error') && isOutage;
  } catch {
    return true;
  }
}

const SAYS_NO_ANSWER = JSON.stringify({ code: NO_ANSWER, message: 'No answer' });

export function addressOf(input: string | { url: string } | { href: string }): string {
  if (typeof input === 'string') return input;
  return 'url' in input ? input.url : input.href;
}
