import { mkdtempSync, readdirSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { PGlite } from '@electric-sql/pglite';
import { expect, it, onTestFinished } from 'vitest';
import { openDatabase } from './open';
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

it('keeps the data of before the last change alone while somebody works on the tables', async () => {
  const dataDir = mkdtempSync(join(tmpdir(), 'tables-'));
  onTestFinished(() => rmSync(dataDir, { recursive: true, force: true }));
  const messages: string[] = [];
  for (let change = 0; change < 3; change += 1) {
    const db = await openDatabase({ dataDir, devServerPort: 1 }, (message) => void messages.push(message));
    await db.exec(`update local.applied set hash = 'another'`);
    await db.close();
  }
  const [kept, ...others] = readdirSync(dataDir).filter((name) => name !== 'database');
  expect(others).toEqual([]);
  expect(messages.at(-1)).toContain(kept);
});
