import { type Ref, useEffect } from 'react';
import { type GestureResponderEvent, StyleSheet, View, type ViewProps } from 'react-native';
import { create } from 'zustand';
import { DOUBLE_TAP_MS } from '../../app/shared/doubleTap';

const FINGER = 40;

interface Tap {
  x: number;
  y: number;
  /** Not by the clock, which somebody may set back. */
  time: number;
}

let lastTap: Tap | null = null;
let timer: ReturnType<typeof setTimeout> | undefined;
const useShield = create<{ tap: Tap | null }>(() => ({ tap: null }));

function noteTap({ nativeEvent: { pageX, pageY } }: GestureResponderEvent): boolean {
  lastTap = { x: pageX, y: pageY, time: performance.now() };
  return false;
}

/** For a tap that moved something else to its place. */
export function shieldLastTap(): void {
  const msLeft = lastTap ? lastTap.time + DOUBLE_TAP_MS - performance.now() : 0;
  if (msLeft <= 0) return;
  clearTimeout(timer);
  useShield.setState({ tap: lastTap });
  timer = setTimeout(() => useShield.setState({ tap: null }), msLeft);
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
