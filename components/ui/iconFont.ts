import Ionicons from '@expo/vector-icons/Ionicons';
import { useEffect, useState } from 'react';

const LONGEST_WAIT_MS = 1_000;

/** Whether icons can be drawn. One drawn before has no width, and what stands beside it would jump. */
export function useIconFont(): boolean {
  const [isLoaded, setIsLoaded] = useState(false);
  useEffect(() => {
    const go = () => setIsLoaded(true);
    const timer = setTimeout(go, LONGEST_WAIT_MS);
    Ionicons.loadFont().then(go, go);
    return () => clearTimeout(timer);
  }, []);
  return isLoaded;
}
