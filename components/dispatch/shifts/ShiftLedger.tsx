import { StyleSheet, Text, View } from 'react-native';
import type { DriverShift } from '../../../app/data/types';
import { useI18n } from '../../../app/i18n/I18nContext';
import { formatCents } from '../../../app/shared/formatters';
import { BorderRadius, Colors, FontSizes, Spacing } from '../../theme';

/** The shift's figures as the backend keeps them. */
export function ShiftLedger({ shift }: { shift: DriverShift }) {
  const { t } = useI18n();
  const line = (text: LineText, cents: number | null) =>
    t(`dispatch.settlementModal.${text}`, { amount: formatCents(cents ?? 0) });
  const hourly = shift.base_hourly_pay_cents ?? 0;
  return (
    <View style={styles.ledger}>
      <Column
        title={t('dispatch.settlementModal.earnedCompensation')}
        lines={[
          ...(hourly > 0 ? [line('baseHourlyPay', hourly)] : []),
          line('mileagePay', shift.total_mileage_pay_cents),
          line('fixedFees', shift.total_fixed_pay_cents),
          line('commission', shift.total_commission_pay_cents),
          line('tips', shift.total_driver_tips_cents),
        ]}
        sum={line('totalGross', shift.total_gross_earnings_cents)}
        color="#047857"
      />
      <Column
        title={t('dispatch.settlementModal.cashDrawerLedger')}
        lines={[
          line('startingFloat', shift.starting_cash_float_cents),
          line('codCollected', shift.total_cash_orders_collected_cents),
          line('midShiftDrops', shift.cash_dropped_during_shift_cents),
        ]}
        sum={line('totalCashHeld', shift.total_cash_held_cents)}
        color={Colors.primary}
      />
    </View>
  );
}

type LineText =
  | 'baseHourlyPay'
  | 'mileagePay'
  | 'fixedFees'
  | 'commission'
  | 'tips'
  | 'totalGross'
  | 'startingFloat'
  | 'codCollected'
  | 'midShiftDrops'
  | 'totalCashHeld';

interface ColumnProps {
  title: string;
  lines: readonly string[];
  sum: string;
  color: string;
}

function Column({ title, lines, sum, color }: ColumnProps) {
  return (
    <View style={styles.column}>
      <Text style={styles.title}>{title}</Text>
      {lines.map((line) => (
        <Text key={line} style={styles.line}>
          {line}
        </Text>
      ))}
      <Text style={[styles.sum, { color }]}>{sum}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  ledger: { flexDirection: 'row', gap: Spacing.sm },
  column: {
    flex: 1,
    padding: Spacing.sm + 4,
    borderRadius: BorderRadius.lg,
    backgroundColor: Colors.gray50,
  },
  title: { marginBottom: 4, fontSize: FontSizes.sm, fontWeight: '700', color: Colors.gray900 },
  line: { fontSize: FontSizes.sm, lineHeight: 22, color: Colors.gray700, fontVariant: ['tabular-nums'] },
  sum: { marginTop: 'auto', fontSize: FontSizes.md, lineHeight: 26, fontWeight: '800' },
});
