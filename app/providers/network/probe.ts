import { getNetworkState, type NetworkState, networkStateService } from '../../../platform/network';

/** A device that doesn't say whether it reaches the internet counts as reaching it. */
export const isOnline = ({ isConnected, isInternetReachable }: NetworkState): boolean =>
  isConnected && isInternetReachable !== false;

/** Asks the device for its connection. When it can't tell, trying is better than waiting. */
export async function checkNetworkConnectivityFlow(
  publish: (isConnected: boolean) => void,
): Promise<boolean> {
  const state = await getNetworkState()
    .catch(() => networkStateService.getState())
    .catch(() => null);
  if (!state) return true;
  publish(isOnline(state));
  return isOnline(state);
}
