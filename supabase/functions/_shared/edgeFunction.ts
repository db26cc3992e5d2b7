import { type SupabaseClient, createClient, isAuthSessionMissingError } from '@supabase/supabase-js';
import { type Fields, readFields } from './fields.ts';
import { explainProcessorError } from './processor.ts';
import { Refusal, UnknownOutcome, isUnclear } from './refusal.ts';

export interface Call {
  userId: string;
  /** May do everything: whatever it does must first be allowed to the user. */
  backend: SupabaseClient;
  /** Sees what the user may see. */
  asUser: () => SupabaseClient;
  body: Fields;
  /** The same for each repetition of one request; null when the caller gave none. */
  key: string | null;
}

const CORS = {
  'Access-Control-Allow-Origin': '*',
  'Access-Control-Allow-Headers': 'authorization, apikey, content-type, x-client-info, x-idempotency-key',
};

/** Projects name their keys in a JSON text. Those that were made before it came only have one key of each kind. */
const KEYS = {
  secret: ['SUPABASE_SECRET_KEYS', 'SUPABASE_SERVICE_ROLE_KEY'],
  publishable: ['SUPABASE_PUBLISHABLE_KEYS', 'SUPABASE_ANON_KEY'],
} as const;

function readKey(kind: keyof typeof KEYS): string | undefined {
  const [named, single] = KEYS[kind];
  const keys: { default?: string } = JSON.parse(Deno.env.get(named) || '{}');
  return keys.default || Deno.env.get(single);
}

function connect(kind: keyof typeof KEYS, headers: Record<string, string> = {}): SupabaseClient {
  const url = Deno.env.get('SUPABASE_URL');
  const key = readKey(kind);
  if (!url || !key) throw new Error(`SUPABASE_URL or the ${kind} key is not set.`);
  return createClient(url, key, {
    auth: { persistSession: false, autoRefreshToken: false },
    db: { retry: false },
    global: { headers },
  });
}

async function readUser(authorization: string, backend: SupabaseClient): Promise<string> {
  const token = /^Bearer (.+)$/i.exec(authorization)?.[1];
  if (token) {
    const { data, error } = await backend.auth.getUser(token);
    if (data.user) return data.user.id;
    // The client has an error of its own for it, which names no code.
    const hasEnded = isAuthSessionMissingError(error);
    if (!hasEnded && isUnclear(error?.code, error?.status)) throw new UnknownOutcome();
  }
  throw new Refusal(401, 'User session missing or expired. Please sign in again.', 'UNAUTHORIZED');
}

function refusalFor(error: unknown): Refusal {
  if (error instanceof Refusal) return error;
  const explained = explainProcessorError(error);
  if (explained) return explained;
  console.error(error instanceof Error ? error.message : 'An edge function failed.');
  return new Refusal(500, 'Something went wrong. Please try again.');
}

/** A function for signed-in staff: JSON in, JSON out, every failure as {error, code?}. */
export function edgeFunction(work: (call: Call) => Promise<object>) {
  return async (request: Request): Promise<Response> => {
    if (request.method === 'OPTIONS') return new Response(null, { status: 204, headers: CORS });
    try {
      const authorization = request.headers.get('authorization') ?? '';
      const backend = connect('secret');
      const answer = await work({
        backend,
        userId: await readUser(authorization, backend),
        asUser: () => connect('publishable', { authorization }),
        body: await readFields(request),
        key: request.headers.get('x-idempotency-key') || null,
      });
      return Response.json(answer, { headers: CORS });
    } catch (error) {
      const { status, message, code } = refusalFor(error);
      return Response.json({ error: message, ...(code && { code }) }, { status, headers: CORS });
    }
  };
}
