import { at, messageOf, textField } from '../../shared/fields';
import { EdgeFunctionError, isNoAnswer, NetworkError, NO_ANSWER } from './errors';

/** Why a call of an edge function failed, as staff may read it. */
export async function callFailure(failure: unknown, response?: Response): Promise<EdgeFunctionError> {
  // The client hides a request that could not be sent behind a text of its own.
  const cause = at(failure, 'context');
  if (cause instanceof NetworkError) return networkFailure(cause);

  const status = response?.status ?? null;
  const answer: unknown = await response?.json().catch(() => null);
  // Never the client's own words, which are for developers.
  const message = wording(at(answer, 'error')) || messageOf(answer);
  const code = isNoAnswer(answer) ? NO_ANSWER : textField(failure, 'code') || codeOf(status);
  return new EdgeFunctionError(message, { code, status, data: answer, originalError: failure });
}

const codeOf = (status: number | null) => (status === 401 ? 'UNAUTHORIZED' : 'EDGE_FUNCTION_ERROR');

export function networkFailure(error: NetworkError): EdgeFunctionError {
  return new EdgeFunctionError(error.message, { code: error.code, status: null, originalError: error });
}

/** Functions name their refusals in a text; a library's error record may have slipped through in its place. */
export function wording(refusal: unknown): string {
  if (typeof refusal === 'string') return refusal;
  return messageOf(refusal) || (refusal ? JSON.stringify(refusal) : '');
}
