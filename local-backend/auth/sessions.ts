import { createHash, createHmac, randomBytes, randomInt } from 'node:crypto';
import type { PGlite, Transaction } from '@electric-sql/pglite';
import { ApiError } from '../errors';
import type { Keys } from './keys';

const TOKEN_LIFE_S = 3600;
const CODE_LIFE_MINUTES = 60;
const WRONG_TRIES = 5;
const CODES_APART_S = 60;
/** Two calls may refresh at the same moment, both with the old token. */
const REFRESH_OVERLAP_S = 10;

interface UserRow {
  id: string;
  email: string;
  raw_app_meta_data: unknown;
  raw_user_meta_data: unknown;
  last_sign_in_at: Date | null;
  created_at: Date | null;
  updated_at: Date | null;
}

const wrongCode = () => new ApiError(403, 'otp_expired', 'Token has expired or is invalid');
const hashOf = (token: string) => createHash('sha256').update(token).digest('hex');

const userAnswer = (user: UserRow) => ({
  id: user.id,
  aud: 'authenticated',
  role: 'authenticated',
  email: user.email,
  email_confirmed_at: user.created_at,
  phone: '',
  last_sign_in_at: user.last_sign_in_at,
  app_metadata: user.raw_app_meta_data ?? {},
  user_metadata: user.raw_user_meta_data ?? {},
  identities: [],
  created_at: user.created_at,
  updated_at: user.updated_at,
  is_anonymous: false,
});

/** Codes, sessions and their refresh tokens; only hashes of them are stored. */
export class Sessions {
  constructor(
    private readonly db: PGlite,
    private readonly keys: Keys,
  ) {}

  private codeHash(userId: string, code: string): string {
    return createHmac('sha256', this.keys.secret).update(`${userId}:${code}`).digest('hex');
  }

  /**
   * A new code for a known address; accounts are made by the office, never by signing in. Each has to wait for the next
   * one, in a hosted project also after a code that was used: here that would only hold up whoever tries the register.
   */
  async createCode(email: string): Promise<string> {
    const { rows } = await this.db.query<{ id: string }>('select id from auth.users where email = $1', [
      email,
    ]);
    const user = rows[0];
    if (!user) throw new ApiError(422, 'otp_disabled', 'Signups not allowed for otp');
    const code = String(randomInt(1_000_000)).padStart(6, '0');
    const written = await this.db.query(
      `insert into auth.sign_in_codes as c (user_id, code_hash) values ($1, $2)
       on conflict (user_id) do update set code_hash = excluded.code_hash, wrong_tries = 0, created_at = now()
       where c.created_at <= now() - make_interval(secs => $3)`,
      [user.id, this.codeHash(user.id, code), CODES_APART_S],
    );
    if (written.affectedRows) return code;
    throw new ApiError(
      429,
      'over_email_send_rate_limit',
      `For security purposes, you can only request this after ${CODES_APART_S} seconds.`,
    );
  }

  async signIn(email: string, code: string) {
    const session = await this.db.transaction(async (tx) => {
      const { rows } = await tx.query<{ user_id: string; code_hash: string }>(
        `select c.user_id, c.code_hash from auth.sign_in_codes c join auth.users u on u.id = c.user_id
         where u.email = $1 and c.wrong_tries < $2 and c.created_at > now() - make_interval(mins => $3)`,
        [email, WRONG_TRIES, CODE_LIFE_MINUTES],
      );
      const sent = rows[0];
      if (!sent) return null;
      if (sent.code_hash !== this.codeHash(sent.user_id, code)) {
        await tx.query('update auth.sign_in_codes set wrong_tries = wrong_tries + 1 where user_id = $1', [
          sent.user_id,
        ]);
        return null;
      }
      await tx.query('delete from auth.sign_in_codes where user_id = $1', [sent.user_id]);
      await tx.query('update auth.users set last_sign_in_at = now() where id = $1', [sent.user_id]);
      const created = await tx.query<{ id: string }>(
        'insert into auth.sessions (user_id) values ($1) returning id',
        [sent.user_id],
      );
      return this.extend(tx, created.rows[0]?.id ?? '', null);
    });
    if (!session) throw wrongCode();
    return session;
  }

  /**
   * Each refresh token serves once. The one before the last is still good while its successor is unused:
   * the answer that brought the successor may have been lost on the way.
   */
  async refresh(token: string) {
    const hash = hashOf(token);
    return this.db.transaction(async (tx) => {
      const { rows } = await tx.query<{ session_id: string; spent: boolean }>(
        `select t.session_id, t.used_at < now() - make_interval(secs => $2) and exists (
           select 1 from auth.refresh_tokens n where n.parent = t.token_hash and n.used_at is not null) as spent
         from auth.refresh_tokens t where t.token_hash = $1`,
        [hash, REFRESH_OVERLAP_S],
      );
      const found = rows[0];
      if (!found) {
        throw new ApiError(400, 'refresh_token_not_found', 'Invalid Refresh Token: Refresh Token Not Found');
      }
      if (found.spent)
        throw new ApiError(400, 'refresh_token_already_used', 'Invalid Refresh Token: Already Used');
      await tx.query(
        'update auth.refresh_tokens set used_at = coalesce(used_at, now()) where token_hash = $1',
        [hash],
      );
      return this.extend(tx, found.session_id, hash);
    });
  }

  private async extend(tx: Transaction, sessionId: string, parent: string | null) {
    const { rows } = await tx.query<UserRow>(
      'select u.* from auth.users u join auth.sessions s on s.user_id = u.id where s.id = $1',
      [sessionId],
    );
    const user = rows[0];
    if (!user) throw wrongCode();
    const refreshToken = randomBytes(24).toString('base64url');
    await tx.query('insert into auth.refresh_tokens (token_hash, session_id, parent) values ($1, $2, $3)', [
      hashOf(refreshToken),
      sessionId,
      parent,
    ]);
    const claims = {
      sub: user.id,
      aud: 'authenticated',
      role: 'authenticated',
      email: user.email,
      session_id: sessionId,
      app_metadata: user.raw_app_meta_data ?? {},
      user_metadata: user.raw_user_meta_data ?? {},
      is_anonymous: false,
    };
    return {
      access_token: await this.keys.sign(claims, TOKEN_LIFE_S),
      token_type: 'bearer',
      expires_in: TOKEN_LIFE_S,
      expires_at: Math.floor(this.keys.now() / 1000) + TOKEN_LIFE_S,
      refresh_token: refreshToken,
      user: userAnswer(user),
    };
  }

  async userOf(claims: Record<string, unknown>) {
    const { rows } = await this.db.query<UserRow>(
      `select u.* from auth.users u join auth.sessions s on s.user_id = u.id
       where u.id::text = $1 and s.id::text = $2`,
      [claims['sub'], claims['session_id']],
    );
    if (rows[0]) return userAnswer(rows[0]);
    throw new ApiError(403, 'session_not_found', 'Session from session_id claim in JWT does not exist');
  }

  async signOut(claims: Record<string, unknown>, scope: string): Promise<void> {
    await this.db.query(
      `delete from auth.sessions where user_id::text = $1
       and case $3::text when 'local' then id::text = $2 when 'others' then id::text <> $2 else true end`,
      [claims['sub'], claims['session_id'], scope],
    );
  }
}
