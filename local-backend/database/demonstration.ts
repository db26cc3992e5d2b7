import type { PGlite, Transaction } from '@electric-sql/pglite';
import { enterDemonstrationPayments } from '../payments/demonstration';
import { runFile, seedFile } from './sqlFiles';

/** After this long the demonstration's busy hours would look like an abandoned restaurant. */
const STALE_AFTER = '6 hours';

async function fill(tx: Transaction): Promise<void> {
  const seed = seedFile();
  if (!seed) return;
  await runFile(tx, seed);
  // On a hosted project the tables that only help to fill the others end with the connection.
  await tx.exec('discard temp');
  await enterDemonstrationPayments(tx);
  await tx.query(`insert into local.applied values ($1, $2), ('seen', now()::text)`, [seed.name, seed.hash]);
}

/** Moves everything that ever happened forward, so that the busy hours are always the last ones. */
async function followClock(tx: Transaction): Promise<void> {
  const { rows } = await tx.query<{ late: string }>(
    `select (now() - hash::timestamptz)::text as late from local.applied
     where name = 'seen' and now() - hash::timestamptz > $1::interval`,
    [STALE_AFTER],
  );
  if (!rows[0]) return;
  const times = await tx.query<{ change: string }>(
    `select format('update %I.%I set %s', table_schema, table_name, string_agg(
       format('%1$I = %1$I + %2$L::interval', column_name, $1::text), ', '
     )) as change
     from information_schema.columns
     where table_schema in ('public', 'payment_stand_in') and data_type = 'timestamp with time zone'
     group by table_schema, table_name`,
    [rows[0].late],
  );
  // Moving an order in time is no change that its deliveries should follow.
  await tx.exec('set local session_replication_role = replica');
  for (const { change } of times.rows) await tx.exec(change);
  await tx.exec(`update local.applied set hash = now()::text where name = 'seen'`);
}

/** Nobody listens yet or everybody reads anew, so these rows need not be announced one by one. */
const quietly = (db: PGlite, work: (tx: Transaction) => Promise<void>) =>
  db.transaction(async (tx) => {
    await tx.exec(`set local local.quiet = 'on'`);
    await work(tx);
  });

/** Fills a new database; one that was filled before keeps what people have done in it, as if it had been just now. */
export async function seedOnce(db: PGlite): Promise<void> {
  const { rows } = await db.query(`select 1 from local.applied where name = 'seed'`);
  await quietly(db, rows.length === 0 ? fill : followClock);
}

/** Empties every table and fills them again, ids from the start. */
export async function reseed(db: PGlite): Promise<void> {
  const { rows } = await db.query<{ tables: string | null }>(
    `select string_agg(format('%I.%I', schemaname, tablename), ', ') as tables from pg_tables
     where schemaname not in ('pg_catalog', 'information_schema', 'local')`,
  );
  await quietly(db, async (tx) => {
    await tx.exec(`truncate ${rows[0]?.tables} restart identity cascade`);
    await tx.exec(`delete from local.applied where name in ('seed', 'seen')`);
    await fill(tx);
  });
}
