import { useEffect, useState } from 'react';
import { Animated, Easing, Platform } from 'react-native';

const useNativeDriver = Platform.OS !== 'web';

type Step = readonly [toValue: number, duration: number, easing: (time: number) => number];

const PULSE: readonly Step[] = [
  [1.015, 240, Easing.out(Easing.cubic)],
  [1, 420, Easing.inOut(Easing.cubic)],
];
const OUTLINE: readonly Step[] = [
  [1, 180, Easing.out(Easing.quad)],
  [0, 620, Easing.out(Easing.cubic)],
];

const sequence = (value: Animated.Value, steps: readonly Step[]) =>
  Animated.sequence(
    steps.map(([toValue, duration, easing]) =>
      Animated.timing(value, { toValue, duration, easing, useNativeDriver }),
    ),
  );

/** Draws the eye to a card once for each token. */
export function useFocusPulse(token: string | null) {
  const [scale] = useState(() => new Animated.Value(1));
  const [outline] = useState(() => new Animated.Value(0));
  useEffect(() => {
    if (token === null) return undefined;
    const motion = Animated.sequence([
      Animated.delay(100),
      Animated.parallel([sequence(scale, PULSE), sequence(outline, OUTLINE)]),
    ]);
    motion.start();
    return () => {
      motion.stop();
      scale.setValue(1);
      outline.setValue(0);
    };
  }, [token, scale, outline]);
  return { scale, outline };
}
