import type { DeviceFailure, DiscoveryParams, TerminalReader } from '../../platform/cardReader';
import { ensureSdkInitialized, readySdk } from './sdk';
import { show, shown } from './view';

/** A search for readers, by staff or by the app itself. */
interface Search {
  /** The saved reader that the app looks for. */
  awaitedSerial?: string;
}

let current: Search | null = null;
let scanning: Promise<unknown> | null = null;
let isSimulated = false;

export const isCurrent = (search: Search) => search === current;
export const isSearching = () => current !== null || scanning !== null;
/** Whether the readers found last are simulated ones. */
export const foundSimulated = () => isSimulated;

export function beginSearch(awaitedSerial?: string): Search {
  endSearch();
  current = { awaitedSerial };
  return current;
}

/** Whoever is searching finds itself overtaken, and shows nothing more. */
export function endSearch(): void {
  const wasReconnecting = current?.awaitedSerial && shown().connectionStatus === 'reconnecting';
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
  await readySdk()
    ?.cancelDiscovering()
    .catch(() => {});
  await running.catch(() => {});
}

/** Shows what a scan found; gives the saved reader when it is among them. */
export function takeFoundReaders(readers: TerminalReader[]): TerminalReader | undefined {
  if (!current) return undefined;
  show({ discoveredReaders: readers, ...(readers.length > 0 && { error: null, discoveryNotice: null }) });
  const { awaitedSerial } = current;
  return awaitedSerial ? readers.find(({ serialNumber }) => serialNumber === awaitedSerial) : undefined;
}
