import { AppState } from 'react-native';
import { create } from 'zustand';
import { getNetworkState, networkStateService } from '../../../platform/network';
import { settlePendingCaptures } from '../../services/checkout/paying/capture';
import { tellLeftCash } from '../../services/checkout/paying/leftCash';
import { takeUpQueue } from '../../services/checkout/placing/sendOrQueue';
import { settleOpenIntents } from '../../services/payments/openIntents';
import { refreshSessionNow, supabase } from '../../services/supabase/client';
import { useOfflineStore } from '../../store/useOfflineStore';
import { RetryTimer } from '../../utils/retryTimer';
import { drainIsOver, drainOfflineOutbox } from './drain';
import { checkNetworkConnectivityFlow, isOnline } from './probe';

const SETTLE_INTERVAL_MS = 60_000;

export const useConnection = create(() => ({ isConnected: true, isSyncing: false }));

/** Does the work each time that the network is back, until the returned function is called. */
export const onReconnect = (work: () => unknown): (() => void) =>
  useConnection.subscribe(({ isConnected }, before) => {
    if (isConnected && !before.isConnected) void work();
  });

const retryTimer = new RetryTimer(() => triggerSync());
const setIsSyncing = (isSyncing: boolean) => useConnection.setState({ isSyncing });

/** Every way of learning about the network ends here, so that its return is noticed whoever sees it first. */
function showConnection(isConnected: boolean): void {
  const wasConnected = useConnection.getState().isConnected;
  useConnection.setState({ isConnected });
  if (isConnected && !wasConnected) void catchUpAfterOutage();
}

export const refreshNetworkStatus = () => checkNetworkConnectivityFlow(showConnection);

/** Any network is worth a try: Android may notice ten minutes late that the internet is back. */
const hasNetwork = async () => (await refreshNetworkStatus()) || (await getNetworkState()).isConnected;

export const triggerSync = () =>
  drainOfflineOutbox({ checkConnection: hasNetwork, setIsSyncing, retryTimer });

async function catchUpAfterOutage(): Promise<void> {
  retryTimer.resetDelay();
  await refreshSessionNow().catch(() => {});
  await catchUp();
}

async function catchUp(): Promise<void> {
  settleCards();
  await triggerSync();
  await drainIsOver();
  // A cash sale that waited here is booked by now, and staff may still have to give change for it.
  await tellLeftCash();
}

function settleCards(): void {
  void settlePendingCaptures();
  void settleOpenIntents();
}

/** Sends what waits on this device, as far as that works now, and resolves when it was tried. */
export async function sendWaitingNow(): Promise<void> {
  if (!(await refreshNetworkStatus())) return;
  await Promise.all([triggerSync(), settlePendingCaptures(), settleOpenIntents()]);
  await drainIsOver();
}

async function catchUpNow(): Promise<void> {
  if (await refreshNetworkStatus()) await catchUp();
  else await triggerSync();
}

/** Sends what waits on this device whenever that may work, until the returned function is called. */
export function keepInSync(): () => void {
  // What waits here is shown, and asked about at sign-out, also when the app starts without a network.
  takeUpQueue().catch(() => {});
  let hadNetwork = false;
  const stopListening = networkStateService.subscribe((state) => {
    showConnection(isOnline(state));
    if (state.isConnected && !hadNetwork && !isOnline(state)) void triggerSync();
    hadNetwork = state.isConnected;
  });
  const appState = AppState.addEventListener('change', (state) => {
    if (state === 'active') void catchUpNow();
  });
  const { data } = supabase.auth.onAuthStateChange((event) => {
    if (event === 'SIGNED_IN') void catchUp();
  });
  const stopWatchingQueue = useOfflineStore.subscribe((outbox, before) => {
    if (outbox.syncQueue.length > before.syncQueue.length) retryTimer.startForNewOrder();
  });
  // An answer can get lost while the tablet counts as online all day.
  const leftMoney = setInterval(() => {
    settleCards();
    void drainIsOver().then(tellLeftCash);
  }, SETTLE_INTERVAL_MS);
  void catchUpNow();

  return () => {
    stopListening();
    appState.remove();
    data.subscription.unsubscribe();
    stopWatchingQueue();
    clearInterval(leftMoney);
    retryTimer.stop();
  };
}
