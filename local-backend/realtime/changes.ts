import type { PGlite } from '@electric-sql/pglite';
import { type Log, messageOf } from '../log';
import { quoted } from '../rest/sql';

export type Row = Record<string, unknown>;

export interface Change {
  table: string;
  type: 'INSERT' | 'UPDATE' | 'DELETE';
  at: Date;
  record: Row | null;
  old_record: Row | null;
}

/**
 * Hands on every change of the published tables, one after the other, in the order in which they were made. Gives the
 * way to end it, which must come before the database closes: it never finishes closing under a waiting query.
 */
export async function followChanges(
  db: PGlite,
  published: string[],
  deliver: (change: Change) => Promise<void>,
  log: Log,
): Promise<() => Promise<void>> {
  await db.exec('delete from local.changes');
  for (const table of published) {
    await db.exec(
      `create or replace trigger record_change after insert or update or delete on public.${quoted(table)}
       for each row when (current_setting('local.quiet', true) is distinct from 'on')
       execute function local.record_change()`,
    );
  }

  const deliverAll = async () => {
    const { rows } = await db.query<Change>(
      'with taken as (delete from local.changes returning *) select * from taken order by id',
    );
    for (const change of rows) await deliver(change);
  };
  let working: Promise<void> = Promise.resolve();
  const ignoreFurther = await db.listen('local_changes', () => {
    working = working.then(deliverAll).catch((error: unknown) => {
      log(`Realtime: ${messageOf(error)}`);
    });
  });
  return async () => {
    await ignoreFurther();
    await working;
  };
}
