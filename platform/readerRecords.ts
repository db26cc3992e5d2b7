/** What operations of the card reader and the card field answer with in place of a result. */
export interface DeviceFailure {
  code?: string;
  message: string;
}

export interface ReaderSoftwareUpdate {
  deviceSoftwareVersion?: string;
  /** A key such as "estimate2To5Minutes". */
  estimatedUpdateTime?: string;
}

export interface TerminalReader {
  serialNumber?: string;
  id?: string;
  /** The model, such as "stripeM2" or "wisePosE". */
  deviceType?: string;
  label?: string;
  locationId?: string;
  availableUpdate?: ReaderSoftwareUpdate;
  deviceSoftwareVersion?: string;
  firmwareVersion?: string;
  /** 0 to 1. */
  batteryLevel?: number;
  /** Stands in a record that the library gave in place of a reader. */
  error?: unknown;
}

interface CardDetails {
  brand?: string;
  last4?: string;
}

interface PresentedCardDetails {
  cardPresentDetails?: CardDetails;
  interacPresentDetails?: CardDetails;
}

/** A payment as the reader's library sees it. Hand the library back the very record that it gave. */
export interface ReaderPaymentIntent {
  id?: string;
  /** Such as "requiresCapture" or "succeeded". */
  status?: string;
  clientSecret?: string;
  amount: number;
  amountTip?: number;
  amountCapturable?: number;
  amountReceived?: number;
  amountDetails?: { tip?: { amount?: number } };
  paymentMethod?: PresentedCardDetails;
  latestCharge?: { paymentMethodDetails?: PresentedCardDetails };
}

export interface ReaderDisplayCart {
  currency: string;
  tax: number;
  total: number;
  lineItems: { displayName: string; quantity: number; amount: number }[];
}

export type DiscoveryMethod = 'internet' | 'usb' | 'bluetoothScan';

export interface DiscoveryParams {
  discoveryMethod: DiscoveryMethod;
  simulated?: boolean;
  /** Seconds. Scans by internet take none. */
  timeout?: number;
  /** Only scans by internet look at it. */
  locationId?: string;
}

export interface ConnectParams {
  discoveryMethod: DiscoveryMethod;
  reader: TerminalReader;
  /** Where the reader is registered; readers connected by internet know it themselves. */
  locationId?: string;
  autoReconnectOnUnexpectedDisconnect?: boolean;
}

export interface CollectParams {
  paymentIntent: ReaderPaymentIntent;
  skipTipping?: boolean;
  tipEligibleAmount?: number;
}

export interface PaymentIntentResult {
  paymentIntent?: ReaderPaymentIntent;
  error?: DeviceFailure;
}

export interface ReaderResult {
  reader?: TerminalReader;
  error?: DeviceFailure;
}

export interface DoneResult {
  error?: DeviceFailure;
}

export interface TerminalCallbacks {
  onUpdateDiscoveredReaders?: (readers: TerminalReader[]) => void;
  /** A scan that found nothing in time ends with the code "TIMEOUT". */
  onFinishDiscoveringReaders?: (error?: DeviceFailure) => void;
  onDidChangeConnectionStatus?: (status: string) => void;
  onDidChangePaymentStatus?: (status: string) => void;
  onDidDisconnect?: () => void;
  onDidStartReaderReconnect?: () => void;
  onDidSucceedReaderReconnect?: (reader: TerminalReader) => void;
  onDidFailReaderReconnect?: () => void;
  /** 0 to 1. */
  onDidUpdateBatteryLevel?: (level: number) => void;
  onDidReportAvailableUpdate?: (update: ReaderSoftwareUpdate) => void;
  /** 0 to 1. */
  onDidReportReaderSoftwareUpdateProgress?: (progress: number) => void;
  onDidStartInstallingUpdate?: (update: ReaderSoftwareUpdate) => void;
  onDidFinishInstallingUpdate?: (result: ReaderSoftwareUpdate & DoneResult) => void;
  /** A text to show to staff. */
  onDidRequestReaderDisplayMessage?: (message: string) => void;
}

/** All operations stay the same from one render to the next. Except for `initialize`, call them once initialised. */
export interface StripeTerminal {
  isInitialized: boolean;
  getIsInitialized: () => boolean;
  connectedReader: TerminalReader | null;
  initialize: () => Promise<ReaderResult>;
  /** Resolves when the scan ends. Readers come through the callbacks. */
  discoverReaders: (params: DiscoveryParams) => Promise<DoneResult>;
  cancelDiscovering: () => Promise<DoneResult>;
  connectReader: (params: ConnectParams) => Promise<ReaderResult>;
  disconnectReader: () => Promise<DoneResult>;
  getConnectionStatus: () => Promise<string>;
  getConnectedReader: () => Promise<TerminalReader | null>;
  getPaymentStatus: () => Promise<string>;
  installAvailableUpdate: () => Promise<DoneResult>;
  cancelInstallingUpdate: () => Promise<DoneResult>;
  setReaderDisplay: (cart: ReaderDisplayCart) => Promise<DoneResult>;
  clearReaderDisplay: () => Promise<DoneResult>;
  retrievePaymentIntent: (clientSecret: string) => Promise<PaymentIntentResult>;
  /** Asks the customer for the tip and the card. */
  collectPaymentMethod: (params: CollectParams) => Promise<PaymentIntentResult>;
  /** Charges the card that was collected. */
  processPaymentIntent: (params: { paymentIntent: ReaderPaymentIntent }) => Promise<PaymentIntentResult>;
  cancelCollectPaymentMethod: () => Promise<DoneResult>;
  clearCachedCredentials: () => Promise<DoneResult>;
}

/** Brand and last four digits of the card that paid, as far as they are known. */
export function presentedCard({ paymentMethod, latestCharge }: ReaderPaymentIntent): CardDetails {
  const places = [paymentMethod, latestCharge?.paymentMethodDetails];
  const details = places.flatMap((place) => [place?.cardPresentDetails, place?.interacPresentDetails]);
  return details.find((card) => card?.last4) ?? {};
}
