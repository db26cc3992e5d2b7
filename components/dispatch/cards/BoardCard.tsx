import { type ReactNode, useEffect, useState } from 'react';
import {
  Animated,
  Easing,
  Platform,
  Pressable,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native';
import { BorderRadius, Colors, Shadows } from '../../theme';

const useNativeDriver = Platform.OS !== 'web';
const MOTION = { duration: 180, easing: Easing.out(Easing.cubic), useNativeDriver };

/** Runs to 1 while something holds and back to 0 after; it doesn't move when it is first shown. */
function useRise(isRaised: boolean): Animated.Value {
  const [rise] = useState(() => new Animated.Value(isRaised ? 1 : 0));
  useEffect(() => {
    Animated.timing(rise, { ...MOTION, toValue: isRaised ? 1 : 0 }).start();
    return () => rise.stopAnimation();
  }, [rise, isRaised]);
  return rise;
}

interface BoardCardProps {
  label: string;
  role: 'checkbox' | 'button';
  isRaised: boolean;
  disabled: boolean;
  onPress: () => void;
  /** How far the card rises: pixels upwards, and the part that it grows by. */
  lift: readonly [number, number];
  scale?: Animated.Value;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
  testID?: string;
}

/** A card that is tapped as a whole and may hold buttons of its own. */
export function BoardCard(props: BoardCardProps) {
  const { label, role, isRaised, disabled, onPress, lift, scale, style, children, testID } = props;
  const rise = useRise(isRaised);
  const [pixels, growth] = lift;
  const translateY = rise.interpolate({ inputRange: [0, 1], outputRange: [0, -pixels] });
  const grown = rise.interpolate({ inputRange: [0, 1], outputRange: [1, 1 + growth] });
  return (
    <Animated.View
      testID={testID}
      style={[
        styles.card,
        style,
        isRaised && styles.raised,
        { transform: [{ translateY }, { scale: grown }, ...(scale ? [{ scale }] : [])] },
      ]}
    >
      {/* Below the content, so that its buttons are no buttons within a button. */}
      <Pressable
        accessibilityRole={role}
        accessibilityLabel={label}
        aria-checked={role === 'checkbox' ? isRaised : undefined}
        disabled={disabled}
        onPress={onPress}
        style={({ pressed }) => [StyleSheet.absoluteFill, styles.ground, pressed && styles.pressed]}
      />
      {isRaised ? <View style={styles.accent} /> : null}
      {children}
    </Animated.View>
  );
}

const DARK = '#1E293B';

const styles = StyleSheet.create({
  card: {
    borderWidth: 1,
    borderColor: Colors.border,
    borderRadius: BorderRadius.lg,
    backgroundColor: Colors.white,
  },
  raised: { ...Shadows.medium, borderColor: DARK, backgroundColor: '#F1F5F9' },
  ground: { borderRadius: BorderRadius.lg },
  pressed: { backgroundColor: 'rgba(15, 23, 42, 0.05)' },
  accent: {
    position: 'absolute',
    top: 12,
    bottom: 12,
    left: 3,
    width: 3,
    borderRadius: BorderRadius.full,
    backgroundColor: DARK,
    pointerEvents: 'none',
  },
});
