import { StyleSheet, Text, View } from 'react-native';
import { useI18n } from '../../../app/i18n/I18nContext';
import { BorderRadius, Colors, FontSizes, Spacing } from '../../theme';
import { computeUsdChangeBreakdown } from '../cashRules';

/** The bills and coins to hand back; nothing when there is no change. */
export function ChangeBreakdown({ changeCents }: { changeCents: number }) {
  const { t } = useI18n();
  const pieces = computeUsdChangeBreakdown(changeCents);
  if (!pieces.length) return null;
  return (
    <View style={styles.all}>
      <Text style={styles.heading}>{t('payments.cash.changeBreakdownLabel')}</Text>
      <View style={styles.pieces}>
        {pieces.map(({ label, count }) => (
          <View key={label} style={styles.piece}>
            <Text style={styles.count}>{`${count}x`}</Text>
            <Text style={styles.label}>{label}</Text>
          </View>
        ))}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  all: { alignItems: 'center', gap: Spacing.sm },
  heading: { fontSize: FontSizes.sm, fontWeight: '600', color: Colors.gray600 },
  pieces: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', gap: Spacing.sm },
  piece: {
    flexDirection: 'row',
    alignItems: 'baseline',
    gap: 6,
    paddingVertical: 6,
    paddingHorizontal: Spacing.sm + 4,
    borderRadius: BorderRadius.md,
    backgroundColor: Colors.white,
  },
  count: { fontSize: FontSizes.md, fontWeight: '600', color: Colors.gray500 },
  label: { fontSize: FontSizes.xl, fontWeight: '800', color: Colors.gray900 },
});
