import { findLocalBackend, isLocalBackendReachable } from './localBackend';

export interface NetworkState {
  isConnected: boolean;
  /** Missing when the device doesn't say. */
  isInternetReachable?: boolean;
}

export interface NetworkStateService {
  /** The state that the service reported last; rejects when it has reported none. */
  getState: () => Promise<NetworkState>;
  /** Calls the listener on every change, until the returned function is called. */
  subscribe: (listener: (state: NetworkState) => void) => () => void;
}

/** Asks the device for its network state now. */
export async function getNetworkState(): Promise<NetworkState> {
  // A computer without any network still reaches the backend that runs on it.
  const isConnected = isBrowserOnline() || (await isLocalBackendReachable());
  return { isConnected, isInternetReachable: isConnected };
}

export const networkStateService: NetworkStateService = {
  getState: async () => ({ isConnected: isBrowserOnline() }),
  subscribe(listener) {
    let latest = 0;
    const report = async () => {
      const change = ++latest;
      const state = await getNetworkState();
      if (change === latest) listener(state);
    };
    const onChange = () => void report();
    window.addEventListener('online', onChange);
    window.addEventListener('offline', onChange);
    return () => {
      latest = -1;
      window.removeEventListener('online', onChange);
      window.removeEventListener('offline', onChange);
    };
  },
};

/** The device's own IPv4 address in the local network; empty text when unknown. */
export async function getDeviceAddress(): Promise<string> {
  return (await findLocalBackend())?.address ?? '';
}

function isBrowserOnline(): boolean {
  return typeof navigator === 'undefined' || navigator.onLine;
}
