import { useCallback, useLayoutEffect, useRef } from 'react';

/** Tells work that ends late whether its dialog is still the one on screen. */
export function useIsShown(): () => boolean {
  const isShown = useRef(false);
  useLayoutEffect(() => {
    isShown.current = true;
    return () => {
      isShown.current = false;
    };
  }, []);
  return useCallback(() => isShown.current, []);
}
