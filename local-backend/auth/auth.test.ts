import { beforeAll, describe, expect, it } from 'vitest';
import { anonymousClient, signIn, testBackend } from '../testing';
import { addPeople, CASHIER, OUTSIDER } from '../testPeople';

beforeAll(async () => {
  await addPeople();
});

const ask = async (email: string) =>
  (await anonymousClient()).auth.signInWithOtp({ email, options: { shouldCreateUser: false } });

const enter = async (email: string, token: string) =>
  (await anonymousClient()).auth.verifyOtp({ email, token, type: 'email' });

describe('signing in', () => {
  it('sends a code to known addresses only', async () => {
    const { error } = await ask('nobody@example.com');
    expect(error).toMatchObject({ code: 'otp_disabled', status: 422 });
  });

  it('takes a code once, and in any spelling of the address', async () => {
    await ask(CASHIER.toUpperCase());
    const code = (await testBackend()).codeFor(CASHIER) ?? '';
    const { data } = await enter(CASHIER, code);
    expect(data.user?.email).toBe(CASHIER);
    expect(data.session?.expires_in).toBe(3600);
    expect((await enter(CASHIER, code)).error).toMatchObject({ code: 'otp_expired', status: 403 });
  });

  it('gives up on a code after five wrong tries, however they are sent', async () => {
    await ask(CASHIER);
    const code = (await testBackend()).codeFor(CASHIER) ?? '';
    const wrong = code === '000000' ? '111111' : '000000';
    await Promise.all([1, 2, 3, 4, 5].map(() => enter(CASHIER, wrong)));
    expect((await enter(CASHIER, code)).error?.code).toBe('otp_expired');
  });

  it('sends one code a minute', async () => {
    await ask(OUTSIDER);
    expect((await ask(OUTSIDER)).error).toMatchObject({ code: 'over_email_send_rate_limit', status: 429 });
    const { db } = await testBackend();
    await db.exec(`update auth.sign_in_codes set created_at = created_at - interval '1 minute'`);
    expect((await ask(OUTSIDER)).error).toBeNull();
  });

  it('stores neither codes nor refresh tokens in the clear', async () => {
    const client = await signIn(CASHIER);
    await ask(OUTSIDER);
    const { db, codeFor } = await testBackend();
    const { rows } = await db.query<{ text: string }>(
      'select (select json_agg(c) from auth.sign_in_codes c)::text || (select json_agg(t) from auth.refresh_tokens t)::text as text',
    );
    const refreshToken = (await client.auth.getSession()).data.session?.refresh_token ?? '';
    expect(rows[0]?.text).not.toContain(codeFor(OUTSIDER));
    expect(rows[0]?.text).not.toContain(refreshToken);
  });
});

describe('a session', () => {
  const oldToken = async () => {
    const client = await signIn(CASHIER);
    const first = (await client.auth.getSession()).data.session?.refresh_token ?? '';
    const refresh = async (token: string) =>
      (await anonymousClient()).auth.refreshSession({ refresh_token: token });
    const age = async () =>
      (await testBackend()).db.exec(`update auth.refresh_tokens set used_at = used_at - interval '1 minute'`);
    return { client, first, refresh, age };
  };

  it('survives a refresh whose answer was lost, but not a token that was really replaced', async () => {
    const { first, refresh, age } = await oldToken();
    await refresh(first);
    await age();
    const again = await refresh(first);
    expect(again.error).toBeNull();
    await refresh(again.data.session?.refresh_token ?? '');
    await age();
    expect((await refresh(first)).error).toMatchObject({ code: 'refresh_token_already_used', status: 400 });
  });

  it('ends on this device only, when asked so', async () => {
    const [here, there] = [await signIn(CASHIER), await signIn(CASHIER)];
    const token = (await here.auth.getSession()).data.session?.access_token;
    expect((await here.auth.signOut({ scope: 'local' })).error).toBeNull();
    expect((await there.auth.getUser()).data.user?.email).toBe(CASHIER);
    expect((await (await anonymousClient()).auth.getUser(token)).error?.name).toBe('AuthSessionMissingError');
  });
});
