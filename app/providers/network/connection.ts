import { AppState } from 'react-native';
import { create } from 'zustand';
import { getNetworkState, type NetworkState, networkStateService } from '../../../platform/network';
import { settlePendingCaptures } from '../../services/checkout/paying/capture';
import { tellLeftCash } from '../../services/checkout/paying/leftCash';
import { takeUpQueue } from '../../services/checkout/placing/sendOrQueue';
import { settleOpenIntents } from '../../services/payments/openIntents';
import { refreshSessionNow, supabase } from '../../services/supabase/client';
import { hearAnswers } from '../../services/supabase/netFetch';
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

/** What the device reports. Android sees no internet where Google is blocked, nor for up to ten minutes after an outage. */
let device: NetworkState = { isConnected: true };
/** Whether the backend answers all the same. */
let isAnswering = false;

/** Every way of learning about the network ends here, so that its return is noticed whoever sees it first. */
function showConnection(reported: NetworkState, answers = isAnswering): void {
  device = reported;
  // Kept once the device sees the internet, or no network at all, it would hide the next outage.
  isAnswering = answers && device.isConnected && !device.isInternetReachable;
  const isConnected = isOnline(device) || isAnswering;
  if (isConnected === useConnection.getState().isConnected) return;
  useConnection.setState({ isConnected });
  if (isConnected) void catchUpAfterOutage();
}

/** Resolves with what the header shows, and with `true` where the device can't tell. */
export async function refreshNetworkStatus(): Promise<boolean> {
  const isWorthATry = await checkNetworkConnectivityFlow((isInternetReachable) =>
    showConnection({ isConnected: isInternetReachable || device.isConnected, isInternetReachable }),
  );
  if (isWorthATry) return true;
  await getNetworkState().then(showConnection, () => {});
  return useConnection.getState().isConnected;
}

/** Any network is worth a try, whatever the device says of the internet. */
const hasNetwork = async () => (await refreshNetworkStatus()) || device.isConnected;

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
    showConnection(state);
    if (state.isConnected && !hadNetwork && !isOnline(state)) void triggerSync();
    hadNetwork = state.isConnected;
  });
  const stopHearing = hearAnswers((isAnswered) => showConnection(device, isAnswered));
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
    stopHearing();
    appState.remove();
    data.subscription.unsubscribe();
    stopWatchingQueue();
    clearInterval(leftMoney);
    retryTimer.stop();
  };
}
