import Ionicons from '@expo/vector-icons/Ionicons';
import { useEffect } from 'react';
import { StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { useI18n } from '../../app/i18n/I18nContext';
import type { ChangeDueSummary } from '../../app/services/checkout/paying/entries';
import { holdBackLeftCash } from '../../app/services/checkout/paying/leftCash';
import { readCents } from '../../app/shared/numbers';
import { BorderRadius, Colors, FontSizes, Spacing } from '../theme';
import { AppModal } from '../ui/AppModal';
import { FollowUpButton } from '../ui/FollowUpButton';
import { formatCentsToInputValue } from './cashRules';
import { ChangeBreakdown } from './tenders/ChangeBreakdown';

interface ChangeDueModalProps {
  visible: boolean;
  summary?: ChangeDueSummary | null;
  onClose: () => void;
}

/** A small tablet has no room for the picture. */
const LOW_BELOW = 720;

/** Stays until the change has been handed over. */
export default function ChangeDueModal({ visible, summary, onClose }: ChangeDueModalProps) {
  const { t } = useI18n();
  const isLow = useWindowDimensions().height < LOW_BELOW;
  const changeCents = readCents(summary?.changeCents);
  const isDue = visible && changeCents > 0;
  useEffect(() => (isDue ? holdBackLeftCash() : undefined), [isDue]);
  if (!isDue || !summary) return null;
  return (
    <AppModal visible onRequestClose={onClose} width={560} cardStyle={[styles.card, isLow && styles.close]}>
      {isLow ? null : (
        <View style={styles.circle}>
          <Ionicons name="checkmark-done" size={34} color={Colors.white} />
        </View>
      )}
      <View>
        <Text accessibilityRole="header" style={styles.title}>
          {t('payments.cash.changeModalTitle')}
        </Text>
        {summary.orderCode ? <Text style={styles.orderCode}>{summary.orderCode}</Text> : null}
      </View>
      <View style={[styles.rows, isLow && styles.flat]}>
        <Row label={t('payments.cash.orderTotalLabel')} cents={summary.totalCents} />
        <Row label={t('payments.cash.receivedLabel')} cents={summary.receivedCents} />
      </View>
      <View style={[styles.change, isLow && styles.flat]}>
        <Text style={styles.changeTitle}>{t('payments.cash.changeToGiveBack')}</Text>
        <Text numberOfLines={1} adjustsFontSizeToFit style={[styles.figure, isLow && styles.smaller]}>
          {`$${formatCentsToInputValue(changeCents)}`}
        </Text>
        <ChangeBreakdown changeCents={changeCents} />
      </View>
      <FollowUpButton
        label={t('payments.cash.doneNextOrder')}
        icon="checkmark"
        size="large"
        onPress={onClose}
        style={styles.done}
      />
    </AppModal>
  );
}

function Row({ label, cents }: { label: string; cents: number }) {
  return (
    <View style={styles.row}>
      <Text style={styles.rowLabel}>{label}</Text>
      <Text style={styles.rowAmount}>{`$${formatCentsToInputValue(cents)}`}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  card: { alignItems: 'center', gap: Spacing.md, padding: Spacing.lg },
  close: { gap: Spacing.sm, padding: Spacing.md },
  flat: { paddingVertical: Spacing.sm },
  circle: {
    width: 64,
    height: 64,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: BorderRadius.full,
    backgroundColor: Colors.success,
  },
  title: { fontSize: FontSizes.xxl, fontWeight: '800', textAlign: 'center', color: Colors.gray900 },
  orderCode: { marginTop: 2, fontSize: FontSizes.lg, textAlign: 'center', color: Colors.gray500 },
  rows: {
    alignSelf: 'stretch',
    gap: Spacing.xs,
    paddingVertical: Spacing.sm + 4,
    paddingHorizontal: Spacing.md,
    borderRadius: BorderRadius.lg,
    backgroundColor: Colors.gray50,
  },
  row: { flexDirection: 'row', justifyContent: 'space-between' },
  rowLabel: { fontSize: FontSizes.lg, color: Colors.gray600 },
  rowAmount: { fontSize: FontSizes.lg, fontWeight: '700', color: Colors.gray900 },
  change: {
    alignSelf: 'stretch',
    alignItems: 'center',
    gap: Spacing.sm,
    padding: Spacing.md,
    borderRadius: BorderRadius.xl,
    backgroundColor: Colors.successLight,
  },
  changeTitle: { fontSize: FontSizes.lg, fontWeight: '700', color: '#065F46' },
  figure: { fontSize: 88, lineHeight: 96, fontWeight: '800', color: '#065F46' },
  smaller: { fontSize: 64, lineHeight: 72 },
  done: { alignSelf: 'stretch', minHeight: 64 },
});
