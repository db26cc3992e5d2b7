import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet, Text, View } from 'react-native';
import { BorderRadius, Colors, FontSizes, Spacing } from '../theme';
import type { IconName } from './Button';
import { useHasRoom } from './useHasRoom';

export interface Stat {
  icon: IconName;
  color: string;
  label: string;
  value: number | string;
}

/** The figures of a list, at a glance. Where there is little room, the labels need it more than the icons. */
export function StatCards({ stats }: { stats: readonly Stat[] }) {
  const hasIcons = useHasRoom();
  return (
    <View style={styles.row}>
      {stats.map(({ icon, color, label, value }) => (
        <View key={label} style={[styles.card, { borderLeftColor: color }]}>
          {hasIcons ? <Ionicons name={icon} size={20} color={color} /> : null}
          <View style={styles.texts}>
            <Text numberOfLines={1} style={styles.value}>
              {value}
            </Text>
            <Text numberOfLines={1} style={styles.label}>
              {label}
            </Text>
          </View>
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: Spacing.sm },
  // As wide as its texts need, and an equal share of what is left.
  card: {
    flexGrow: 1,
    flexShrink: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.sm + 2,
    paddingVertical: 6,
    paddingHorizontal: Spacing.sm + 4,
    borderWidth: 1,
    borderLeftWidth: 4,
    borderColor: Colors.border,
    borderRadius: BorderRadius.lg,
    backgroundColor: Colors.white,
  },
  texts: { flexShrink: 1 },
  value: {
    fontSize: FontSizes.lg,
    lineHeight: 24,
    fontWeight: '700',
    color: Colors.gray900,
    fontVariant: ['tabular-nums'],
  },
  label: { fontSize: FontSizes.xs, color: Colors.gray500 },
});
