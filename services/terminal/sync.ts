import type { StripeTerminal, TerminalReader } from '../../platform/readerRecords';
import { soon } from './failures';
import { isValidNativeReader } from './readerModels';
import { readySdk } from './sdk';
import type { NativeReaderState, ReaderConnectionStatus } from './types';
import { show, showConnected, showDisconnected, shown } from './view';

const NOT_CONNECTED: NativeReaderState = { connected: false, reader: null, status: 'disconnected' };

const STATUSES = new Map<string | null, ReaderConnectionStatus>([
  ['connected', 'connected'],
  ['connecting', 'connecting'],
  ['reconnecting', 'reconnecting'],
  ['notConnected', 'disconnected'],
  ['disconnected', 'disconnected'],
]);

/** Null for what says nothing about the connection, such as "discovering". */
export const normalizeSdkConnectionStatus = (status: string | null) => STATUSES.get(status) ?? null;

let running: Promise<NativeReaderState> | null = null;
/** There until the library has disconnected, though nobody waits that long for a reader that doesn't answer. */
let lettingGo: Promise<unknown> | null = null;

/** Disconnects whatever reader the library holds. Nobody is told: this is always asked for. */
export async function letReaderGo(): Promise<void> {
  showDisconnected();
  const disconnecting = Promise.resolve(readySdk()?.disconnectReader()).catch(() => {});
  const waiting = soon(disconnecting).catch(() => {});
  lettingGo = waiting;
  void disconnecting.finally(() => {
    if (lettingGo === waiting) lettingGo = null;
  });
  await waiting;
  showDisconnected();
}

/** The library may report a reader that is just being disconnected. */
export function adoptReader(reader: TerminalReader | null): void {
  if (!lettingGo && isValidNativeReader(reader)) showConnected(reader);
}

/** For a reader that was just connected: the one before is gone, whether it answered or not. */
export function takeReader(reader: TerminalReader): void {
  lettingGo = null;
  showConnected(reader);
}

/** Shows the connection as the reader's library has it. Callers at the same time share one look. */
export async function syncNativeReaderState(): Promise<NativeReaderState> {
  await lettingGo;
  const sdk = readySdk();
  if (!sdk || lettingGo) return NOT_CONNECTED;
  running ??= syncNativeReaderStateFlow(sdk).finally(() => {
    running = null;
  });
  return running;
}

async function syncNativeReaderStateFlow(sdk: StripeTerminal): Promise<NativeReaderState> {
  const wasDisconnected = shown().connectionStatus === 'disconnected';
  const [sdkStatus, reader, paymentStatus] = await Promise.all([
    soon(sdk.getConnectionStatus()).catch(() => null),
    soon(sdk.getConnectedReader()).catch(() => null),
    soon(sdk.getPaymentStatus()).catch(() => null),
  ]);
  const { connectionStatus } = shown();
  // The reader went away while the library was asked.
  if (lettingGo || (!wasDisconnected && connectionStatus === 'disconnected')) return NOT_CONNECTED;

  if (paymentStatus) show({ paymentStatus });
  const status = normalizeSdkConnectionStatus(sdkStatus);
  if (isValidNativeReader(reader) || status === 'connected') {
    showConnected(isValidNativeReader(reader) ? reader : null);
    return { connected: true, reader: shown().connectedReader, status: 'connected' };
  }
  if (status === 'connecting') {
    show({ connectionStatus: status });
    return { ...NOT_CONNECTED, status };
  }
  // A connection that the app is making shows before the library knows of it.
  if (connectionStatus === 'connected') showDisconnected();
  return NOT_CONNECTED;
}
