/*
 * Sends checkout requests through the function routes in-process while a spy on fetch refuses the
 * addresses containing one path and answers the rest as a success. Each row pairs a refusal with
 * the status and code that the caller must receive.
 */
import { expect, test, vi } from 'vitest';
import { signInRefusal } from '../../../local-backend/auth/refusal';
import { functionRoutes } from '../../../local-backend/functions/host';

const env = {
  SUPABASE_URL: 'http://127.0.0.1:9',
  SUPABASE_SECRET_KEYS: '{"default": "secret"}',
};
const UNKNOWN = { status: 200, code: 'NETWORK_ERROR' };
const SIGNED_OUT = { status: 401, code: 'UNAUTHORIZED' };

test.each([
  ['/auth/', 401, { message: 'Invalid API key' }, UNKNOWN],
  ['/auth/', 403, { code: 'bad_jwt' }, SIGNED_OUT],
  ['/auth/', 403, { code: 'session_not_found' }, SIGNED_OUT],
  ['/rest/', 400, { message: 'Project not specified' }, UNKNOWN],
  ['/rest/', 405, { code: '25006' }, UNKNOWN],
  ['/rest/', 403, { code: '42501' }, { status: 403 }],
  ['/rest/', 404, { code: 'PGRST202' }, { status: 500 }],
])('a payment for which %s answers %i %j', async (path, refused, reason, { status, ...code }) => {
  const log = vi.spyOn(console, 'error').mockReturnValue();
  const ask = vi
    .spyOn(globalThis, 'fetch')
    .mockImplementation(async (...call) =>
      new Request(...call).url.includes(path)
        ? signInRefusal(reason, refused)
        : Response.json({ id: 'cashier' }),
    );
  const answer = await functionRoutes(env, () => {}).request('/checkout', {
    method: 'POST',
    headers: { authorization: 'Bearer token' },
    body: JSON.stringify({ business_id: 1 }),
  });
  // Both spies go before the assertions, so a failed row doesn't leave fetch and console replaced
  // for the next.
  for (const spy of [ask, log]) spy.mockRestore();
  expect(answer.status).toBe(status);
  // For a row with a status alone, `code` is an empty object, so the body must hold `error` and
  // nothing else.
  expect(await answer.json()).toEqual({ error: expect.any(String), ...code });
});
