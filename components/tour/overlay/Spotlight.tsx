/*
 * Draws the frame around the highlighted element, with a pulsing dot at its upper right corner
 * and, for a step that involves a tap, a pill saying whether it has come. The position follows
 * from the hole passed in. The pulse is driven by an Animated value outside React's state, so it
 * causes no renders.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { useEffect, useState } from 'react';
import { Animated, Easing, Platform, StyleSheet, Text, View } from 'react-native';
import { BorderRadius, Colors } from '../../theme';
import type { Box } from './boxes';
import { ACCENT } from './colors';
import { useTourText } from './texts';

/**
 * Points by which the frame stands out from the hole on each side.
 */
const HALO = 3;
const CYCLE_MS = 1250;
/**
 * The web has no native animation driver. Elsewhere the driver can animate opacity and transform
 * but not layout, so the pulse must keep to those two.
 */
const useNativeDriver = Platform.OS !== 'web';

function Beacon() {
  // The initializer runs once, so the same value lives through later renders; a new one each time
  // would restart the pulse.
  const [progress] = useState(() => new Animated.Value(0));
  useEffect(() => {
    const grow = { toValue: 1, duration: CYCLE_MS, easing: Easing.out(Easing.cubic), useNativeDriver };
    // The second timing takes 0 ms and puts the value back to 0, so each cycle grows from the
    // start and never shrinks visibly.
    const loop = Animated.loop(
      Animated.sequence([
        Animated.timing(progress, grow),
        Animated.timing(progress, { toValue: 0, duration: 0, useNativeDriver }),
      ]),
    );
    loop.start();
    // An endless loop has to be stopped when the beacon goes away, or it would run on.
    return () => loop.stop();
  }, [progress]);
  // Halfway, at 0.5, the opacity is about 0.37 and the scale 1.6. At 1 the circle has grown from
  // 20 to 44 points and is fully transparent, which hides the jump back.
  const opacity = progress.interpolate({ inputRange: [0, 0.25, 1], outputRange: [0.75, 0.55, 0] });
  const scale = progress.interpolate({ inputRange: [0, 1], outputRange: [1, 2.2] });
  return <Animated.View style={[styles.ping, { opacity, transform: [{ scale }] }]} />;
}

interface SpotlightProps {
  hole: Box;
  /** The step waits for a tap on the element, or has got it; null when it waits for none. */
  tap: 'awaited' | 'done' | null;
}

/** The ring around the element that a step is about. It takes no touches. */
export function Spotlight({ hole, tap }: SpotlightProps) {
  // A hole at left 100 with width 80 gives a frame at 97 with width 86.
  const place = {
    left: hole.left - HALO,
    top: hole.top - HALO,
    width: hole.width + 2 * HALO,
    height: hole.height + 2 * HALO,
  };
  // The beacon's key is made of the hole's numbers, so a moved or resized hole mounts a new beacon
  // and its pulse starts over.
  return (
    <View testID="tour-spotlight" pointerEvents="none" style={[styles.halo, place]}>
      <View style={styles.ring} />
      <Beacon key={Object.values(hole).join()} />
      <View style={styles.dot} />
      {tap ? <TapPill isDone={tap === 'done'} /> : null}
    </View>
  );
}

function TapPill({ isDone }: { isDone: boolean }) {
  const text = useTourText();
  return (
    <View style={[styles.pill, isDone ? styles.done : null]}>
      <Ionicons name={isDone ? 'checkmark-circle' : 'hand-left'} size={14} color={Colors.white} />
      <Text style={styles.pillText}>{text(isDone ? 'tour.ui.done' : 'tour.ui.tryIt').toUpperCase()}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  halo: { position: 'absolute', borderWidth: 4, borderRadius: 18, borderColor: 'rgba(225, 29, 72, 0.28)' },
  ring: { ...StyleSheet.absoluteFill, borderWidth: 2.5, borderRadius: 14, borderColor: ACCENT },
  ping: {
    position: 'absolute',
    top: -10,
    right: -10,
    width: 20,
    height: 20,
    borderRadius: 10,
    backgroundColor: ACCENT,
  },
  dot: {
    position: 'absolute',
    top: -9,
    right: -9,
    width: 18,
    height: 18,
    borderWidth: 2.5,
    borderColor: Colors.white,
    borderRadius: 9,
    backgroundColor: ACCENT,
  },
  pill: {
    position: 'absolute',
    top: -14,
    left: 12,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    paddingHorizontal: 10,
    paddingVertical: 4,
    borderRadius: BorderRadius.full,
    backgroundColor: '#CD0C22',
  },
  done: { backgroundColor: '#059669' },
  pillText: { fontSize: 12, fontWeight: '800', color: Colors.white },
});
