import { randomBytes } from 'node:crypto';
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { errors, jwtVerify, SignJWT } from 'jose';
import { ANONYMOUS, type Caller } from '../database/callers';
import { ApiError } from '../errors';

const TEN_YEARS_S = 315_360_000;

/** Kept with the data: people stay signed in when the server starts again. */
function readSecret(dataDir: string | undefined): string {
  const fresh = randomBytes(32).toString('hex');
  if (!dataDir) return fresh;
  const path = `${dataDir}/signing-secret`;
  if (!existsSync(path)) {
    mkdirSync(dataDir, { recursive: true });
    writeFileSync(path, fresh, { mode: 0o600 });
  }
  return readFileSync(path, 'utf8');
}

/** Signs and reads the tokens that say who is asking. */
export class Keys {
  anonKey = '';
  serviceKey = '';
  /** Tablets' clocks are seldom right. In tests they share this computer's, so the service's own is moved. */
  readonly clock = { aheadMs: 0 };

  private readonly signing: Uint8Array;

  private constructor(readonly secret: string) {
    this.signing = new TextEncoder().encode(secret);
  }

  static async open(dataDir: string | undefined): Promise<Keys> {
    const keys = new Keys(readSecret(dataDir));
    keys.anonKey = await keys.sign({ role: 'anon' }, TEN_YEARS_S);
    keys.serviceKey = await keys.sign({ role: 'service_role' }, TEN_YEARS_S);
    return keys;
  }

  now = (): number => Date.now() + this.clock.aheadMs;

  sign(claims: Record<string, unknown>, seconds: number): Promise<string> {
    const now = Math.floor(this.now() / 1000);
    return new SignJWT({ iss: 'local', iat: now, exp: now + seconds, ...claims })
      .setProtectedHeader({ alg: 'HS256', typ: 'JWT' })
      .sign(this.signing);
  }

  /** Apps are built with the public key of some project; whichever it is, it stands for "nobody signed in". */
  async read(token: string, apiKey: string | null): Promise<Caller> {
    try {
      const currentDate = new Date(this.now());
      const { payload } = await jwtVerify(token, this.signing, { algorithms: ['HS256'], currentDate });
      const { role } = payload;
      if (role === 'authenticated' || role === 'service_role') return { role, claims: payload };
      return ANONYMOUS;
    } catch (error) {
      if (error instanceof errors.JWTExpired) throw new ApiError(401, 'PGRST303', 'JWT expired');
      if (token === apiKey) return ANONYMOUS;
      throw new ApiError(401, 'PGRST301', 'JWT could not be decoded');
    }
  }

  identify = (request: Request): Promise<Caller> => {
    const apiKey = request.headers.get('apikey');
    const token = /^Bearer (.+)$/i.exec(request.headers.get('authorization') ?? '')?.[1] ?? apiKey;
    if (token) return this.read(token, apiKey);
    throw new ApiError(401, 'NO_API_KEY', 'No API key found in request');
  };
}
