import { create } from 'zustand';
import type { TerminalReader } from '../../platform/readerRecords';
import type { TerminalView } from './types';

const START: TerminalView = {
  discoveredReaders: [],
  connectedReader: null,
  connectionStatus: 'disconnected',
  connectionMessage: '',
  connectingReaderSerial: null,
  paymentStatus: 'notReady',
  isDiscovering: false,
  error: null,
  discoveryNotice: null,
  readerType: 'bluetooth',
  isUpdatingReader: false,
  updateProgress: 0,
  availableReaderUpdate: null,
  isCheckingReaderUpdate: false,
  terminalDisplayMessage: '',
};

export const useTerminalView = create<TerminalView>(() => START);

export const show = useTerminalView.setState;
/** What is shown now; screens may follow a moment later. */
export const shown = useTerminalView.getState;

/** The reader has a payment in hand. */
export const isTakingCard = (paymentStatus: string): boolean =>
  paymentStatus === 'waitingForInput' || paymentStatus === 'processing';

export function showStart(): void {
  const { readerType, isCheckingReaderUpdate } = shown();
  show({ ...START, readerType, isCheckingReaderUpdate });
}

/** Without a reader the one that is shown stays. */
export function showConnected(reader: TerminalReader | null = null): void {
  show({
    connectionStatus: 'connected',
    connectionMessage: 'Stripe Terminal reader connected.',
    connectingReaderSerial: null,
    error: null,
    discoveryNotice: null,
    ...(reader && { connectedReader: reader }),
    ...(reader?.availableUpdate && { availableReaderUpdate: reader.availableUpdate }),
  });
}

export function showDisconnected(): void {
  show({
    connectionStatus: 'disconnected',
    connectionMessage: '',
    connectingReaderSerial: null,
    connectedReader: null,
    availableReaderUpdate: null,
    isUpdatingReader: false,
    updateProgress: 0,
  });
}
