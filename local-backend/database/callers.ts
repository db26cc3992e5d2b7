import type { Transaction } from '@electric-sql/pglite';

export interface Caller {
  role: 'anon' | 'authenticated' | 'service_role';
  /** The content of the caller's token, which row security asks. */
  claims: Record<string, unknown>;
}

export type Queries = Pick<Transaction, 'query'>;

/** The embedded database, or a server that takes its place. */
export interface Database extends Queries {
  transaction: <T>(work: (tx: Queries) => Promise<T>) => Promise<T>;
}

export const ANONYMOUS: Caller = { role: 'anon', claims: { role: 'anon' } };

/** Runs the work in one transaction that may see and do what the caller may. */
export function asCaller<T>(db: Database, caller: Caller, work: (tx: Queries) => Promise<T>): Promise<T> {
  return db.transaction(async (tx) => {
    await tx.query(`select set_config('role', $1, true), set_config('request.jwt.claims', $2, true)`, [
      caller.role,
      JSON.stringify(caller.claims),
    ]);
    return work(tx);
  });
}
