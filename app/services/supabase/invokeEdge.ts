import { at, messageOf, textField } from '../../shared/fields';
import { getFreshAccessToken, supabase } from './connection';
import { EdgeFunctionError, isNoAnswer, NetworkError, NO_ANSWER } from './errors';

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

async function callFailure(failure: unknown, response?: Response): Promise<EdgeFunctionError> {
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

function networkFailure(error: NetworkError): EdgeFunctionError {
  return new EdgeFunctionError(error.message, { code: error.code, status: null, originalError: error });
}

/** Functions name their refusals in a text; a library's error record may have slipped through in its place. */
function wording(refusal: unknown): string {
  if (typeof refusal === 'string') return refusal;
  return messageOf(refusal) || (refusal ? JSON.stringify(refusal) : '');
}
