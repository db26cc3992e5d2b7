import Ionicons from '@expo/vector-icons/Ionicons';
import type { ReactNode } from 'react';
import { StyleSheet, Text, View, type StyleProp, type ViewStyle } from 'react-native';
import { BorderRadius, Colors, FontSizes, Spacing } from '../theme';
import type { IconName } from './Button';

const TONES = {
  info: { icon: 'information-circle', color: Colors.info, background: '#EFF6FF' },
  warning: { icon: 'alert-circle', color: Colors.warning, background: '#FFFBEB' },
  error: { icon: 'alert-circle', color: Colors.error, background: Colors.errorLight },
} as const satisfies Record<string, { icon: IconName; color: string; background: string }>;

interface NoticeProps {
  text: string;
  tone?: keyof typeof TONES;
  /** What the user can do about it, such as a button. */
  children?: ReactNode;
  /** Where there is no room for more. */
  maxLines?: number;
  style?: StyleProp<ViewStyle>;
}

/** A lasting remark within a page. */
export function Notice({ text, tone = 'info', children, maxLines, style }: NoticeProps) {
  const { icon, color, background } = TONES[tone];
  return (
    <View style={[styles.box, { backgroundColor: background }, style]}>
      <Ionicons name={icon} size={22} color={color} />
      <Text numberOfLines={maxLines} style={styles.text}>
        {text}
      </Text>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  box: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.sm + 4,
    paddingVertical: Spacing.sm + 4,
    paddingHorizontal: Spacing.md,
    borderRadius: BorderRadius.lg,
  },
  text: { flex: 1, fontSize: FontSizes.sm, lineHeight: 21, color: Colors.gray700 },
});
