import type { Caller, Sql } from './ledger';
import { type Answer, ProcessorError, answerOf } from './processorError';

export interface SecretKeys {
  test: string;
  live: string;
}

/** An account belongs to the mode in which it is first used, so that a later mix-up of the modes shows. */
export async function readCaller(sql: Sql, keys: SecretKeys, headers: Headers): Promise<Caller> {
  const key = headers.get('authorization')?.replace('Bearer ', '');
  if (key !== keys.test && key !== keys.live) throw new ProcessorError(401, 'Invalid API Key provided.');
  const caller = { account: headers.get('stripe-account') ?? '', livemode: key === keys.live };
  if (!caller.account.startsWith('acct_')) {
    throw new ProcessorError(400, 'A payment must name the connected account that it is for.');
  }
  const { rows } = await sql.query<{ livemode: boolean }>(
    `insert into payment_stand_in.accounts as known (id, livemode) values ($1, $2)
     on conflict (id) do update set livemode = known.livemode returning livemode`,
    [caller.account, caller.livemode],
  );
  if (rows[0]?.livemode !== caller.livemode) {
    throw new ProcessorError(403, `The provided key does not have access to account '${caller.account}'.`, {
      code: 'account_invalid',
    });
  }
  return caller;
}

/** Nobody waits for the answer to a request that is still under way: who repeats it meanwhile is refused. */
export class KeysInUse {
  private readonly keys = new Set<string>();

  async during<Result>(key: string, work: () => Promise<Result>): Promise<Result> {
    if (this.keys.has(key)) {
      throw new ProcessorError(409, 'There is currently another in-progress request using this key.', {
        type: 'idempotency_error',
        code: 'idempotency_key_in_use',
      });
    }
    this.keys.add(key);
    try {
      return await work();
    } finally {
      this.keys.delete(key);
    }
  }
}

/** A repeated key gets the first answer again; with another request it is refused. */
export async function answerOnce(
  sql: Sql,
  { account, livemode }: Caller,
  key: string,
  request: string,
  work: () => Promise<object>,
): Promise<Answer> {
  const { rows } = await sql.query<Answer & { request: string }>(
    `select request, status, body from payment_stand_in.answers where livemode = $1 and account = $2 and key = $3`,
    [livemode, account, key],
  );
  const earlier = rows[0];
  if (earlier?.request === request) return { status: earlier.status, body: earlier.body, isReplayed: true };
  if (earlier) {
    throw new ProcessorError(
      400,
      'Keys for idempotent requests can only be used with the same parameters they were first used with.',
      { type: 'idempotency_error' },
    );
  }
  const answer = await answerOf(work);
  await sql.query(
    `insert into payment_stand_in.answers (livemode, account, key, request, status, body)
     values ($1, $2, $3, $4, $5, $6)`,
    [livemode, account, key, request, answer.status, answer.body],
  );
  return answer;
}
