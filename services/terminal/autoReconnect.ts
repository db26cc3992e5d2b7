import { connectReader } from './connection';
import { lacksToken, readerScope, resolveTerminalLocationId, type ReaderScope } from './location';
import { readSavedReader } from './savedReader';
import { beginSearch, endSearch, isCurrent, isSearching, scan } from './search';
import type { DiscoveryType, SavedReaderPref } from './types';
import { show, shown } from './view';

const SCAN_SECONDS = 12;

const TYPES: Record<SavedReaderPref['discoveryMethod'], DiscoveryType> = {
  internet: 'internet',
  usb: 'usb',
  bluetoothScan: 'bluetooth',
};

let attempt: object | null = null;
let isTried = false;

/** The next call may look for a saved reader again: business, location or payment mode changed. */
export function forgetReconnection(): void {
  attempt = null;
  isTried = false;
}

const isBusy = () => isSearching() || shown().connectionStatus !== 'disconnected';

/**
 * Looks, once, for the reader that was last connected here, and connects to it. Quiet: nobody asked for it. Fails when
 * the backend did not say what this takes; the next call then looks again.
 */
export async function reconnectSavedReader(): Promise<void> {
  const scope = readerScope();
  if (isTried || !scope.locationId) return;
  if (shown().connectionStatus === 'connected') isTried = true;
  if (isBusy()) return;

  const mine = {};
  attempt = mine;
  const target = await findTarget(scope);
  if (attempt !== mine || isBusy()) return;
  isTried = true;
  if (!target) return;
  await runAutoReconnectDiscoveryFlow(target);
  if (attempt !== mine || shown().connectionStatus === 'connected' || !lacksToken()) return;
  isTried = false;
  throw new Error('The saved reader could not be looked for without a connection token.');
}

async function findTarget(scope: ReaderScope) {
  const saved = await readSavedReader(scope).catch(() => null);
  if (!saved || (saved.simulated && !scope.testMode)) return null;
  const locationId = await resolveTerminalLocationId({ provisionIfMissing: false });
  return locationId ? { ...saved, locationId } : null;
}

async function runAutoReconnectDiscoveryFlow({
  serialNumber,
  discoveryMethod,
  simulated,
  locationId,
}: NonNullable<Awaited<ReturnType<typeof findTarget>>>): Promise<void> {
  const connections: Promise<unknown>[] = [];
  const search = beginSearch({
    serialNumber,
    // The view tells why it failed.
    onFound: (reader) => connections.push(connectReader(reader).catch(() => {})),
  });
  show({
    readerType: TYPES[discoveryMethod],
    connectionStatus: 'reconnecting',
    connectionMessage: `Reconnecting to saved reader (${serialNumber})...`,
  });
  const place = discoveryMethod === 'internet' ? { locationId } : { timeout: SCAN_SECONDS };
  await scan({ discoveryMethod, simulated, ...place }).catch(() => {});
  if (isCurrent(search)) endSearch();
  await Promise.all(connections);
}
