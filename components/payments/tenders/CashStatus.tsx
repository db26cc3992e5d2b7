import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet, Text, View } from 'react-native';
import { useI18n } from '../../../app/i18n/I18nContext';
import { BorderRadius, Colors, FontSizes, Spacing } from '../../theme';
import { useIsLow } from '../../ui/useIsLow';
import { type CashTenderSummary, formatCentsToInputValue } from '../cashRules';
import { ChangeBreakdown } from './ChangeBreakdown';

/** What to do with the cash in hand: give change, ask for more, or nothing yet. */
export function CashStatus({ summary }: { summary: CashTenderSummary }) {
  const { t } = useI18n();
  const panel = [styles.panel, useIsLow() && styles.fromTop];
  const { receivedCents, remainingCents, changeCents, isPartial } = summary;
  if (receivedCents === 0) {
    return (
      <View style={panel}>
        <Ionicons name="calculator-outline" size={40} color={Colors.gray400} />
        <Text style={styles.prompt}>{t('payments.cash.tapOrEnterPrompt')}</Text>
      </View>
    );
  }
  if (isPartial) {
    return (
      <View style={[panel, styles.partial]}>
        <Text style={[styles.title, styles.partialText]}>{t('payments.cash.stillOwed')}</Text>
        <Figure cents={remainingCents} color={PARTIAL} />
      </View>
    );
  }
  return (
    <View style={[panel, styles.enough]}>
      <Text style={[styles.title, styles.enoughText]}>
        {t(changeCents > 0 ? 'payments.cash.changeToGiveBack' : 'payments.cash.exactChange')}
      </Text>
      <Figure cents={changeCents} color={ENOUGH} />
      <ChangeBreakdown changeCents={changeCents} />
    </View>
  );
}

/** Legible from where the customer stands. */
function Figure({ cents, color }: { cents: number; color: string }) {
  return (
    <Text numberOfLines={1} adjustsFontSizeToFit style={[styles.figure, { color }]}>
      {`$${formatCentsToInputValue(cents)}`}
    </Text>
  );
}

const PARTIAL = '#92400E';
const ENOUGH = '#065F46';

const styles = StyleSheet.create({
  panel: {
    flexGrow: 1,
    // Has room for two rows of coins from the start: if it grew with them, the keys would move under the finger.
    minHeight: 268,
    alignItems: 'center',
    justifyContent: 'center',
    gap: Spacing.sm,
    padding: Spacing.md,
    borderRadius: BorderRadius.xl,
    backgroundColor: Colors.gray50,
  },
  fromTop: { justifyContent: 'flex-start' },
  partial: { backgroundColor: Colors.warningLight },
  enough: { backgroundColor: Colors.successLight },
  prompt: {
    maxWidth: 280,
    fontSize: FontSizes.md,
    lineHeight: 23,
    textAlign: 'center',
    color: Colors.gray500,
  },
  title: { fontSize: FontSizes.lg, fontWeight: '700', textAlign: 'center' },
  partialText: { color: PARTIAL },
  enoughText: { color: ENOUGH },
  figure: { fontSize: 72, lineHeight: 80, fontWeight: '800', fontVariant: ['tabular-nums'] },
});
