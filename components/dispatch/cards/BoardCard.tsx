import type { ReactNode } from 'react';
import { Pressable, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Rising } from '../../../platform/rising';
import { BorderRadius, Colors, Shadows } from '../../theme';

interface BoardCardProps {
  label: string;
  role: 'checkbox' | 'button';
  isRaised: boolean;
  disabled: boolean;
  onPress: () => void;
  lift: number;
  growth: number;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
  testID?: string;
}

/** A card that is tapped as a whole and may hold buttons of its own. */
export function BoardCard(props: BoardCardProps) {
  const { label, role, isRaised, disabled, onPress, lift, growth, style, children, testID } = props;
  return (
    <Rising
      testID={testID}
      isRaised={isRaised}
      lift={lift}
      growth={growth}
      style={[styles.card, style, isRaised && styles.raised]}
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
    </Rising>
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
