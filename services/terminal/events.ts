import { showToast } from '../../app/store/toasts';
import type { TerminalCallbacks } from '../../platform/readerRecords';
import { isConnecting } from './connection';
import { takeFoundReaders } from './search';
import { adoptReader, normalizeSdkConnectionStatus } from './sync';
import { onUpdateFinished, onUpdateProgress, onUpdateReported, onUpdateStarted } from './updates';
import { isTakingCard, show, showConnected, showDisconnected, shown } from './view';

const TOAST_PAUSE_MS = 3000;
const LINES = {
  connecting: 'Connecting to Stripe Terminal reader...',
  reconnecting: 'Reconnecting to Stripe Terminal reader...',
};

let lastToastAt = 0;

/** The library reports a lost reader in two ways; staff hear of it once. */
function onDisconnect(): void {
  // An attempt to connect shows its own outcome.
  if (isConnecting()) return;
  const isLost = shown().connectionStatus === 'connected';
  showDisconnected();
  if (!isLost || Math.abs(Date.now() - lastToastAt) < TOAST_PAUSE_MS) return;
  lastToastAt = Date.now();
  const text = 'Stripe Terminal reader disconnected. Please reconnect in Settings.';
  showToast('error', 'Terminal Disconnected', text);
}

function onConnectionStatus(sdkStatus: string): void {
  const status = normalizeSdkConnectionStatus(sdkStatus);
  if (status === 'connected') showConnected();
  if (status === 'disconnected') onDisconnect();
  if (status === 'connecting' || status === 'reconnecting') {
    show({ connectionStatus: status, connectionMessage: shown().connectionMessage || LINES[status] });
  }
}

/** What the reader's library reports by itself. */
export const READER_EVENTS: TerminalCallbacks = {
  onUpdateDiscoveredReaders: takeFoundReaders,
  onDidChangeConnectionStatus: onConnectionStatus,
  onDidChangePaymentStatus(paymentStatus) {
    if (!paymentStatus) return;
    show({ paymentStatus });
    // What it asked for was part of the payment.
    if (!isTakingCard(paymentStatus)) show({ terminalDisplayMessage: '' });
  },
  onDidDisconnect: onDisconnect,
  onDidStartReaderReconnect() {
    show({ connectionStatus: 'reconnecting', connectionMessage: LINES.reconnecting });
  },
  onDidSucceedReaderReconnect(reader) {
    showConnected();
    adoptReader(reader);
  },
  onDidFailReaderReconnect: showDisconnected,
  onDidUpdateBatteryLevel(batteryLevel) {
    const { connectedReader } = shown();
    if (connectedReader) show({ connectedReader: { ...connectedReader, batteryLevel } });
  },
  onDidReportAvailableUpdate: onUpdateReported,
  onDidStartInstallingUpdate: onUpdateStarted,
  onDidReportReaderSoftwareUpdateProgress: onUpdateProgress,
  onDidFinishInstallingUpdate: onUpdateFinished,
  onDidRequestReaderDisplayMessage(terminalDisplayMessage) {
    show({ terminalDisplayMessage });
  },
};
