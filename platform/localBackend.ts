/**
 * The backend that runs on the developer's own computer. It lends the browser what only a tablet has:
 * sockets, a card reader, a card field. A hosted project offers none of this.
 */
export interface LocalBackendAccess {
  baseUrl: string;
  /** Gives the signed-in user's current access token. */
  accessToken: () => Promise<string | null>;
}

export interface LocalBackend {
  /** This computer's address in the local network; empty when it has none. */
  address: string;
  /** Where the printer listens that shows its tickets as text. */
  printer: { host: string; port: number } | null;
}

export class LocalBackendError extends Error {
  override readonly name = 'LocalBackendError';
  constructor(
    message: string,
    readonly code: string,
    readonly declineCode?: string,
  ) {
    super(message);
  }
}

const ANSWER_WITHIN_MS = 10_000;
const REACHABLE_WITHIN_MS = 2_000;

let access: LocalBackendAccess | null = null;
let found: Promise<LocalBackend | null> | undefined;

export function configureLocalBackend(next: LocalBackendAccess): void {
  access = next;
  found = undefined;
}

/** The local backend, or null on a hosted project. Asked once; a question that got no answer is asked again. */
export function findLocalBackend(): Promise<LocalBackend | null> {
  found ??= readInfo(ANSWER_WITHIN_MS).catch(() => {
    found = undefined;
    return null;
  });
  return found;
}

export async function isLocalBackendReachable(): Promise<boolean> {
  return (await readInfo(REACHABLE_WITHIN_MS).catch(() => null)) !== null;
}

async function readInfo(timeoutMs: number): Promise<LocalBackend | null> {
  if (!access) return null;
  const response = await fetch(new URL('/local/info', access.baseUrl), {
    cache: 'no-store',
    signal: AbortSignal.timeout(timeoutMs),
  });
  const body = asRecord(await response.json().catch(() => null));
  if (!response.ok || body['local'] !== true) return null;
  const printer = asRecord(body['printer']);
  return {
    address: typeof body['address'] === 'string' ? body['address'] : '',
    printer:
      typeof printer['host'] === 'string' && typeof printer['port'] === 'number'
        ? { host: printer['host'], port: printer['port'] }
        : null,
  };
}

/** Sends one of the requests that only the local backend answers. */
export async function askLocalBackend(path: string, body: object): Promise<Record<string, unknown>> {
  if (!access) throw new LocalBackendError('The local backend is not set up.', 'UNAVAILABLE');
  const token = await access.accessToken();
  let response: Response;
  try {
    response = await fetch(new URL(path, access.baseUrl), {
      method: 'POST',
      headers: { 'Content-Type': 'application/json', Authorization: `Bearer ${token ?? ''}` },
      body: JSON.stringify(body),
      signal: AbortSignal.timeout(ANSWER_WITHIN_MS),
    });
  } catch {
    throw new LocalBackendError('Network request failed', 'NETWORK_ERROR');
  }
  const answer = asRecord(await response.json().catch(() => null));
  if (response.ok) return answer;
  const { message, code, decline_code: declineCode } = asRecord(answer['error']);
  throw new LocalBackendError(
    typeof message === 'string' ? message : `The local backend answered with status ${response.status}.`,
    typeof code === 'string' ? code : 'FAILED',
    typeof declineCode === 'string' ? declineCode : undefined,
  );
}

/** The address of one of its sockets, with the user's token, as a browser can't send it in a header. */
export async function localSocketUrl(path: string, query: Record<string, string>): Promise<string> {
  if (!access) throw new LocalBackendError('The local backend is not set up.', 'UNAVAILABLE');
  const url = new URL(path, access.baseUrl);
  url.protocol = url.protocol === 'https:' ? 'wss:' : 'ws:';
  const token = await access.accessToken();
  url.search = new URLSearchParams({ ...query, access_token: token ?? '' }).toString();
  return url.toString();
}

export function asRecord(value: unknown): Record<string, unknown> {
  return typeof value === 'object' && value !== null ? { ...value } : {};
}
