import { useEffect, useState } from 'react';
import { Animated, Easing } from 'react-native';
import type { RisingProps } from './rising';

export function Rising({ isRaised, lift, growth, style, ...view }: RisingProps) {
  const toValue = isRaised ? 1 : 0;
  const [rise] = useState(() => new Animated.Value(toValue));
  useEffect(() => {
    const motion = { toValue, duration: 180, easing: Easing.out(Easing.cubic), useNativeDriver: true };
    Animated.timing(rise, motion).start();
    return () => rise.stopAnimation();
  }, [rise, toValue]);
  const translateY = rise.interpolate({ inputRange: [0, 1], outputRange: [0, -lift] });
  const scale = rise.interpolate({ inputRange: [0, 1], outputRange: [1, 1 + growth] });
  return <Animated.View {...view} style={[style, { transform: [{ translateY }, { scale }] }]} />;
}
