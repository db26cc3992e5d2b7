interface Details {
  type?: 'invalid_request_error' | 'card_error' | 'idempotency_error';
  code?: string;
  param?: string;
  decline_code?: string;
}

/** A refusal in the form in which the processor's library expects it. */
export class ProcessorError extends Error {
  override readonly name = 'ProcessorError';

  constructor(
    readonly status: 400 | 401 | 402 | 403 | 404 | 409,
    message: string,
    readonly details: Details = {},
  ) {
    super(message);
  }

  get body() {
    return { error: { type: 'invalid_request_error', ...this.details, message: this.message } };
  }
}

export function missing(kind: string, id: string, hint = ''): ProcessorError {
  return new ProcessorError(404, `No such ${kind}: '${id}'${hint}`, {
    code: 'resource_missing',
    param: kind,
  });
}

export function wrongState(message: string): ProcessorError {
  return new ProcessorError(400, message, { code: 'payment_intent_unexpected_state' });
}

export interface Answer {
  status: 200 | ProcessorError['status'];
  body: object;
  isReplayed?: true;
}

/** Answers a refusal instead of throwing it, so that what was written before it, such as a declined try, stays. */
export async function answerOf(work: () => Promise<object>): Promise<Answer> {
  try {
    return { status: 200, body: await work() };
  } catch (error) {
    if (error instanceof ProcessorError) return { status: error.status, body: error.body };
    throw error;
  }
}
