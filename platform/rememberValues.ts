import type { KeyValueStore } from './storage';

/** The signed-in person's session, which every request looks up, has some 3,000. */
const MOST_CHARACTERS = 20_000;

/**
 * Looks each short value up once. Only for a store into which nobody else writes: a browser shares its own among all its
 * tabs, and one of them may have renewed the session.
 */
export function rememberValues(store: KeyValueStore): KeyValueStore {
  const known = new Map<string, Promise<string | null>>();
  let keys: Promise<readonly string[]> | undefined;

  // Before the write: whoever looks from then on gets what it leaves.
  function forget(names: readonly string[]): void {
    for (const name of names) known.delete(name);
    keys = undefined;
  }

  async function lookUp(name: string): Promise<string | null> {
    let isKept = false;
    try {
      const value = await store.getItem(name);
      isKept = value === null || value.length <= MOST_CHARACTERS;
      return value;
    } finally {
      if (!isKept) known.delete(name);
    }
  }

  function getItem(name: string): Promise<string | null> {
    const value = known.get(name) ?? lookUp(name);
    known.set(name, value);
    return value;
  }

  return {
    getItem,
    setItem(name, value) {
      forget([name]);
      return store.setItem(name, value);
    },
    removeItem(name) {
      forget([name]);
      return store.removeItem(name);
    },
    multiRemove(names) {
      forget(names);
      return store.multiRemove(names);
    },
    getAllKeys: () =>
      (keys ??= store.getAllKeys().catch((error: unknown) => {
        keys = undefined;
        throw error;
      })),
  };
}
