import { textField } from '../../shared/fields';

/** A request that could not be sent or got no answer. */
export class NetworkError extends TypeError {
  readonly code = 'NETWORK_ERROR';

  constructor(cause?: unknown) {
    super('Network request failed', { cause });
  }
}

/** The code of an answer that a gateway gave because the backend behind it didn't. */
export const NO_ANSWER = 'NO_ANSWER';

/** Whether a request was sent and nobody said yes or no to it; the sign-in's client has an error of its own for that. */
export const isNoAnswer = (failure: unknown): boolean =>
  textField(failure, 'code') === NO_ANSWER || textField(failure, 'name') === 'AuthRetryableFetchError';

/** Whether what was asked for may have been done all the same. */
export const isUnanswered = (failure: unknown): boolean => isNetworkError(failure) || isNoAnswer(failure);

interface EdgeFailure {
  code: string;
  status?: number | null;
  data?: unknown;
  originalError?: unknown;
}

/** What every failed edge function call raises; `message` is fit for the user. */
export class EdgeFunctionError extends Error {
  override readonly name = 'EdgeFunctionError';
  readonly code: string;
  readonly status?: number | null;
  readonly data?: unknown;
  readonly originalError?: unknown;

  constructor(message: string, { code, status, data, originalError }: EdgeFailure) {
    super(message);
    this.code = code;
    this.status = status;
    this.data = data;
    this.originalError = originalError;
  }
}

const NETWORK_WORDS = [
  'network request failed',
  'failed to fetch',
  'network error',
  'internet connection appears to be offline',
  'econnrefused',
  'enotfound',
  'etimedout',
  'timeout',
];

/** Whether a failure means that the network is missing, so that the work can wait for it. */
export function isNetworkError(failure: unknown): boolean {
  if (!failure) return false;
  if (textField(failure, 'name') === 'AbortError' || textField(failure, 'code') === 'NETWORK_ERROR')
    return true;
  const text = (typeof failure === 'string' ? failure : textField(failure, 'message')).toLowerCase();
  return NETWORK_WORDS.some((words) => text.includes(words));
}

/** Whether the backend decided against it, as opposed to an answer that got lost or is owed to who is signed in. */
export function isRefusal(error: unknown): boolean {
  if (!(error instanceof EdgeFunctionError) || isNetworkError(error)) return false;
  const { status, data } = error;
  if (status == null) return data != null;
  return status >= 400 && status < 500 && ![401, 403, 408, 429].includes(status);
}
