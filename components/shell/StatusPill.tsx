import Ionicons from '@expo/vector-icons/Ionicons';
import type { ReactNode } from 'react';
import { StyleSheet, Text, View, type StyleProp, type ViewStyle } from 'react-native';
import { BorderRadius, Colors, FontSizes, Spacing } from '../theme';
import type { IconName } from '../ui/Button';

type PillTone = 'good' | 'bad' | 'neutral';

// Darker than the theme's green, which can't be read from an arm's length on a light ground.
const DARK_GREEN = '#047857';

export const PILL_TONES = {
  good: { text: DARK_GREEN, mark: Colors.success, background: Colors.gray100, border: Colors.gray100 },
  bad: { text: Colors.primaryDark, mark: Colors.error, background: '#FEF2F2', border: '#FCA5A5' },
  neutral: { text: Colors.gray700, mark: Colors.gray500, background: Colors.gray100, border: Colors.gray100 },
} as const;

interface StatusPillProps {
  text: string;
  tone: PillTone;
  /** A dot when left out. */
  icon?: IconName;
  /** Stands in place of the text. */
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
  testID?: string;
}

export function StatusPill({ text, tone, icon, children, style, testID }: StatusPillProps) {
  const { text: textColor, mark, background, border } = PILL_TONES[tone];
  return (
    <View testID={testID} style={[styles.pill, { backgroundColor: background, borderColor: border }, style]}>
      {icon ? (
        <Ionicons name={icon} size={18} color={mark} />
      ) : (
        <View style={[styles.dot, { backgroundColor: mark }]} />
      )}
      {children ?? (
        <Text numberOfLines={1} style={[styles.text, { color: textColor }]}>
          {text}
        </Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  pill: {
    height: 40,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: Spacing.sm,
    paddingHorizontal: Spacing.md - 2,
    borderWidth: 1,
    borderRadius: BorderRadius.full,
  },
  dot: { width: 9, height: 9, borderRadius: BorderRadius.full },
  text: { flexShrink: 1, fontSize: FontSizes.sm + 1, fontWeight: '600' },
});
