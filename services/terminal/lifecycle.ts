import { RetryTimer } from '../../app/utils/retryTimer';
import { forgetReconnection, reconnectSavedReader } from './autoReconnect';
import { abandonConnection, isConnecting } from './connection';
import { forgetTerminalLocation, isActiveScope, readerScope, type ReaderScope } from './location';
import { clearCachedCredentials } from './payments';
import { ensureSdkInitialized } from './sdk';
import { endSearch, isSearching, stopScan } from './search';
import { letReaderGo, syncNativeReaderState } from './sync';
import { isTakingCard, showStart, shown } from './view';

let resetting: Promise<void> = Promise.resolve();
const retry = new RetryTimer(() => bringUpReader(readerScope()));

/** Lets the reader go: it belongs to the business, location and payment mode that were left. */
export function resetTerminal(): Promise<void> {
  startAnew();
  resetting = resetting.then(resetTerminalReaderStateFlow);
  return resetting;
}

function startAnew(): void {
  retry.stop();
  retry.resetDelay();
  forgetReconnection();
  forgetTerminalLocation();
  abandonConnection();
  endSearch();
  showStart();
}

async function resetTerminalReaderStateFlow(): Promise<void> {
  await stopScan();
  await letReaderGo();
  await clearCachedCredentials();
  // Whatever began or was reported meanwhile still belongs to what was left.
  startAnew();
}

/** Prepares the reader's library for the business and finds the reader that staff use there, sooner or later. */
export async function bringUpReader(scope: ReaderScope): Promise<void> {
  await resetting;
  if (!scope.businessId || !isActiveScope(scope)) return;
  try {
    await ensureSdkInitialized();
    await syncNativeReaderState();
    await reconnectSavedReader();
    retry.resetDelay();
  } catch {
    // Network or backend are gone for a moment, and without the reader no card can be taken.
    if (isActiveScope(scope)) retry.startAfterOutage();
  }
}

/** The reader may have come or gone while the app was in the background. */
export async function syncOnReturn(): Promise<void> {
  const { connectionStatus, paymentStatus } = shown();
  if (isSearching() || isConnecting() || connectionStatus === 'connecting') return;
  if (isTakingCard(paymentStatus)) return;
  await bringUpReader(readerScope());
}

export function stopReader(): void {
  startAnew();
  void stopScan();
}
