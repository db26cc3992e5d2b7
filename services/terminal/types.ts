import type {
  CollectParams,
  DeviceFailure,
  DiscoveryMethod,
  PaymentIntentResult,
  ReaderPaymentIntent,
  ReaderDisplayCart,
  ReaderSoftwareUpdate,
  TerminalReader,
} from '../../platform/readerRecords';

/** How staff look for a reader. */
export type DiscoveryType = 'bluetooth' | 'usb' | 'internet';

export type ReaderConnectionStatus = 'disconnected' | 'connecting' | 'reconnecting' | 'connected';

/** The reader last connected at a location, kept on the device. */
export interface SavedReaderPref {
  serialNumber: string;
  deviceType: string;
  /** Where the payment processor has the reader registered. */
  locationId: string;
  discoveryMethod: DiscoveryMethod;
  simulated: boolean;
}

export interface NativeReaderState {
  connected: boolean;
  reader: TerminalReader | null;
  status: 'connected' | 'connecting' | 'disconnected';
}

export interface ReaderOutcome {
  error?: DeviceFailure;
  /** Nothing was done: no reader with a customer screen is connected. */
  skipped?: true;
}

export interface ReaderUpdateCheckResult {
  ok: boolean;
  started: boolean;
  update?: ReaderSoftwareUpdate;
  upToDate?: true;
  currentVersion?: string | null;
  error?: DeviceFailure;
}

/** What screens see of the card reader. */
export interface TerminalView {
  discoveredReaders: readonly TerminalReader[];
  connectedReader: TerminalReader | null;
  connectionStatus: ReaderConnectionStatus;
  /** A status line; empty when there is nothing to say. */
  connectionMessage: string;
  connectingReaderSerial: string | null;
  /** As the reader's library names it; busy with a payment: "waitingForInput", "processing". */
  paymentStatus: string;
  isDiscovering: boolean;
  /** Why the last search or connection failed. */
  error: string | null;
  /** How the last search ended without a reader. */
  discoveryNotice: string | null;
  /** The kind of the last search. */
  readerType: DiscoveryType;
  isUpdatingReader: boolean;
  /** 0 to 1. */
  updateProgress: number;
  availableReaderUpdate: ReaderSoftwareUpdate | null;
  isCheckingReaderUpdate: boolean;
  /** What the reader asks staff to do during a payment. */
  terminalDisplayMessage: string;
}

export interface TerminalOperations {
  /** Never fails: the outcome shows in the view. */
  discoverReaders: (type?: DiscoveryType, simulated?: boolean) => Promise<void>;
  cancelDiscoverReaders: () => Promise<void>;
  /** Null when a connection is under way already. Fails with the text for the user. */
  connectReader: (reader: TerminalReader | null) => Promise<TerminalReader | null>;
  /** Also forgets the location's saved reader. */
  disconnectReader: () => Promise<void>;
  syncNativeReaderState: () => Promise<NativeReaderState>;
  requestPermissions: () => Promise<boolean>;

  retrievePaymentIntent: (clientSecret: string) => Promise<PaymentIntentResult>;
  collectPaymentMethod: (params: CollectParams) => Promise<PaymentIntentResult>;
  processPaymentIntent: (params: { paymentIntent: ReaderPaymentIntent }) => Promise<PaymentIntentResult>;
  cancelCollectPaymentMethod: () => Promise<ReaderOutcome>;
  setReaderDisplay: (cart: ReaderDisplayCart) => Promise<ReaderOutcome>;
  clearReaderDisplay: () => Promise<ReaderOutcome>;
  clearCachedCredentials: () => Promise<ReaderOutcome>;

  installReaderUpdate: () => Promise<ReaderUpdateCheckResult>;
  cancelReaderUpdate: () => Promise<ReaderOutcome>;
}

export interface TerminalContextValue extends TerminalView, TerminalOperations {
  isInitialized: boolean;
  isConnecting: boolean;
  hasReaderScreen: boolean;
  supportsReaderTipping: boolean;
  isScreenlessReader: boolean;
  stripeTestMode: boolean;
}
