import { createClient } from '@supabase/supabase-js';

/** A query or procedure call as it left the repository. */
export interface SentRequest {
  method: string;
  /** The table, or "rpc/" and the procedure. */
  target: string;
  filters: Record<string, string>;
  body: unknown;
}

type Answer = (request: SentRequest) => unknown;

export const sent: SentRequest[] = [];
let answer: Answer = () => [];

/** Starts a test's recording; the function gives each request its rows, or a `refusal`. */
export function answerWith(next: Answer): void {
  sent.length = 0;
  answer = next;
}

export function refusal(code: string, status = 400): Response {
  return json({ code, message: `refused: ${code}`, details: null, hint: null }, status);
}

export const sentTo = (target: string, method?: string) =>
  sent.filter((request) => request.target === target && (!method || request.method === method));

function json(body: unknown, status = 200): Response {
  return new Response(JSON.stringify(body), { status, headers: { 'content-type': 'application/json' } });
}

const record: typeof fetch = async (input, init) => {
  const url = new URL(String(typeof input === 'object' && 'url' in input ? input.url : input));
  const request: SentRequest = {
    method: init?.method ?? 'GET',
    target: url.pathname.replace('/rest/v1/', ''),
    filters: Object.fromEntries(url.searchParams),
    body: typeof init?.body === 'string' ? JSON.parse(init.body) : null,
  };
  sent.push(request);
  const rows = await answer(request);
  if (rows instanceof Response) return rows;
  const wantsOneRow = new Headers(init?.headers).get('accept')?.includes('pgrst.object');
  if (!wantsOneRow || !Array.isArray(rows)) return json(rows ?? null);
  return rows.length === 1 ? json(rows[0]) : refusal('PGRST116', 406);
};

/** Stands for the module of the backend client. */
export const recordingClient = {
  supabase: createClient('http://backend.test', 'public-key', {
    db: { retry: false },
    global: { fetch: record },
  }),
};
