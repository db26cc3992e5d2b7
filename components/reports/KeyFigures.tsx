import { StyleSheet, Text, View } from 'react-native';
import { BorderRadius, Colors, FontSizes, Spacing } from '../theme';

interface KeyFigure {
  label: string;
  value: string | number;
  hint?: string;
  color?: string;
}

/** What matters most of a section, readable from a step away. */
export const KeyFigures = ({ figures }: { figures: readonly KeyFigure[] }) => (
  <View style={styles.row}>
    {figures.map(({ label, value, hint, color = Colors.gray900 }) => (
      <View key={label} style={styles.card}>
        <Text numberOfLines={1} style={styles.label}>
          {label}
        </Text>
        <Text numberOfLines={1} adjustsFontSizeToFit style={[styles.value, { color }]}>
          {value}
        </Text>
        {hint ? (
          <Text numberOfLines={2} style={styles.hint}>
            {hint}
          </Text>
        ) : null}
      </View>
    ))}
  </View>
);

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: Spacing.sm + 4 },
  card: {
    flex: 1,
    minWidth: 170,
    paddingVertical: Spacing.sm + 4,
    paddingHorizontal: Spacing.md,
    borderWidth: 1,
    borderColor: Colors.border,
    borderRadius: BorderRadius.lg,
    backgroundColor: Colors.white,
  },
  label: { fontSize: FontSizes.sm, fontWeight: '600', color: Colors.gray500 },
  value: { marginVertical: 2, fontSize: 26, fontWeight: '800', fontVariant: ['tabular-nums'] },
  hint: { fontSize: FontSizes.sm, color: Colors.gray500, fontVariant: ['tabular-nums'] },
});
