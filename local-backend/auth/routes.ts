import { Hono, type Context } from 'hono';
import type { Caller } from '../database/callers';
import { ApiError, toApiError } from '../errors';
import type { Log } from '../log';
import type { Inbox } from './inbox';
import type { Keys } from './keys';
import { signInRefusal } from './refusal';
import type { Sessions } from './sessions';

async function fields(c: Context): Promise<Record<string, unknown>> {
  const body: unknown = await c.req.json().catch(() => null);
  if (typeof body === 'object' && body !== null) return { ...body };
  throw new ApiError(400, 'bad_json', 'Could not parse request body as JSON');
}

const textOf = (value: unknown): string => (typeof value === 'string' ? value.trim() : '');

/** Sign-in by a code sent by mail, and what keeps or ends a session. */
export function authRoutes(sessions: Sessions, keys: Keys, inbox: Inbox, log: Log): Hono {
  const app = new Hono();

  app.onError((error, c) => {
    const refusal = toApiError(error, false);
    if (refusal.status >= 500) log(`${c.req.method} ${c.req.path}: ${refusal.message}`);
    return signInRefusal(refusal.body, refusal.status);
  });

  const signedIn = async (c: Context): Promise<Caller> => {
    const caller = await keys.identify(c.req.raw).catch((error: unknown) => {
      throw new ApiError(403, 'bad_jwt', `invalid JWT: ${toApiError(error, false).message}`);
    });
    if (caller.role === 'authenticated') return caller;
    throw new ApiError(403, 'bad_jwt', 'invalid JWT: missing sub claim');
  };

  app.post('/otp', async (c) => {
    const email = textOf((await fields(c))['email']).toLowerCase();
    const code = await sessions.createCode(email);
    inbox.deliver(email, code);
    log(`Sign-in code for ${email}: ${code}`);
    return c.json({});
  });

  app.post('/verify', async (c) => {
    const { email, token } = await fields(c);
    return c.json(await sessions.signIn(textOf(email).toLowerCase(), textOf(token)));
  });

  app.post('/token', async (c) => {
    if (c.req.query('grant_type') !== 'refresh_token') {
      throw new ApiError(400, 'validation_failed', 'Only refresh tokens are accepted');
    }
    return c.json(await sessions.refresh(textOf((await fields(c))['refresh_token'])));
  });

  app.get('/user', async (c) => c.json(await sessions.userOf((await signedIn(c)).claims)));

  app.post('/logout', async (c) => {
    await sessions.signOut((await signedIn(c)).claims, c.req.query('scope') ?? 'global');
    return c.body(null, 204);
  });

  return app;
}
