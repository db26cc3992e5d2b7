import { createContext, type ReactNode, useContext, useEffect, useMemo } from 'react';
import type { OutboxEntry } from '../store/outbox/types';
import { useOfflineStore } from '../store/useOfflineStore';
import { keepInSync, refreshNetworkStatus, triggerSync, useConnection } from './network/connection';
import type { DrainResult } from './network/drain';

/** @public Named here for other programs. */
export { drainOfflineOutbox } from './network/drain';
/** @public Named here for other programs. */
export { checkNetworkConnectivityFlow } from './network/probe';

export interface NetworkContextValue {
  isConnected: boolean;
  isSyncing: boolean;
  pendingCount: number;
  /** The same number. */
  pendingSyncCount: number;
  syncQueue: readonly OutboxEntry[];
  /** Every order that the backend refused for good, paid or not. */
  deadLetterQueue: readonly OutboxEntry[];
  deadLetterCount: number;
  cashPaidDeadLetterOrders: readonly OutboxEntry[];
  cashPaidDeadLetterCount: number;
  dismissDeadLetter: (id: string) => void;
  /** Queues the order again; `triggerSync` sends it at once. */
  retryDeadLetter: (id: string) => void;
  triggerSync: () => Promise<DrainResult | undefined>;
  /** Resolves with whether the device is online. */
  refreshNetworkStatus: () => Promise<boolean>;
}

const NetworkContext = createContext<NetworkContextValue>({
  isConnected: true,
  isSyncing: false,
  pendingCount: 0,
  pendingSyncCount: 0,
  syncQueue: [],
  deadLetterQueue: [],
  deadLetterCount: 0,
  cashPaidDeadLetterOrders: [],
  cashPaidDeadLetterCount: 0,
  dismissDeadLetter: () => {},
  retryDeadLetter: () => {},
  triggerSync: async () => undefined,
  refreshNetworkStatus: async () => true,
});

export function NetworkProvider({ children }: { children: ReactNode }) {
  const { isConnected, isSyncing } = useConnection();
  const { syncQueue, deadLetterQueue, dismissDeadLetter, retryDeadLetter } = useOfflineStore();
  useEffect(keepInSync, []);

  const value = useMemo(() => {
    const cashPaid = deadLetterQueue.filter(({ mode }) => mode === 'cash_paid');
    return {
      isConnected,
      isSyncing,
      pendingCount: syncQueue.length,
      pendingSyncCount: syncQueue.length,
      syncQueue,
      deadLetterQueue,
      deadLetterCount: deadLetterQueue.length,
      cashPaidDeadLetterOrders: cashPaid,
      cashPaidDeadLetterCount: cashPaid.length,
      dismissDeadLetter,
      retryDeadLetter,
      triggerSync,
      refreshNetworkStatus,
    };
  }, [isConnected, isSyncing, syncQueue, deadLetterQueue, dismissDeadLetter, retryDeadLetter]);
  return <NetworkContext.Provider value={value}>{children}</NetworkContext.Provider>;
}

export const useNetwork = (): NetworkContextValue => useContext(NetworkContext);
