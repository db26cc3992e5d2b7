import {
  createContext,
  type ReactNode,
  useContext,
  useEffect,
  useLayoutEffect,
  useMemo,
  useRef,
} from 'react';
import { AppState } from 'react-native';
import { useShallow } from 'zustand/react/shallow';
import { StripeTerminalProvider, useStripeTerminal } from '../../platform/cardReader';
import { connectReader, disconnectReader } from '../../services/terminal/connection';
import { cancelDiscoverReaders, discoverReaders } from '../../services/terminal/discovery';
import { READER_EVENTS } from '../../services/terminal/events';
import { bringUpReader, resetTerminal, stopReader, syncOnReturn } from '../../services/terminal/lifecycle';
import { fetchTerminalConnectionTokenFlow } from '../../services/terminal/location';
import * as payments from '../../services/terminal/payments';
import { requestTerminalPermissionsFlow } from '../../services/terminal/permissions';
import { isSmartScreenReader, supportsOnReaderTipping } from '../../services/terminal/readerRules';
import { lendSdk } from '../../services/terminal/sdk';
import { adoptReader, syncNativeReaderState } from '../../services/terminal/sync';
import type { TerminalContextValue, TerminalOperations } from '../../services/terminal/types';
import { cancelReaderUpdate, installReaderUpdate } from '../../services/terminal/updates';
import { useTerminalView } from '../../services/terminal/view';
import { useNetwork } from '../providers/NetworkProvider';
import { useTenantScope } from '../providers/TenantScope';
import { registerResetOnScopeChange } from '../utils/authStorage';

export type { TerminalContextValue };
/** @public Named here for other programs. */
export { formatTerminalReaderModel, getReaderSoftwareVersion } from '../../services/terminal/readerModels';
/** @public Named here for other programs. */
export { formatEstimatedUpdateTime, normalizeUpdateProgress } from '../../services/terminal/updates';

/** Outside the provider every member is missing. */
const TerminalContext = createContext<TerminalContextValue>(Object.create(Object.prototype));
export default TerminalContext;

export const useTerminal = (): TerminalContextValue => useContext(TerminalContext);

const OPERATIONS: TerminalOperations = {
  discoverReaders,
  cancelDiscoverReaders,
  connectReader,
  disconnectReader,
  syncNativeReaderState,
  requestPermissions: requestTerminalPermissionsFlow,
  installReaderUpdate,
  cancelReaderUpdate,
  ...payments,
};

/** The card reader, for the whole app. */
export function TerminalProvider({ children }: { children: ReactNode }) {
  return (
    <StripeTerminalProvider logLevel="verbose" tokenProvider={fetchTerminalConnectionTokenFlow}>
      <TerminalManager>{children}</TerminalManager>
    </StripeTerminalProvider>
  );
}

function TerminalManager({ children }: { children: ReactNode }) {
  const { stripeTestMode } = useTenantScope();
  const isInitialized = useReader();
  const view = useTerminalView(useShallow((state) => state));

  const value = useMemo(() => {
    const { connectionStatus, connectedReader } = view;
    const hasReaderScreen = isSmartScreenReader(connectedReader);
    return {
      ...view,
      ...OPERATIONS,
      isInitialized,
      isConnecting: connectionStatus === 'connecting' || connectionStatus === 'reconnecting',
      hasReaderScreen,
      supportsReaderTipping: supportsOnReaderTipping(connectedReader),
      isScreenlessReader: Boolean(connectedReader?.deviceType) && !hasReaderScreen,
      stripeTestMode,
    };
  }, [view, isInitialized, stripeTestMode]);
  return <TerminalContext.Provider value={value}>{children}</TerminalContext.Provider>;
}

/** Keeps the reader in step with business, location, payment mode, network and app. */
function useReader(): boolean {
  const { businessId, locationId, stripeTestMode } = useTenantScope();
  const { isConnected } = useNetwork();
  const sdk = useStripeTerminal(READER_EVENTS);
  const { isInitialized, connectedReader } = sdk;
  const lastTestMode = useRef(stripeTestMode);

  useLayoutEffect(() => lendSdk(sdk), [sdk]);
  useEffect(() => registerResetOnScopeChange(resetTerminal), []);
  useEffect(() => stopReader, []);
  useEffect(() => adoptReader(connectedReader), [connectedReader]);

  useEffect(() => {
    if (lastTestMode.current === stripeTestMode) return;
    lastTestMode.current = stripeTestMode;
    void resetTerminal();
  }, [stripeTestMode]);

  useEffect(() => {
    // The reader's library needs the network to start, but not afterwards.
    if (!businessId || !(isConnected || isInitialized)) return;
    void bringUpReader({ businessId, locationId, testMode: stripeTestMode });
  }, [businessId, locationId, stripeTestMode, isConnected, isInitialized]);

  useEffect(() => {
    let lastAppState = AppState.currentState ?? 'active';
    const subscription = AppState.addEventListener('change', (state) => {
      const isBack = state === 'active' && lastAppState !== 'active';
      lastAppState = state;
      if (isBack) void syncOnReturn();
    });
    return () => subscription.remove();
  }, []);
  return isInitialized;
}
