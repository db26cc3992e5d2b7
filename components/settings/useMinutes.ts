import { useEffect, useReducer } from 'react';

const MINUTE_MS = 60_000;

/** Draws its caller anew each minute, as long as something runs. */
export function useMinutes(isRunning: boolean): void {
  const [, redraw] = useReducer((count: number) => count + 1, 0);
  useEffect(() => {
    if (!isRunning) return undefined;
    const timer = setInterval(redraw, MINUTE_MS);
    return () => clearInterval(timer);
  }, [isRunning]);
}
