import { translate } from '../../app/i18n/translate';
import { messageOf } from '../../app/shared/fields';
import { showToast } from '../../app/store/toasts';
import type { DiscoveryParams } from '../../platform/readerRecords';
import { formatDiscoveryError, isCanceled, isTimeout, SIMULATED_IN_LIVE_MODE } from './failures';
import { paymentModeName, readerScope, resolveTerminalLocationId } from './location';
import { requestLocationFlow, requestLocationServices, requestTerminalPermissionsFlow } from './permissions';
import { ensureSdkInitialized } from './sdk';
import { beginSearch, during, endSearch, isCurrent, scan, stopScan } from './search';
import { syncNativeReaderState } from './sync';
import type { DiscoveryType } from './types';
import { show, shown } from './view';

const SCAN_SECONDS = 12;
const WATCHDOG_MS = 15_000;

const CANCELED = 'Reader scan canceled.';
const BLUETOOTH_REFUSED =
  'Bluetooth and Location permissions are required to discover Bluetooth readers (Stripe Reader M2 / BBPOS Chipper 2X BT). Grant permissions in app settings and try again.';
const BLUETOOTH_NEEDS_GPS =
  'Location Services (GPS) must be enabled on this Android device to discover Bluetooth readers.';

type Search = ReturnType<typeof beginSearch>;

/** A search by staff. A newer search, a connection or a cancellation overtakes it at its next step. */
export async function discoverReaders(type: DiscoveryType = 'bluetooth', simulated = false): Promise<void> {
  const search = beginSearch();
  show({ isDiscovering: true, error: null, discoveryNotice: null, readerType: type });
  try {
    await executeDiscoverReadersFlow(search, type, simulated);
  } catch (failure) {
    if (isCurrent(search)) showOutcome(type, failure);
  } finally {
    if (isCurrent(search)) endSearch();
  }
}

export async function cancelDiscoverReaders(): Promise<void> {
  endSearch();
  show({ error: null, discoveryNotice: CANCELED });
  await stopScan();
}

async function executeDiscoverReadersFlow(search: Search, type: DiscoveryType, simulated: boolean) {
  if (simulated && !readerScope().testMode) {
    throw new Error(SIMULATED_IN_LIVE_MODE);
  }
  await during(search, stopScan());
  show({ discoveredReaders: [] });
  await during(search, ensureSdkInitialized());
  if (await during(search, adoptConnectedReader())) return;

  const params = await during(search, prepareScan(search, type, simulated));
  const scanning = scan(params);
  const failure = await during(search, type === 'internet' ? scanning : watched(scanning));
  const isTaken = /disconnect/i.test(messageOf(failure)) && (await during(search, adoptConnectedReader()));
  if (!isTaken) showOutcome(type, failure);
}

async function adoptConnectedReader(): Promise<boolean> {
  const { connected, reader } = await syncNativeReaderState();
  if (connected) {
    const name = reader?.serialNumber || reader?.label || 'Terminal';
    showToast('info', 'Reader Already Connected', `Synced active reader (${name}).`);
  }
  return connected;
}

async function prepareScan(
  search: Search,
  type: DiscoveryType,
  simulated: boolean,
): Promise<DiscoveryParams> {
  await requestAccess(search, type, simulated);
  if (type === 'internet') {
    const locationId = await resolveTerminalLocationId();
    if (locationId) return { discoveryMethod: 'internet', simulated, locationId };
    throw new Error('No Stripe Terminal location ID configured for this store location.');
  }
  // Connecting needs it; by then it is known.
  void resolveTerminalLocationId().catch(() => {});
  return { discoveryMethod: type === 'usb' ? 'usb' : 'bluetoothScan', simulated, timeout: SCAN_SECONDS };
}

/** Without the location no reader is found; those by Bluetooth need more, and have texts of their own. */
async function requestAccess(search: Search, type: DiscoveryType, simulated: boolean): Promise<void> {
  const isBluetooth = type === 'bluetooth';
  const request = isBluetooth ? requestTerminalPermissionsFlow : requestLocationFlow;
  if (!(await during(search, request()))) {
    throw new Error(isBluetooth ? BLUETOOTH_REFUSED : translate('cardReader.allowLocation'));
  }
  if (!(await requestLocationServices()) && !simulated) {
    throw new Error(isBluetooth ? BLUETOOTH_NEEDS_GPS : translate('cardReader.turnOnLocation'));
  }
}

/** Ends the search for staff even when the library misses its own limit. */
async function watched<Result>(scanning: Promise<Result>): Promise<Result | undefined> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const limit = new Promise<undefined>((resolve) => {
    timer = setTimeout(() => {
      if (!shown().discoveredReaders.length) void stopScan();
      resolve(undefined);
    }, WATCHDOG_MS);
  });
  return Promise.race([scanning, limit]).finally(() => clearTimeout(timer));
}

const NOTHING_FOUND: Record<DiscoveryType, { title: string; text: () => string }> = {
  bluetooth: {
    title: 'No Bluetooth Readers Found',
    text: () =>
      'No Bluetooth readers found. Turn on your Stripe Reader M2 or BBPOS Chipper 2X BT, unplug any USB data cable if scanning via Bluetooth, and ensure Bluetooth and Location Services are enabled.',
  },
  usb: {
    title: 'No USB Readers Found',
    text: () =>
      'No USB readers found. Connect your Stripe Reader M2 or BBPOS Chipper 2X BT with a data-capable USB cable, power it on, and accept any USB permission prompt.',
  },
  internet: {
    title: 'No Readers Found',
    text: () =>
      `We couldn't find any Internet readers in ${paymentModeName(readerScope().testMode)} mode for this location.`,
  },
};

function showOutcome(type: DiscoveryType, failure?: unknown): void {
  const isFound = shown().discoveredReaders.length > 0;
  if (failure && isCanceled(failure)) {
    show({ error: null, discoveryNotice: CANCELED });
  } else if (failure && !isTimeout(failure)) {
    const error = formatDiscoveryError(failure, type);
    show({ error, discoveryNotice: null });
    showToast('error', 'Reader Discovery Failed', error);
  } else if (isFound) {
    show({ error: null, discoveryNotice: null });
  } else {
    const text = NOTHING_FOUND[type].text();
    show({ error: null, discoveryNotice: text });
    showToast('info', NOTHING_FOUND[type].title, text);
  }
}
