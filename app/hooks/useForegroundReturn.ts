import { useEffect, useRef } from 'react';
import { AppState } from 'react-native';

const PAUSE_MS = 1500;

/** Runs something each time the app comes back to the foreground, but not twice in a moment. */
export function useForegroundReturn(onReturn: (() => void) | null): void {
  const lastState = useRef(AppState.currentState ?? 'active');
  const lastReturnAt = useRef(0);
  useEffect(() => {
    if (!onReturn) return undefined;
    const subscription = AppState.addEventListener('change', (state) => {
      const returned = state === 'active' && lastState.current !== 'active';
      lastState.current = state;
      // The clock may have been set back meanwhile.
      if (!returned || Math.abs(Date.now() - lastReturnAt.current) < PAUSE_MS) return;
      lastReturnAt.current = Date.now();
      onReturn();
    });
    return () => subscription.remove();
  }, [onReturn]);
}
