import { expect, test, vi } from 'vitest';
import { functionRoutes } from '../../../local-backend/functions/host';

const older = { SUPABASE_SERVICE_ROLE_KEY: 'older secret', SUPABASE_ANON_KEY: 'older public' };
const newer = {
  SUPABASE_SECRET_KEYS: '{"default": "secret"}',
  SUPABASE_PUBLISHABLE_KEYS: '{"default": "public"}',
};

test.each([
  ['both kinds', { ...older, ...newer }, ['secret', 'public']],
  ['the newer keys alone', newer, ['secret', 'public']],
  ['the older keys alone', older, ['older secret', 'older public']],
])('a project with %s is asked with the right ones', async (_kind, keys, expected) => {
  const asked = vi
    .spyOn(globalThis, 'fetch')
    .mockImplementation(async (...call) =>
      Response.json(new Request(...call).url.includes('/auth/') ? { id: 'cashier' } : []),
    );
  await functionRoutes({ SUPABASE_URL: 'http://127.0.0.1:9', ...keys }, () => {}).request('/send-receipt', {
    method: 'POST',
    headers: { authorization: 'Bearer token' },
    body: JSON.stringify({ order_id: 1, email: 'guest@example.com' }),
  });
  const used = asked.mock.calls.map((call) => new Request(...call).headers.get('apikey'));
  asked.mockRestore();
  expect(used).toEqual(expected);
});
