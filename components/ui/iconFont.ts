import Ionicons from '@expo/vector-icons/Ionicons';
import { useEffect, useState } from 'react';

const LONGEST_WAIT_MS = 1_000;

let loading: Promise<void> | undefined;

/** To be called before anything is drawn, so that the icons come while the first screen is built. */
export function loadIconFont(): Promise<void> {
  loading ??= Ionicons.loadFont().catch(() => {
    // Each icon tries again by itself.
  });
  return loading;
}

/** Whether icons can be drawn. One drawn before has no width, and what stands beside it would jump. */
export function useIconFont(): boolean {
  const [isLoaded, setIsLoaded] = useState(false);
  useEffect(() => {
    const go = () => setIsLoaded(true);
    const timer = setTimeout(go, LONGEST_WAIT_MS);
    void loadIconFont().then(go);
    return () => clearTimeout(timer);
  }, []);
  return isLoaded;
}
