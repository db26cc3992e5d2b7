import { useLayoutEffect, useMemo, type ReactNode } from 'react';
import type { StripeTerminal, TerminalCallbacks } from './readerRecords';
import * as connection from './simulatedReader/connection';
import { CustomerDisplay } from './simulatedReader/CustomerDisplay';
import * as payment from './simulatedReader/payment';
import { setCallbacks, useSimulatedReader } from './simulatedReader/state';

interface StripeTerminalProviderProps {
  /** Gives a connection token, or fails with the text that explains why. */
  tokenProvider: () => Promise<string>;
  logLevel?: 'none' | 'verbose';
  children: ReactNode;
}

/** Stands once around everything that uses the card reader. A browser has a simulated one, for test payments only. */
export function StripeTerminalProvider({ tokenProvider, children }: StripeTerminalProviderProps) {
  useLayoutEffect(() => connection.setTokenProvider(tokenProvider), [tokenProvider]);
  return (
    <>
      {children}
      <CustomerDisplay />
    </>
  );
}

/** The card reader's library. Use it in one component only. */
export function useStripeTerminal(callbacks: TerminalCallbacks): StripeTerminal {
  useLayoutEffect(() => setCallbacks(callbacks), [callbacks]);
  const isInitialized = useSimulatedReader((state) => state.isInitialized);
  const connectedReader = useSimulatedReader((state) => state.reader);
  return useMemo(
    () => ({ ...connection.operations, ...payment.operations, isInitialized, connectedReader }),
    [isInitialized, connectedReader],
  );
}

/** Whether a search finds simulated readers only. */
export const ONLY_SIMULATED: boolean = true;
