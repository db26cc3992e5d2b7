import type { ConnectParams, TerminalReader } from '../../platform/readerRecords';
import { formatConnectError, MISSING_LOCATION, SIMULATED_IN_LIVE_MODE, soon, toError } from './failures';
import {
  isPlaceholderTerminalLocationId,
  readerScope,
  type ReaderScope,
  resolveTerminalLocationId,
} from './location';
import { readerLabel } from './readerModels';
import { isSmartScreenReader } from './readerRules';
import { forgetSavedReader, saveReader } from './savedReader';
import { ensureSdkInitialized } from './sdk';
import { endSearch, foundSimulated } from './search';
import { letReaderGo, syncNativeReaderState, takeReader } from './sync';
import { show, showDisconnected, shown } from './view';

interface Connection {
  reader: TerminalReader;
  method: ConnectParams['discoveryMethod'];
  scope: ReaderScope;
  simulated: boolean;
}

let current: Connection | null = null;
/** One that was given up may still be under way in the reader's library. */
let underWay: Promise<unknown> = Promise.resolve();

export const isConnecting = () => current !== null;

/** Whatever is being connected will be let go again. */
export function abandonConnection(): void {
  current = null;
}

export async function connectReader(reader: TerminalReader | null): Promise<TerminalReader | null> {
  if (!reader || current || shown().connectionStatus === 'connecting') return null;
  const connection = {
    reader,
    method: methodFor(reader),
    scope: readerScope(),
    simulated: foundSimulated(),
  };
  current = connection;
  endSearch();
  const { serialNumber, id } = reader;
  show({
    connectionStatus: 'connecting',
    connectionMessage: `${connection.method === 'bluetoothScan' ? 'Pairing with' : 'Connecting to'} ${readerLabel(reader)}${serialNumber ? ` (${serialNumber})` : ''}...`,
    connectingReaderSerial: serialNumber ?? id ?? null,
    discoveryNotice: null,
    error: null,
  });
  try {
    const earlier = soon(underWay).catch(() => {});
    const connecting = earlier.then(() => executeConnectReaderFlow(connection));
    underWay = connecting.catch(() => {});
    return await connecting;
  } finally {
    if (current === connection) {
      current = null;
      show({ connectingReaderSerial: null });
    }
  }
}

async function executeConnectReaderFlow(connection: Connection): Promise<TerminalReader | null> {
  const isAbandoned = () => current !== connection;
  try {
    if (connection.simulated && !connection.scope.testMode) throw new Error(SIMULATED_IN_LIVE_MODE);
    const sdk = await ensureSdkInitialized();
    const locationId = await locationFor(connection);
    if (isAbandoned()) return null;
    const { reader, error } = await sdk.connectReader(paramsFor(connection, locationId));
    if (isAbandoned()) {
      if (reader) await letReaderGo();
      return null;
    }
    if (!reader) throw toError(error ?? { message: '' });
    takeReader(reader);
    await remember(connection, reader, locationId);
    return reader;
  } catch (failure) {
    if (isAbandoned()) return null;
    const { connected, reader } = await syncNativeReaderState();
    if (isAbandoned()) return null;
    if (connected) return reader;
    return fail(connection, failure);
  }
}

function fail({ reader, method }: Connection, failure: unknown): never {
  const error = formatConnectError(failure, method === 'internet', readerLabel(reader));
  showDisconnected();
  show({ error });
  throw new Error(error, { cause: failure });
}

function methodFor(reader: TerminalReader): Connection['method'] {
  const { readerType } = shown();
  if (readerType === 'internet' || isSmartScreenReader(reader)) return 'internet';
  return readerType === 'usb' ? 'usb' : 'bluetoothScan';
}

async function locationFor({ reader, method }: Connection): Promise<string> {
  const ownId = method === 'internet' && !isPlaceholderTerminalLocationId(reader.locationId);
  const locationId = (await resolveTerminalLocationId()) ?? (ownId ? reader.locationId : null);
  if (!locationId) throw new Error(MISSING_LOCATION);
  return locationId;
}

const paramsFor = ({ reader, method }: Connection, locationId: string): ConnectParams =>
  method === 'internet'
    ? { discoveryMethod: method, reader }
    : { discoveryMethod: method, reader, locationId, autoReconnectOnUnexpectedDisconnect: true };

async function remember(
  { method, scope, simulated }: Connection,
  reader: TerminalReader,
  locationId: string,
) {
  const { serialNumber, deviceType = 'stripeM2' } = reader;
  if (!serialNumber) return;
  const saved = { serialNumber, deviceType, locationId, discoveryMethod: method, simulated };
  // The reader is connected all the same; next time staff choose it again.
  await saveReader(scope, saved).catch((error: unknown) => {
    console.warn('[TerminalProvider] The reader could not be saved:', error);
  });
}

/** As staff ask for it: the app won't connect to this reader by itself again. */
export async function disconnectReader(): Promise<void> {
  const scope = readerScope();
  abandonConnection();
  endSearch();
  await letReaderGo();
  show({ discoveredReaders: [], error: null });
  await forgetSavedReader(scope).catch((error: unknown) => {
    console.warn('[TerminalProvider] The saved reader could not be removed:', error);
  });
}
