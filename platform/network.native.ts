import {
  addNetworkStateListener,
  getIpAddressAsync,
  getNetworkStateAsync,
  type NetworkState as ReportedState,
} from 'expo-network';
import type * as Base from './network';

const toNetworkState = ({ isConnected, isInternetReachable }: ReportedState): Base.NetworkState => ({
  isConnected: isConnected ?? false,
  isInternetReachable,
});

let lastReported: Base.NetworkState | undefined;

export const getNetworkState: typeof Base.getNetworkState = async () =>
  toNetworkState(await getNetworkStateAsync());

export const networkStateService: typeof Base.networkStateService = {
  async getState() {
    if (!lastReported) throw new Error('The network state is unknown');
    return lastReported;
  },
  subscribe(listener) {
    const subscription = addNetworkStateListener((event) => {
      lastReported = toNetworkState(event);
      listener(lastReported);
    });
    return () => subscription.remove();
  },
};

export const getDeviceAddress: typeof Base.getDeviceAddress = getIpAddressAsync;
