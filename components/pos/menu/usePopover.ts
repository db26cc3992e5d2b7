import { useEffect, useRef, useState } from 'react';
import { Animated, Platform, useWindowDimensions, type View, type LayoutRectangle } from 'react-native';
import { measureOnScreen } from '../../ui/measureOnScreen';
import { placePopover, type PopoverPlacement } from './popoverPlacement';

const OPENING_MS = 160;
const CLOSING_MS = 120;

/** A panel that fades in beside its button. `progress` runs from 0, closed, to 1, open. */
export function usePopover() {
  const window = useWindowDimensions();
  const anchor = useRef<View>(null);
  const isMounted = useRef(false);
  const [progress] = useState(() => new Animated.Value(0));
  const [placement, setPlacement] = useState<PopoverPlacement | null>(null);

  useEffect(() => {
    isMounted.current = true;
    return () => {
      isMounted.current = false;
      progress.stopAnimation();
      // The button may stay behind another tab.
      setPlacement(null);
    };
  }, [progress]);

  const fade = (toValue: number, duration: number, onEnd?: () => void) => {
    progress.stopAnimation();
    const useNativeDriver = Platform.OS !== 'web';
    Animated.timing(progress, { toValue, duration, useNativeDriver }).start(({ finished }) => {
      if (finished && isMounted.current) onEnd?.();
    });
  };

  const show = (measured: LayoutRectangle | null) => {
    if (!isMounted.current) return;
    setPlacement(placePopover(measured, window));
    requestAnimationFrame(() => {
      if (!isMounted.current) return;
      progress.setValue(0);
      fade(1, OPENING_MS);
    });
  };

  const open = () => {
    if (!anchor.current) show(null);
    measureOnScreen(anchor.current, show);
  };

  /** The follow-up comes once the panel is gone. */
  const close = (followUp?: () => void) =>
    fade(0, CLOSING_MS, () => {
      setPlacement(null);
      followUp?.();
    });

  // Without a placement the panel is closed.
  return { anchor, progress, placement, open, close };
}
