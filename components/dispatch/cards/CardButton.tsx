import Ionicons from '@expo/vector-icons/Ionicons';
import { ActivityIndicator, Pressable, StyleSheet, Text } from 'react-native';
import { BorderRadius, FontSizes } from '../../theme';
import type { IconName } from '../../ui/Button';

const TONES = {
  green: { color: '#047857', background: '#D1FAE5' },
  blue: { color: '#1D4ED8', background: '#DBEAFE' },
  amber: { color: '#B45309', background: '#FEF3C7' },
  grey: { color: '#374151', background: '#F3F4F6' },
} as const;

interface CardButtonProps {
  icon: IconName;
  /** Shown beside the icon. */
  text?: string;
  label: string;
  tone: keyof typeof TONES;
  onPress: () => void;
  disabled?: boolean;
  dimmed?: boolean;
  busy?: boolean;
}

/** A small button on a card. */
export function CardButton({ icon, text, label, tone, onPress, disabled, dimmed, busy }: CardButtonProps) {
  const { color, background } = TONES[tone];
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [
        styles.button,
        { backgroundColor: background },
        (pressed || dimmed) && styles.dimmed,
      ]}
    >
      {busy ? (
        <ActivityIndicator size="small" color={color} />
      ) : (
        <Ionicons name={icon} size={18} color={color} />
      )}
      {text && !busy ? <Text style={[styles.text, { color }]}>{text}</Text> : null}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  button: {
    minWidth: 44,
    height: 44,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 5,
    paddingHorizontal: 10,
    borderRadius: BorderRadius.md,
  },
  dimmed: { opacity: 0.6 },
  text: { fontSize: FontSizes.sm, fontWeight: '700' },
});
