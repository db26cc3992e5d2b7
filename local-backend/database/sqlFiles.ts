import { createHash } from 'node:crypto';
import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { resolve } from 'node:path';
import { fileURLToPath } from 'node:url';
import type { Transaction } from '@electric-sql/pglite';
import { messageOf } from '../log';
import { findFailingLine } from './failingLine';

export interface SqlFile {
  name: string;
  sql: string;
  hash: string;
}

export const repositoryRoot = resolve(fileURLToPath(new URL('../..', import.meta.url)));

function read(name: string, path: string): SqlFile {
  const sql = readFileSync(path, 'utf8');
  return { name, sql, hash: createHash('sha256').update(sql).digest('hex') };
}

/** The preparation that a hosted project needs no more, then the migrations in their order. */
export function schemaFiles(): SqlFile[] {
  const migrations = `${repositoryRoot}/supabase/migrations`;
  const names = existsSync(migrations)
    ? readdirSync(migrations).filter((name) => /^\d{14}_\w+\.sql$/.test(name))
    : [];
  return [
    read('bootstrap', fileURLToPath(new URL('bootstrap.sql', import.meta.url))),
    ...names.toSorted().map((name) => read(name.replace('.sql', ''), `${migrations}/${name}`)),
  ];
}

export function seedFile(): SqlFile | null {
  const path = `${repositoryRoot}/supabase/seed.sql`;
  return existsSync(path) ? read('seed', path) : null;
}

export async function runFile(tx: Transaction, file: SqlFile): Promise<void> {
  await tx.exec('savepoint before_file');
  try {
    await tx.exec(file.sql);
  } catch (error) {
    await tx.exec('rollback to before_file');
    const line = await findFailingLine(tx, file.sql, error);
    throw new Error(`${file.name}.sql:${line}: ${messageOf(error)}`, { cause: error });
  }
}
