import { useEffect, useState } from 'react';

/** Most answers come sooner, and a cover that flashes up would only disturb. */
export const SEEN_AFTER_MS = 400;

/** Whether that much time has passed since it was first drawn. */
export function useIsAfter(ms: number): boolean {
  const [isAfter, setIsAfter] = useState(ms === 0);
  useEffect(() => {
    const timer = setTimeout(() => setIsAfter(true), ms);
    return () => clearTimeout(timer);
  }, [ms]);
  return isAfter;
}
