import { setFlagsFromString } from 'node:v8';
import { runInNewContext } from 'node:vm';
import { beforeEach, expect, test } from 'vitest';
import { type BatchStore, splitLongValues } from './splitLongValues';

const rows = new Map<string, string>();
let failWrites = false;

const base: BatchStore = {
  getItem: async (key) => rows.get(key) ?? null,
  getAllKeys: async () => [...rows.keys()],
  multiSet: async (pairs) => {
    // As the real one does.
    if (failWrites) throw [new Error('database or disk is full')];
    for (const [key, value] of pairs) rows.set(key, value);
  },
  multiRemove: async (keys) => {
    if (failWrites) throw new Error('database or disk is full');
    for (const key of keys) rows.delete(key);
  },
};

beforeEach(() => {
  rows.clear();
  failWrites = false;
});

test.each([
  ['short', 'abc'],
  ['long', 'abcdefghijklm'],
  ['a surrogate pair on the edge', 'abc😀def😀'],
  ['one that looks like a split value', '~pieces:3'],
  ['empty', ''],
])('gives a value back: %s', async (_, value) => {
  await splitLongValues(base, 4).setItem('k', value);
  expect([...rows.values()].every((row) => row.length <= 9 && row.isWellFormed())).toBe(true);
  const afterRestart = splitLongValues(base, 4);
  expect(await afterRestart.getItem('k')).toBe(value);
  expect(await afterRestart.getAllKeys()).toEqual(['k']);
});

test('leaves no pieces behind when a value shrinks or goes', async () => {
  await splitLongValues(base, 4).setItem('k', 'abcdefghijklm');
  const store = splitLongValues(base, 4);
  await store.setItem('k', 'abcdef');
  expect(rows.size).toBe(3);
  await store.setItem('k', 'ab');
  expect([...rows]).toEqual([['k', 'ab']]);
  await store.setItem('k', 'abcdefghijklm');
  await store.multiRemove(['k']);
  expect(rows.size).toBe(0);
});

test('a failed write rejects and keeps the old value', async () => {
  const store = splitLongValues(base, 4);
  await store.setItem('k', 'abcdefgh');
  failWrites = true;
  await expect(store.setItem('k', 'ijklmnop')).rejects.toThrow('database or disk is full');
  await expect(store.removeItem('k')).rejects.toThrow('database or disk is full');
  expect(await store.getItem('k')).toBe('abcdefgh');
});

test('never mixes two writes of one value', async () => {
  const store = splitLongValues(base, 4);
  const written = [store.setItem('k', 'aaaaaaaa'), store.setItem('k', 'bbbbbbbbbbbb')];
  const read = store.getItem('k');
  await Promise.all([...written, store.setItem('k', 'cccccccc')]);
  expect(await read).toBe('bbbbbbbbbbbb');
});

test('holds on to nothing that it has read', async () => {
  setFlagsFromString('--expose-gc');
  const collectGarbage: () => void = runInNewContext('gc');
  const megabyte = async () => Buffer.alloc(1_000_000, 'x').toString('latin1');
  const store = splitLongValues({ ...base, getItem: megabyte });
  const usedMegabytes = () => {
    collectGarbage();
    const { heapUsed, external } = process.memoryUsage();
    return (heapUsed + external) / 1_000_000;
  };
  const before = usedMegabytes();
  for (let visit = 0; visit < 50; visit += 1) await store.getItem('menu');
  // Some of it only goes at a second look.
  await expect.poll(() => usedMegabytes() - before).toBeLessThan(10);
});
