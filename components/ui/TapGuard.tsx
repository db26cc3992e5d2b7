import { type Ref, useEffect } from 'react';
import { type GestureResponderEvent, StyleSheet, View, type ViewProps } from 'react-native';
import { create } from 'zustand';
import { DOUBLE_TAP_MS, SLOW_SECOND_TAP_MS } from '../../app/shared/doubleTap';

const FINGER = 40;

interface Tap {
  x: number;
  y: number;
  /** When its place takes taps again. Not by the clock, which somebody may set back. */
  freeAt: number;
}

let lastTap: Tap | null = null;
let timer: ReturnType<typeof setTimeout> | undefined;
const useShield = create<{ tap: Tap | null }>(() => ({ tap: null }));

function noteTap({ nativeEvent: { pageX, pageY } }: GestureResponderEvent): boolean {
  lastTap = { x: pageX, y: pageY, freeAt: performance.now() + DOUBLE_TAP_MS };
  return false;
}

/** For a tap that moved something else to its place. */
export function shieldLastTap(): void {
  const msLeft = lastTap ? lastTap.freeAt - performance.now() : 0;
  if (msLeft <= 0) return;
  clearTimeout(timer);
  useShield.setState({ tap: lastTap });
  timer = setTimeout(() => useShield.setState({ tap: null }), msLeft);
}

/** For a tap that ended an order: a slow second one would sell the dish that lies there to the next guest. */
export function shieldNextOrder(): void {
  if (lastTap) lastTap.freeAt = performance.now() + SLOW_SECOND_TAP_MS;
  shieldLastTap();
}

/**
 * The screen, or a dialog above it. When a tap opens or closes a dialog, the second tap of a double one would press
 * whatever lies at the same place by then, such as "Save" below "Save & Add": for a moment that place takes no taps.
 */
export function TapGuard({ children, style, ...view }: ViewProps & { ref?: Ref<View> }) {
  const tap = useShield((state) => state.tap);
  useEffect(() => {
    shieldLastTap();
    return shieldLastTap;
  }, []);
  return (
    <View {...view} style={[styles.unmarked, style]} onStartShouldSetResponderCapture={noteTap}>
      {children}
      {tap ? (
        // Android would leave out a view that shows nothing.
        <View collapsable={false} style={[styles.shield, { left: tap.x - FINGER, top: tap.y - FINGER }]} />
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  // In a browser, a double tap would mark the texts of the whole page.
  unmarked: { userSelect: 'none' },
  shield: { position: 'absolute', zIndex: 2000, width: 2 * FINGER, height: 2 * FINGER },
});
