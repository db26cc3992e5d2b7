import { createHash, randomUUID } from 'node:crypto';
import { existsSync, mkdirSync, readdirSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { readFile, writeFile } from 'node:fs/promises';
import { PGlite } from '@electric-sql/pglite';
import { pg_trgm } from '@electric-sql/pglite/contrib/pg_trgm';
import { pgcrypto } from '@electric-sql/pglite/contrib/pgcrypto';
import type { Log } from '../log';
import { setAside } from './setAside';
import { repositoryRoot, runFile, schemaFiles, type SqlFile } from './sqlFiles';

// A restaurant's data are small; the usual 128 MB of buffers only make each start slower.
const settings = {
  extensions: { pgcrypto, pg_trgm },
  // Hosted databases are in UTC; this one would take the computer's time zone, and that without summer time.
  startParams: [...PGlite.defaultStartParams, '-c', 'shared_buffers=16MB', '-c', 'timezone=UTC'],
  initDbStartParams: ['--wal-segsize=1'],
};

async function apply(db: PGlite, files: SqlFile[]): Promise<void> {
  for (const file of files) {
    await db.transaction(async (tx) => {
      await runFile(tx, file);
      await tx.query('insert into local.applied values ($1, $2)', [file.name, file.hash]);
    });
  }
}

const cache = `${repositoryRoot}/.cache/local-backend`;

function dumpOf(files: SqlFile[]): string {
  const hash = createHash('sha256').update(JSON.stringify(settings));
  // Another version of the database may store its files in another way.
  hash.update(readFileSync(`${repositoryRoot}/node_modules/@electric-sql/pglite/package.json`, 'utf8'));
  for (const file of files) hash.update(file.hash);
  return `${cache}/schema-${hash.digest('hex').slice(0, 16)}.tar`;
}

/** Starting an empty Postgres takes seconds, loading its dump one: so the finished schema is kept, by its content. */
async function createWithSchema(folder: string | undefined, files: SqlFile[]): Promise<PGlite> {
  const dump = dumpOf(files);
  const saved = await readFile(dump).catch(() => null);
  if (saved) {
    return PGlite.create({ ...settings, dataDir: folder, loadDataDir: new Blob([new Uint8Array(saved)]) });
  }
  const db = await PGlite.create({ ...settings, dataDir: folder });
  await apply(db, files);
  // Without it each start from the dump would repeat the latest changes first.
  await db.exec('checkpoint');
  mkdirSync(cache, { recursive: true });
  const draft = `${dump}.${randomUUID()}`;
  await writeFile(draft, new Uint8Array(await (await db.dumpDataDir('none')).arrayBuffer()));
  for (const old of readdirSync(cache)) if (old.endsWith('.tar')) rmSync(`${cache}/${old}`, { force: true });
  renameSync(draft, dump);
  return db;
}

/** Brings a saved database up to date; null when a migration that it already holds has been rewritten since. */
async function reopen(folder: string, files: SqlFile[]): Promise<PGlite | null> {
  const db = await PGlite.create({ ...settings, dataDir: folder });
  const { rows } = await db.query<{ name: string; hash: string }>('select name, hash from local.applied');
  const applied = new Map(rows.map((row) => [row.name, row.hash]));
  if (files.some((file) => applied.has(file.name) && applied.get(file.name) !== file.hash)) {
    await db.close();
    return null;
  }
  await apply(
    db,
    files.filter((file) => !applied.has(file.name)),
  );
  return db;
}

interface Place {
  dataDir?: string;
  fresh?: boolean;
  /** Set while somebody works on the app. */
  devServerPort?: number;
}

/** The database with every migration applied; in memory without a data folder. */
export async function openDatabase(place: Place, log: Log): Promise<PGlite> {
  const { dataDir, fresh = false, devServerPort } = place;
  const files = schemaFiles();
  if (!dataDir) return createWithSchema(undefined, files);

  const folder = `${dataDir}/database`;
  // Written last: a folder without it was left by a start that was cut short.
  const finished = `${folder}/finished`;
  if (existsSync(finished) && !fresh) {
    const db = await reopen(folder, files);
    if (db) return db;
    // Whoever works on the tables changes them all day.
    const kept = setAside(folder, devServerPort !== undefined);
    log(`The database's tables have changed, so it starts anew. The old data are kept in ${kept}`);
  }
  rmSync(folder, { recursive: true, force: true });
  mkdirSync(folder, { recursive: true });
  const db = await createWithSchema(folder, files);
  writeFileSync(finished, '');
  return db;
}

/** Makes the dump ahead, so that several servers that start together need not each do it. */
export async function prepareSchema(): Promise<void> {
  const files = schemaFiles();
  if (!existsSync(dumpOf(files))) await (await createWithSchema(undefined, files)).close();
}
