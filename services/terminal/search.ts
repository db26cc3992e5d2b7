import type { DeviceFailure, DiscoveryParams, TerminalReader } from '../../platform/readerRecords';
import { soon } from './failures';
import { ensureSdkInitialized, readySdk } from './sdk';
import { show, shown } from './view';

/** A search for readers, by staff or by the app itself. */
interface Search {
  /** The saved reader that the app looks for. */
  saved?: SavedSearch;
}

interface SavedSearch {
  serialNumber: string;
  onFound: (reader: TerminalReader) => void;
}

let current: Search | null = null;
let scanning: Promise<unknown> | null = null;
let isSimulated = false;

export const isCurrent = (search: Search) => search === current;
export const isSearching = () => current !== null || scanning !== null;
/** Whether the readers found last are simulated ones. */
export const foundSimulated = () => isSimulated;

export function beginSearch(saved?: SavedSearch): Search {
  endSearch();
  current = { saved };
  return current;
}

/** Whoever is searching finds itself overtaken, and shows nothing more. */
export function endSearch(): void {
  const wasReconnecting = current?.saved && shown().connectionStatus === 'reconnecting';
  current = null;
  show({
    isDiscovering: false,
    ...(wasReconnecting && { connectionStatus: 'disconnected', connectionMessage: '' }),
  });
}

/** The result of a step of this search; fails when the search was overtaken meanwhile. */
export async function during<Result>(search: Search, step: Promise<Result>): Promise<Result> {
  const result = await step;
  if (!isCurrent(search)) throw new Error('Another search or connection took over.');
  return result;
}

/** Resolves when the scan ends, with the reason if it failed. Readers are reported on the way. */
export async function scan(params: DiscoveryParams): Promise<DeviceFailure | undefined> {
  const sdk = await ensureSdkInitialized();
  isSimulated = params.simulated === true;
  const mine = sdk.discoverReaders(params);
  scanning = mine;
  try {
    return (await mine).error;
  } finally {
    if (scanning === mine) scanning = null;
  }
}

/** The library runs one scan at a time, so the next one waits for this. */
export async function stopScan(): Promise<void> {
  const running = scanning;
  if (!running) return;
  const cancelling = Promise.resolve(readySdk()?.cancelDiscovering()).catch(() => {});
  await soon(Promise.all([cancelling, running])).catch(() => {});
  if (scanning === running) scanning = null;
}

export function takeFoundReaders(readers: TerminalReader[]): void {
  if (!current) return;
  show({ discoveredReaders: readers, ...(readers.length > 0 && { error: null, discoveryNotice: null }) });
  const { saved } = current;
  const found = saved && readers.find(({ serialNumber }) => serialNumber === saved.serialNumber);
  if (found) saved.onFound(found);
}
