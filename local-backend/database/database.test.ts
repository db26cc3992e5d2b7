import { mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { PGlite } from '@electric-sql/pglite';
import { expect, it, onTestFinished, vi } from 'vitest';
import { setAside } from './setAside';
import { runFile } from './sqlFiles';

it('names the line at which a script fails', async () => {
  const db = await PGlite.create();
  onTestFinished(() => db.close());
  const run = (failing: string) => {
    const sql = `create table a (id integer primary key);
      insert into a values (1); -- one; not two
      ${failing};
      select 2;`;
    return db.transaction((tx) => runFile(tx, { name: 'script', hash: '', sql }));
  };
  await expect(run('select nothing\n from a')).rejects.toThrow(
    'script.sql:3: column "nothing" does not exist',
  );
  await expect(run("select ';';\n\n insert into a\n values (1)")).rejects.toThrow(
    'script.sql:5: duplicate key',
  );
  await expect(
    run('create function f() returns void language plpgsql as $$ begin null;\n retrn; end $$'),
  ).rejects.toThrow('script.sql:4: syntax error');
});

it.each([
  ['alone while somebody works on the tables', true, 1],
  ['beside those of earlier ones at a restaurant', false, 3],
])('keeps the data of before the last change %s', (_when, isOnlyOne, count) => {
  vi.useFakeTimers();
  const place = mkdtempSync(join(tmpdir(), 'tables-'));
  onTestFinished(() => {
    vi.useRealTimers();
    rmSync(place, { recursive: true, force: true });
  });
  let last = '';
  for (let change = 0; change < 3; change += 1) {
    mkdirSync(`${place}/database`);
    writeFileSync(`${place}/database/change`, String(change));
    last = setAside(`${place}/database`, isOnlyOne);
    vi.advanceTimersByTime(1000);
  }
  expect(readdirSync(place)).toHaveLength(count);
  expect(readFileSync(`${last}/change`, 'utf8')).toBe('2');
});
