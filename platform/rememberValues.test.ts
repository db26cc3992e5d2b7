import { expect, it, vi } from 'vitest';
import { rememberValues } from './rememberValues';
import { splitLongValues } from './splitLongValues';

function openStore() {
  const rows = new Map([
    ['short', 'a'],
    ['long', 'b'.repeat(30_000)],
  ]);
  const getItem = vi.fn(async (key: string) => rows.get(key) ?? null);
  const multiSet = vi.fn(async (pairs: [string, string][]) => {
    for (const [key, value] of pairs) rows.set(key, value);
  });
  const base = {
    getItem,
    multiSet,
    getAllKeys: async () => [...rows.keys()],
    multiRemove: async (keys: readonly string[]) => {
      for (const key of keys) rows.delete(key);
    },
  };
  return { store: rememberValues(splitLongValues(base)), getItem, multiSet };
}

it('looks up a short value once, and keeps no long one in memory', async () => {
  const { store, getItem } = openStore();
  for (const key of ['short', 'short', 'none', 'none', 'long', 'long']) await store.getItem(key);
  expect(getItem.mock.calls.flat()).toEqual(['short', 'none', 'long', 'long']);
});

it('gives back what was written, also to whoever asks meanwhile, and nothing that could not be', async () => {
  const { store, multiSet } = openStore();
  const before = store.getItem('short');
  const writing = store.setItem('short', 'new');
  expect(await Promise.all([before, store.getItem('short'), writing])).toEqual(['a', 'new', undefined]);
  expect(await store.getItem('short')).toBe('new');

  multiSet.mockRejectedValueOnce(new Error('database or disk is full'));
  await expect(store.setItem('short', 'lost')).rejects.toThrow('full');
  expect(await store.getItem('short')).toBe('new');

  expect(await store.getAllKeys()).toEqual(['short', 'long']);
  await store.removeItem('short');
  expect([await store.getItem('short'), await store.getAllKeys()]).toEqual([null, ['long']]);
});
