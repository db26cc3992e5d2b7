import { isRecord } from '../../app/shared/fields';
import { scopedStorageKey } from '../../app/utils/authStorage';
import { storage } from '../../platform/storage';
import type { ReaderScope } from './location';
import type { SavedReaderPref } from './types';

const TERMINAL_READER_PREF_KEY = 'terminal_saved_reader_pref';

const keyOf = ({ businessId, locationId }: ReaderScope) =>
  businessId && locationId ? scopedStorageKey(TERMINAL_READER_PREF_KEY, businessId, locationId) : null;

const METHODS = ['internet', 'usb', 'bluetoothScan'] as const;

export async function readSavedReader(
  scope: ReaderScope,
): Promise<Pick<SavedReaderPref, 'serialNumber' | 'discoveryMethod' | 'simulated'> | null> {
  const key = keyOf(scope);
  const stored: unknown = JSON.parse((key && (await storage.getItem(key))) ?? 'null');
  if (!isRecord(stored) || typeof stored['serialNumber'] !== 'string' || !stored['serialNumber']) return null;
  return {
    serialNumber: stored['serialNumber'],
    discoveryMethod: METHODS.find((method) => method === stored['discoveryMethod']) ?? 'bluetoothScan',
    simulated: stored['simulated'] === true,
  };
}

export async function saveReader(scope: ReaderScope, reader: SavedReaderPref): Promise<void> {
  const key = keyOf(scope);
  if (key) await storage.setItem(key, JSON.stringify(reader));
}

export async function forgetSavedReader(scope: ReaderScope): Promise<void> {
  const key = keyOf(scope);
  if (key) await storage.removeItem(key);
}
