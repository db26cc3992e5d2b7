import { AppState } from 'react-native';
import { networkStateService } from '../../platform/network';
import { RetryTimer } from './retryTimer';

/**
 * Asks until `ask` says that there is nothing left to ask for: with growing pauses, and at once when the app comes to
 * the front or the network changes. Resolves after the first try.
 */
export async function keepAsking(ask: () => Promise<boolean>): Promise<void> {
  if (await ask()) return;

  let isAsking = false;
  const askAgain = async () => {
    if (isAsking) return;
    isAsking = true;
    timer.stop();
    const isOver = await ask();
    isAsking = false;
    if (isOver) stopListening();
    else timer.startAfterOutage();
  };
  const askSoon = () => {
    timer.resetDelay();
    void askAgain();
  };
  const timer = new RetryTimer(askAgain);
  const ignoreNetwork = networkStateService.subscribe(askSoon);
  const appState = AppState.addEventListener('change', (state) => {
    if (state === 'active') askSoon();
  });
  const stopListening = () => {
    ignoreNetwork();
    appState.remove();
  };
  timer.startAfterOutage();
}
