import { AppState } from 'react-native';

const LOOK_EVERY_MS = 60_000;

/**
 * Calls back each time that another day has begun, while the app runs and as it wakes up. The days are those that begin
 * when `startOfDay` says so. A timer for the moment itself would be wrong once the device has slept or its clock was set.
 */
export function onNextDay(startOfDay: (instant: Date) => Date, callBack: () => void): () => void {
  let lastLook = new Date();
  const look = () => {
    const now = new Date();
    const isSameDay = startOfDay(now).getTime() === startOfDay(lastLook).getTime();
    lastLook = now;
    if (!isSameDay) callBack();
  };
  const timer = setInterval(look, LOOK_EVERY_MS);
  const appState = AppState.addEventListener('change', (state) => {
    if (state === 'active') look();
  });
  return () => {
    clearInterval(timer);
    appState.remove();
  };
}
