import { findLocalBackend } from '../localBackend';
import type {
  DeviceFailure,
  DiscoveryMethod,
  DoneResult,
  ReaderSoftwareUpdate,
  StripeTerminal,
  TerminalReader,
} from '../readerRecords';
import { stopCollecting } from './payment';
import { change, current, setConnectionStatus, setPaymentStatus, tell, toFailure } from './state';

const UNAVAILABLE = { code: 'UNAVAILABLE', message: 'Card readers are not available in the browser.' };
const CANCELED = { code: 'CANCELED', message: 'The command was canceled.' };

const FOUND_AFTER_MS = 300;
const SCAN_MS = 3_000;
const CONNECTED_AFTER_MS = 500;
const UPDATE_STEPS = 10;
const UPDATE_STEP_MS = 300;

const UPDATE: ReaderSoftwareUpdate = {
  deviceSoftwareVersion: '2.30.1',
  estimatedUpdateTime: 'estimateLessThan1Minute',
};

const model = (deviceType: string, serialNumber: string, label: string): TerminalReader => ({
  id: `tmr_${serialNumber}`,
  serialNumber,
  deviceType,
  label,
  deviceSoftwareVersion: '2.28.0',
  batteryLevel: 0.82,
  availableUpdate: UPDATE,
});

/** The readers in range. One that was updated stays so until the page is loaded anew. */
const inRange: Record<DiscoveryMethod, TerminalReader[]> = {
  internet: [model('wisePosE', 'SIMULATED-WPE', 'Simulated WisePOS E')],
  usb: [model('stripeM2', 'SIMULATED-M2-USB', 'Simulated M2 (USB)')],
  bluetoothScan: [
    model('stripeM2', 'SIMULATED-M2', 'Simulated M2'),
    model('wisePad3', 'SIMULATED-WP3', 'Simulated WisePad 3'),
  ],
};

let getToken: () => Promise<string> = async () => '';
let endScan: ((error?: DeviceFailure) => void) | null = null;
let stopUpdate: (() => void) | null = null;

export function setTokenProvider(tokenProvider: () => Promise<string>): void {
  getToken = tokenProvider;
}

const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

async function initialize() {
  if (!(await findLocalBackend())) return { error: UNAVAILABLE };
  try {
    await getToken();
  } catch (error) {
    return { error: { ...toFailure(error), code: 'CONNECTION_TOKEN_PROVIDER_ERROR' } };
  }
  change({ isInitialized: true });
  return { reader: current().reader ?? undefined };
}

const discoverReaders: StripeTerminal['discoverReaders'] = ({ discoveryMethod, simulated, timeout = 12 }) => {
  endScan?.(CANCELED);
  const found = simulated ? inRange[discoveryMethod] : [];
  const givesUp = found.length === 0 && discoveryMethod !== 'internet';
  return new Promise((resolve) => {
    const report = setTimeout(() => tell((to) => to.onUpdateDiscoveredReaders?.(found)), FOUND_AFTER_MS);
    const end = (error?: DeviceFailure) => {
      clearTimeout(report);
      clearTimeout(limit);
      endScan = null;
      tell((to) => to.onFinishDiscoveringReaders?.(error));
      resolve({ error });
    };
    const limit = givesUp
      ? setTimeout(() => end({ code: 'TIMEOUT', message: 'Discovery timeout' }), timeout * 1000)
      : setTimeout(end, SCAN_MS);
    endScan = end;
  });
};

async function cancelDiscovering() {
  endScan?.(CANCELED);
  return {};
}

const connectReader: StripeTerminal['connectReader'] = async ({ reader, locationId }) => {
  if (current().reader) return { error: { code: 'ALREADY_CONNECTED', message: 'Already connected.' } };
  setConnectionStatus('connecting');
  await wait(CONNECTED_AFTER_MS);
  if (current().connectionStatus !== 'connecting') return { error: CANCELED };
  const connected = { ...reader, locationId: locationId ?? reader.locationId };
  change({ reader: connected });
  setConnectionStatus('connected');
  endScan?.();
  setPaymentStatus('ready');
  const { availableUpdate } = connected;
  if (availableUpdate) tell((to) => to.onDidReportAvailableUpdate?.(availableUpdate));
  return { reader: connected };
};

async function disconnectReader() {
  stopCollecting();
  stopUpdate?.();
  const wasConnected = current().reader !== null;
  change({ reader: null, cart: null, prompt: null });
  if (current().connectionStatus !== 'notConnected') setConnectionStatus('notConnected');
  if (wasConnected) tell((to) => to.onDidDisconnect?.());
  setPaymentStatus('notReady');
  return {};
}

async function installAvailableUpdate(): Promise<DoneResult> {
  const { reader } = current();
  const update = reader?.availableUpdate;
  if (!reader || !update) return { error: { message: 'No update is available for this reader.' } };
  if (stopUpdate) return { error: { message: 'An update is being installed.' } };
  tell((to) => to.onDidStartInstallingUpdate?.(update));

  let step = 0;
  const finish = (error?: DeviceFailure) => {
    clearInterval(timer);
    stopUpdate = null;
    tell((to) => to.onDidFinishInstallingUpdate?.({ ...update, error }));
  };
  const timer = setInterval(() => {
    step += 1;
    tell((to) => to.onDidReportReaderSoftwareUpdateProgress?.(step / UPDATE_STEPS));
    if (step < UPDATE_STEPS) return;
    const { deviceSoftwareVersion } = update;
    change({ reader: { ...reader, deviceSoftwareVersion, availableUpdate: undefined } });
    for (const known of Object.values(inRange).flat()) {
      if (known.serialNumber !== reader.serialNumber) continue;
      Object.assign(known, { deviceSoftwareVersion, availableUpdate: undefined });
    }
    finish();
  }, UPDATE_STEP_MS);
  stopUpdate = () => finish(CANCELED);
  return {};
}

async function cancelInstallingUpdate() {
  stopUpdate?.();
  return {};
}

export const operations = {
  initialize,
  getIsInitialized: () => current().isInitialized,
  discoverReaders,
  cancelDiscovering,
  connectReader,
  disconnectReader,
  getConnectionStatus: async () => current().connectionStatus,
  getConnectedReader: async () => current().reader,
  getPaymentStatus: async () => current().paymentStatus,
  installAvailableUpdate,
  cancelInstallingUpdate,
  clearCachedCredentials: async () => ({}),
};
