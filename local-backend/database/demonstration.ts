import type { PGlite, Transaction } from '@electric-sql/pglite';
import { runFile, seedFile } from './sqlFiles';

async function fill(tx: Transaction): Promise<void> {
  const seed = seedFile();
  if (!seed) return;
  await runFile(tx, seed);
  // On a hosted project the tables that only help to fill the others end with the connection.
  await tx.exec('discard temp');
  await tx.query('insert into local.applied values ($1, $2)', [seed.name, seed.hash]);
}

/** Nobody listens yet or everybody reads anew, so these rows need not be announced one by one. */
const quietly = (db: PGlite, work: (tx: Transaction) => Promise<void>) =>
  db.transaction(async (tx) => {
    await tx.exec(`set local local.quiet = 'on'`);
    await work(tx);
  });

/** Fills a new database; one that was filled before keeps what people have done in it since. */
export async function seedOnce(db: PGlite): Promise<void> {
  const { rows } = await db.query(`select 1 from local.applied where name = 'seed'`);
  if (rows.length === 0) await quietly(db, fill);
}

/** Empties every table and fills them again, ids from the start. */
export async function reseed(db: PGlite): Promise<void> {
  const { rows } = await db.query<{ tables: string | null }>(
    `select string_agg(format('%I.%I', schemaname, tablename), ', ') as tables from pg_tables
     where schemaname not in ('pg_catalog', 'information_schema', 'local')`,
  );
  await quietly(db, async (tx) => {
    await tx.exec(`truncate ${rows[0]?.tables} restart identity cascade`);
    await tx.exec(`delete from local.applied where name = 'seed'`);
    await fill(tx);
  });
}
