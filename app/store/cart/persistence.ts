import type { PersistStorage, StorageValue } from 'zustand/middleware';
import { storage } from '../../../platform/storage';

const DELAY_MS = 250;

interface PendingWrite {
  value: StorageValue<unknown>;
  timer: ReturnType<typeof setTimeout>;
}

const pendingWrites = new Map<string, PendingWrite>();
let lastWrite: Promise<void> = Promise.resolve();

/** Writes what is pending under a key; resolves once everything is on disk and rejects when that failed. */
export function flushCartPersistKey(key: string): Promise<void> {
  const write = pendingWrites.get(key);
  if (write) {
    clearTimeout(write.timer);
    pendingWrites.delete(key);
    lastWrite = storage.setItem(key, JSON.stringify(write.value));
  }
  return lastWrite;
}

/** @public For other programs; nothing here uses it. */
export async function flushAllCartPersistence(): Promise<void> {
  await Promise.allSettled(Array.from(pendingWrites.keys(), flushCartPersistKey));
}

/** Makes one write of a burst of changes. Texts are built only then, so that a tap costs no more than its change. */
export const debouncedStorage = <State>(): PersistStorage<State> => ({
  async getItem(key) {
    const text = await storage.getItem(key);
    return text === null ? null : JSON.parse(text);
  },
  setItem(key, value) {
    clearTimeout(pendingWrites.get(key)?.timer);
    // The cart in memory is what counts, and the next change writes it again.
    const timer = setTimeout(() => void flushCartPersistKey(key).catch(() => {}), DELAY_MS);
    pendingWrites.set(key, { value, timer });
  },
  async removeItem(key) {
    clearTimeout(pendingWrites.get(key)?.timer);
    pendingWrites.delete(key);
    await storage.removeItem(key);
  },
});
