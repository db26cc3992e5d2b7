/*
 * Keeps both outbox lists as one JSON text in the device's storage. Reading sorts out entries that
 * can't be used, and when there are such, it puts the whole text aside before it writes back the
 * rest.
 */
import { storage } from '../../../platform/storage';
import { isRecord } from '../../shared/fields';
import type { OutboxEntry, OutboxLists } from './types';

const KEY = 'offline-sync-queue';

interface StoredLists {
  lists: OutboxLists;
  /** Something could not be read. All of the text is then kept under another key. */
  isDamaged: boolean;
}

export async function readStoredLists(): Promise<StoredLists> {
  const text = await storage.getItem(KEY);
  if (text === null) return { lists: { syncQueue: [], deadLetterQueue: [] }, isDamaged: false };

  const record = parse(text);
  const found = [record.syncQueue, record.deadLetterQueue].map(readEntries);
  const [syncQueue, deadLetterQueue] = found.map((entries) => entries?.filter(isEntry) ?? []);
  const lists = { syncQueue, deadLetterQueue };
  // A list that is missing altogether counts as damage too, and so does a text that is no JSON.
  const isDamaged = found.some((entries) => !entries?.every(isEntry));
  if (isDamaged) {
    // Has to come before writeLists, which overwrites the only other copy. If this write fails,
    // the original stays in place.
    await storage.setItem(`${KEY}-unreadable-${Date.now()}`, text);
    await writeLists(lists);
  }
  return { lists, isDamaged };
}

export const writeLists = ({ syncQueue, deadLetterQueue }: OutboxLists): Promise<void> =>
  storage.setItem(KEY, JSON.stringify({ syncQueue, deadLetterQueue }));

function parse(text: string): Record<string, unknown> {
  try {
    const record: unknown = JSON.parse(text);
    return isRecord(record) ? record : {};
  } catch {
    return {};
  }
}

const readEntries = (value: unknown): unknown[] | null => (Array.isArray(value) ? value : null);

/**
 * Checks just the id and the order data; other fields may still be absent.
 */
const isEntry = (entry: unknown): entry is OutboxEntry =>
  isRecord(entry) && typeof entry.id === 'string' && isRecord(entry.orderData);
