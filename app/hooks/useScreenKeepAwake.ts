import { useCallback, useEffect } from 'react';
import { AppState } from 'react-native';
import { create } from 'zustand';
import { holdScreenAwake, releaseScreen } from '../../platform/keepAwake';

/** What came of the last attempt, for everybody who shows it. */
const useStatus = create(() => ({ isKeepAwakeActive: false }));

async function activate(tag: string): Promise<void> {
  try {
    await holdScreenAwake(tag);
    useStatus.setState({ isKeepAwakeActive: true });
  } catch (error) {
    useStatus.setState({ isKeepAwakeActive: false });
    console.warn('[KeepAwake] Failed to activate:', error instanceof Error ? error.message : error);
  }
}

/** Holds the screen on for as long as its caller is shown. The system may let go in the background: ask again after. */
export function useScreenKeepAwake(tag = 'zorvanik-pos-always-on') {
  const { isKeepAwakeActive } = useStatus();
  const forceReActivate = useCallback(() => activate(tag), [tag]);

  useEffect(() => {
    void forceReActivate();
    const subscription = AppState.addEventListener('change', (state) => {
      if (state === 'active') void forceReActivate();
    });
    return () => {
      subscription.remove();
      releaseScreen(tag).catch(() => {});
    };
  }, [tag, forceReActivate]);

  return { isKeepAwakeActive, forceReActivate };
}
/** @public Named here for other programs. */
export default useScreenKeepAwake;

export const useKeepAwakeStatus = () => useStatus();
