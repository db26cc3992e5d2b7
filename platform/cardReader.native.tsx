import {
  StripeTerminalProvider as SdkProvider,
  useStripeTerminal as useSdk,
  type PaymentIntent,
  type Reader,
} from '@stripe/stripe-terminal-react-native';
import { useLayoutEffect, useMemo } from 'react';
import { getCurrentLocale } from '../app/i18n/activeLanguage';
import type * as Base from './cardReader';
import type {
  DeviceFailure,
  ReaderPaymentIntent,
  StripeTerminal,
  TerminalCallbacks,
  TerminalReader,
} from './readerRecords';

/** Why a card was declined is read by staff, not by whose card it is. The library asks for the language as it starts. */
const LOCALE = {
  type: 'hardcoded' as const,
  get locale() {
    return getCurrentLocale();
  },
};

const MESSAGES: Record<Reader.DisplayMessage, string> = {
  insertCard: 'Insert card',
  insertOrSwipeCard: 'Insert or swipe card',
  multipleContactlessCardsDetected: 'More than one card was held to the reader. Present one card only',
  removeCard: 'Remove card',
  retryCard: 'Please present the card again',
  swipeCard: 'Swipe card',
  tryAnotherCard: 'Please try another card',
  tryAnotherReadMethod: 'Please insert, tap or swipe the card another way',
  checkMobileDevice: 'Please look at your phone',
  cardRemovedTooEarly: 'The card was removed too early. Please present it again',
};

const TOKEN_FAILED = 'CONNECTION_TOKEN_PROVIDER_ERROR';
const FOUND_NOTHING = new Set(['BLUETOOTH_SCAN_TIMED_OUT', 'USB_DISCOVERY_TIMED_OUT']);

// The library hides why the token source failed behind a text of its own.
let tokenFailure: string | null = null;

function toFailure(error: DeviceFailure | undefined): DeviceFailure | undefined {
  return error?.code === TOKEN_FAILED && tokenFailure ? { code: error.code, message: tokenFailure } : error;
}

/** The library takes a scan that found nothing for a failure. */
function toDiscoveryFailure(error: DeviceFailure | undefined): DeviceFailure | undefined {
  return FOUND_NOTHING.has(error?.code ?? '')
    ? { code: 'TIMEOUT', message: 'Discovery timeout' }
    : toFailure(error);
}

const isFromSdk = (reader: TerminalReader): reader is Reader.Type => 'locationStatus' in reader;
const isIntentFromSdk = (intent: ReaderPaymentIntent): intent is PaymentIntent.Type => 'sdkUuid' in intent;
const UNKNOWN_READER = { error: { message: 'Scan for readers again, then choose one.' } };
const UNKNOWN_INTENT = { error: { message: 'The payment is unknown to the card reader.' } };

// One provider and one component use the library, so what they hand over can stand here. The library gets functions
// that never change: it subscribes anew to each callback that does.
let getToken: () => Promise<string> = async () => '';
let callbacks: TerminalCallbacks = {};
let sdk: ReturnType<typeof useSdk>;

async function tokenSource(): Promise<string> {
  tokenFailure = null;
  try {
    return await getToken();
  } catch (error) {
    tokenFailure = error instanceof Error ? error.message : String(error);
    throw error;
  }
}

export const StripeTerminalProvider: typeof Base.StripeTerminalProvider = ({
  tokenProvider,
  logLevel,
  children,
}) => {
  useLayoutEffect(() => {
    getToken = tokenProvider;
  }, [tokenProvider]);
  return (
    <SdkProvider tokenProvider={tokenSource} logLevel={logLevel} localeConfig={LOCALE}>
      <>{children}</>
    </SdkProvider>
  );
};

const sdkCallbacks: NonNullable<Parameters<typeof useSdk>[0]> = {
  onUpdateDiscoveredReaders: (readers) => callbacks.onUpdateDiscoveredReaders?.(readers),
  onFinishDiscoveringReaders: (error) => callbacks.onFinishDiscoveringReaders?.(toDiscoveryFailure(error)),
  onDidChangeConnectionStatus: (status) => callbacks.onDidChangeConnectionStatus?.(status),
  onDidChangePaymentStatus: (status) => callbacks.onDidChangePaymentStatus?.(status),
  onDidDisconnect: () => callbacks.onDidDisconnect?.(),
  onDidStartReaderReconnect: () => callbacks.onDidStartReaderReconnect?.(),
  onDidSucceedReaderReconnect: (reader) => callbacks.onDidSucceedReaderReconnect?.(reader),
  onDidFailReaderReconnect: () => callbacks.onDidFailReaderReconnect?.(),
  onDidUpdateBatteryLevel: ({ batteryLevel }) => callbacks.onDidUpdateBatteryLevel?.(batteryLevel),
  onDidReportAvailableUpdate: (update) => callbacks.onDidReportAvailableUpdate?.(update),
  onDidReportReaderSoftwareUpdateProgress: (progress) =>
    callbacks.onDidReportReaderSoftwareUpdateProgress?.(progress),
  onDidStartInstallingUpdate: (update) => callbacks.onDidStartInstallingUpdate?.(update),
  onDidFinishInstallingUpdate: (update, error) =>
    callbacks.onDidFinishInstallingUpdate?.({ ...update, error }),
  onDidRequestReaderDisplayMessage: (message) =>
    callbacks.onDidRequestReaderDisplayMessage?.(MESSAGES[message]),
};

const operations: Omit<StripeTerminal, 'isInitialized' | 'connectedReader'> = {
  getIsInitialized: () => sdk.getIsInitialized(),
  async initialize() {
    const { reader, error } = await sdk.initialize();
    return { reader, error: toFailure(error) };
  },
  async discoverReaders(params) {
    const { error } = await sdk.discoverReaders(params);
    return { error: toDiscoveryFailure(error) };
  },
  cancelDiscovering: () => sdk.cancelDiscovering(),
  async connectReader({ reader, discoveryMethod, locationId = '', autoReconnectOnUnexpectedDisconnect }) {
    if (!isFromSdk(reader)) return UNKNOWN_READER;
    const { reader: connected, error } = await (discoveryMethod === 'internet'
      ? sdk.connectReader({ discoveryMethod, reader })
      : sdk.connectReader({ discoveryMethod, reader, locationId, autoReconnectOnUnexpectedDisconnect }));
    return { reader: connected, error: toFailure(error) };
  },
  disconnectReader: async () => (await sdk.disconnectReader()) ?? {},
  getConnectionStatus: () => sdk.getConnectionStatus(),
  getConnectedReader: () => sdk.getConnectedReader(),
  getPaymentStatus: () => sdk.getPaymentStatus(),
  installAvailableUpdate: () => sdk.installAvailableUpdate(),
  cancelInstallingUpdate: () => sdk.cancelInstallingUpdate(),
  setReaderDisplay: (cart) => sdk.setReaderDisplay(cart),
  clearReaderDisplay: () => sdk.clearReaderDisplay(),
  retrievePaymentIntent: (clientSecret) => sdk.retrievePaymentIntent(clientSecret),
  async collectPaymentMethod({ paymentIntent, ...options }) {
    return isIntentFromSdk(paymentIntent)
      ? sdk.collectPaymentMethod({ paymentIntent, ...options })
      : UNKNOWN_INTENT;
  },
  async processPaymentIntent({ paymentIntent }) {
    // The library's own "process" would ask the customer for the card a second time.
    return isIntentFromSdk(paymentIntent) ? sdk.confirmPaymentIntent({ paymentIntent }) : UNKNOWN_INTENT;
  },
  cancelCollectPaymentMethod: () => sdk.cancelCollectPaymentMethod(),
  clearCachedCredentials: () => sdk.clearCachedCredentials(),
};

export const useStripeTerminal: typeof Base.useStripeTerminal = (nextCallbacks) => {
  const nextSdk = useSdk(sdkCallbacks);
  useLayoutEffect(() => {
    callbacks = nextCallbacks;
    sdk = nextSdk;
  });
  const { isInitialized, connectedReader = null } = nextSdk;
  return useMemo(() => ({ ...operations, isInitialized, connectedReader }), [isInitialized, connectedReader]);
};

export const ONLY_SIMULATED: typeof Base.ONLY_SIMULATED = false;
