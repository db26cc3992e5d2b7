/** A refusal in the words and codes that the client library hands on to the app. */
export class ApiError extends Error {
  constructor(
    readonly status: number,
    readonly code: string,
    message: string,
    readonly details: string | null = null,
    readonly hint: string | null = null,
  ) {
    super(message);
  }

  get body() {
    return { code: this.code, details: this.details, hint: this.hint, message: this.message };
  }
}

const STATUS_BY_CODE: Record<string, number> = {
  '23503': 409,
  '23505': 409,
  '25006': 405,
  '42883': 404,
  '42P01': 404,
  '42P17': 500,
  '57014': 500,
  P0001: 400,
};

/** By the first two characters of the code. */
const STATUS_BY_CLASS: Record<string, number> = {
  '08': 503,
  '28': 403,
  '40': 500,
  '53': 503,
  '54': 413,
  '55': 500,
  '57': 500,
  '58': 500,
  P0: 500,
  XX: 500,
};

const textOrNull = (value: unknown): string | null => (typeof value === 'string' && value ? value : null);

/** The answer for an error that the database raised; anything else is a fault of this server. */
export function toApiError(error: unknown, anonymous: boolean): ApiError {
  if (error instanceof ApiError) return error;
  if (!(error instanceof Error) || !('code' in error) || typeof error.code !== 'string') {
    return new ApiError(500, 'XX000', error instanceof Error ? error.message : String(error));
  }
  const { code } = error;
  const chosen = /^PT(\d{3})$/.exec(code)?.[1];
  const status = chosen
    ? Number(chosen)
    : code === '42501'
      ? anonymous
        ? 401
        : 403
      : (STATUS_BY_CODE[code] ?? STATUS_BY_CLASS[code.slice(0, 2)] ?? 400);
  return new ApiError(
    status,
    code,
    error.message,
    'detail' in error ? textOrNull(error.detail) : null,
    'hint' in error ? textOrNull(error.hint) : null,
  );
}
