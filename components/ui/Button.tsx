import Ionicons from '@expo/vector-icons/Ionicons';
import type { ComponentProps } from 'react';
import { ActivityIndicator, Pressable, StyleSheet, Text, type StyleProp, type ViewStyle } from 'react-native';
import { BorderRadius, Colors, FontSizes, Spacing } from '../theme';

export type IconName = ComponentProps<typeof Ionicons>['name'];

type ButtonLook = 'primary' | 'secondary' | 'danger' | 'dangerOutline' | 'outline' | 'ghost';

interface ButtonProps {
  label: string;
  onPress?: () => void;
  look?: ButtonLook;
  size?: 'small' | 'medium' | 'large';
  icon?: IconName;
  /** Stands after the label, such as an arrow to the next step. */
  trailingIcon?: IconName;
  /** Shows a spinner in place of the icon and refuses further presses. */
  busy?: boolean;
  disabled?: boolean;
  style?: StyleProp<ViewStyle>;
  testID?: string;
}

const LOOKS: Record<ButtonLook, { background: string; pressed: string; text: string; border?: string }> = {
  primary: { background: Colors.primary, pressed: Colors.primaryDark, text: Colors.white },
  secondary: { background: Colors.gray100, pressed: Colors.gray200, text: Colors.gray700 },
  danger: { background: Colors.error, pressed: Colors.primary, text: Colors.white },
  dangerOutline: {
    background: Colors.white,
    pressed: Colors.errorLight,
    text: Colors.error,
    border: Colors.error,
  },
  outline: {
    background: Colors.white,
    pressed: Colors.gray50,
    text: Colors.gray800,
    border: Colors.borderDark,
  },
  ghost: { background: 'transparent', pressed: Colors.gray100, text: Colors.primary },
};

const SIZES = {
  small: { minHeight: 44, paddingHorizontal: Spacing.md, fontSize: FontSizes.sm, icon: 18 },
  medium: { minHeight: 50, paddingHorizontal: Spacing.lg - 4, fontSize: FontSizes.md, icon: 20 },
  large: { minHeight: 58, paddingHorizontal: Spacing.lg, fontSize: FontSizes.lg, icon: 22 },
} as const;

export function Button({
  label,
  onPress,
  look = 'primary',
  size = 'medium',
  icon,
  trailingIcon,
  busy = false,
  disabled = false,
  style,
  testID,
}: ButtonProps) {
  const { background, pressed: pressedBackground, text, border } = LOOKS[look];
  const { fontSize, icon: iconSize, ...box } = SIZES[size];
  const blocked = disabled || busy;
  return (
    <Pressable
      testID={testID}
      accessibilityRole="button"
      accessibilityLabel={label}
      aria-busy={busy}
      disabled={blocked}
      onPress={onPress}
      style={({ pressed }) => [
        styles.button,
        box,
        { backgroundColor: pressed ? pressedBackground : background },
        border ? { borderWidth: 1, borderColor: border } : null,
        disabled && !busy ? styles.disabled : null,
        style,
      ]}
    >
      {busy ? (
        <ActivityIndicator size="small" color={text} />
      ) : icon ? (
        <Ionicons name={icon} size={iconSize} color={text} />
      ) : null}
      <Text numberOfLines={2} style={[styles.label, { fontSize, color: text }]}>
        {label}
      </Text>
      {trailingIcon && !busy ? <Ionicons name={trailingIcon} size={iconSize} color={text} /> : null}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  button: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: Spacing.sm,
    borderRadius: BorderRadius.lg,
  },
  disabled: { opacity: 0.45 },
  label: { flexShrink: 1, fontWeight: '700', textAlign: 'center' },
});
