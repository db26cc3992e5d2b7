import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet, Text, View } from 'react-native';
import { useI18n } from '../../../app/i18n/I18nContext';
import { formatMoneyCents } from '../../../app/shared/formatters';
import { BorderRadius, Colors, FontSizes, Spacing } from '../../theme';
import type { CardAmounts } from './cardAmounts';

interface ChargeSummaryProps {
  amounts: CardAmounts;
  /** Left to pay after this card. */
  remainingCents: number;
}

/** What the card is charged, fee by fee. */
export function ChargeSummary({ amounts, remainingCents }: ChargeSummaryProps) {
  const { t } = useI18n();
  const { serviceFeeCents, processingFeeCents, processingPercent, processingFixedCents } = amounts;
  const isPartial = remainingCents > 0;
  const color = isPartial ? '#92400E' : '#065F46';
  return (
    <View style={styles.summary}>
      <View
        style={[styles.badge, { backgroundColor: isPartial ? Colors.warningLight : Colors.successLight }]}
      >
        <Ionicons name={isPartial ? 'card' : 'checkmark-circle'} size={16} color={color} />
        <Text style={[styles.badgeText, { color }]}>
          {t(isPartial ? 'payments.partialPayment' : 'payments.fullPayment')}
        </Text>
      </View>
      {isPartial ? <Row label={t('payments.remainingLabel')} cents={remainingCents} color={color} /> : null}
      {serviceFeeCents > 0 ? <Row label={t('payments.keyedIn.serviceFee')} cents={serviceFeeCents} /> : null}
      {processingFeeCents > 0 ? (
        <Row
          label={t('payments.keyedIn.cardProcessingFeeRate', {
            rate: processingPercent.toFixed(2),
            fixed: formatMoneyCents(processingFixedCents, ''),
          })}
          cents={processingFeeCents}
        />
      ) : null}
      <Row label={t('payments.keyedIn.totalToCharge')} cents={amounts.totalCents} isTotal />
    </View>
  );
}

interface RowProps {
  label: string;
  cents: number;
  color?: string;
  isTotal?: boolean;
}

function Row({ label, cents, color = Colors.gray600, isTotal = false }: RowProps) {
  const style = isTotal ? styles.total : [styles.text, { color }];
  return (
    <View style={styles.row}>
      <Text style={style}>{label}</Text>
      <Text style={style}>{formatMoneyCents(cents)}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  summary: { gap: 6 },
  badge: {
    alignSelf: 'flex-start',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingVertical: Spacing.xs,
    paddingHorizontal: Spacing.sm + 2,
    borderRadius: BorderRadius.full,
  },
  badgeText: { fontSize: FontSizes.sm, fontWeight: '700' },
  row: { flexDirection: 'row', justifyContent: 'space-between' },
  text: { fontSize: FontSizes.md },
  total: { fontSize: FontSizes.lg, fontWeight: '800', color: Colors.gray900 },
});
