import { useEffect } from 'react';
import type { StoreApi } from 'zustand';
import { usePosTour } from './engine/context';

interface LeftAsFoundProps<View> {
  /** What staff have chosen to see on a screen. */
  store: Pick<StoreApi<View>, 'getState' | 'setState'>;
}

/** What somebody chooses in a lesson is practice: afterwards the screen shows again what it showed before. */
export function LeftAsFound<View>({ store }: LeftAsFoundProps<View>) {
  const { isOpen } = usePosTour();
  useEffect(() => {
    if (!isOpen) return undefined;
    const found = store.getState();
    return () => store.setState(found, true);
  }, [isOpen, store]);
  return null;
}
