import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, expect, it } from 'vitest';
import { startBackend } from '../server';
import { openDatabase } from './open';
import { repositoryRoot, runFile, seedFile } from './sqlFiles';

const dataDir = mkdtempSync(join(tmpdir(), 'register-'));
afterAll(() => rmSync(dataDir, { recursive: true, force: true }));

const open = () => startBackend({ port: 0, dataDir, seed: true, log: () => {} });

it('shows a busy restaurant on later days too, with everything that people did in it', async () => {
  const first = await open();
  await first.db.exec(`
    update public.customers set name = 'Regular guest' where id = 1;
    update local.applied set hash = (now() - interval '3 days')::text where name = 'seen';
    update public.orders set created_at = created_at - interval '3 days';
  `);
  await first.close();

  const later = await open();
  const { rows } = await later.db.query(`
    select
      (select count(*)::integer from public.orders where created_at > now() - interval '1 hour' and not closed) > 5 as busy,
      (select count(*)::integer from public.orders where created_at > now()) as ahead,
      (select name from public.customers where id = 1) as name`);
  await later.close();
  expect(rows).toEqual([{ busy: true, ahead: 0, name: 'Regular guest' }]);
});

it.each(['06:10', '07:20', '08:45', '11:30', '23:50'])('can be filled at %s UTC', async (time) => {
  const seed = seedFile();
  const db = await openDatabase({}, () => {});
  const sql = (seed?.sql ?? '').replaceAll('now()', `'2027-01-02 ${time}Z'::timestamptz`);
  await db.transaction((tx) => runFile(tx, { name: 'seed', hash: '', sql }));
  const { rows } = await db.query(
    `select count(*)::integer as open from public.driver_shifts where status = 'open'`,
  );
  expect(rows).not.toEqual([{ open: 0 }]);
  await db.close();
});

it('has pictures so wide that the tiles of the menu cut no dish', () => {
  const paths = seedFile()?.sql.match(/\/demo\/menu\/[\w-]+\.webp/g) ?? [];
  const proportions = paths.map((path) => {
    const picture = readFileSync(`${repositoryRoot}/supabase${path}`);
    return picture.readUInt16LE(26) / picture.readUInt16LE(28);
  });
  // On a screen of 1920 points, a tile's picture is five times as wide as high.
  expect(Math.min(...proportions)).toBeGreaterThan(5);
});
