import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useI18n } from '../../../app/i18n/I18nContext';
import { BorderRadius, Colors, FontSizes, Spacing } from '../../theme';
import { IconButton } from '../../ui/IconButton';
import { MoneyField } from '../../ui/MoneyField';
import { formatCentsToInputValue } from '../cashRules';

interface CashReceivedProps {
  dueCents: number;
  text: string;
  onChangeText: (text: string) => void;
  onClear: () => void;
  /** The customer has it exactly. */
  onExact: () => void;
}

/** What is owed and what the customer hands over. */
export function CashReceived({ dueCents, text, onChangeText, onClear, onExact }: CashReceivedProps) {
  const { t } = useI18n();
  const due = formatCentsToInputValue(dueCents);
  return (
    <>
      <Pressable accessibilityRole="button" onPress={onExact} style={styles.due}>
        <View style={styles.dueTexts}>
          <Text style={styles.label}>{t('payments.cash.dueAmountLabel')}</Text>
          <Text style={styles.dueAmount}>{`$${due}`}</Text>
        </View>
        <View style={styles.pill}>
          <Text style={styles.pillText}>{t('payments.cash.exactBill', { amount: due })}</Text>
        </View>
      </Pressable>
      <MoneyField
        label={t('payments.cash.cashReceivedLabel')}
        text={text}
        onChangeText={onChangeText}
        hasKeypad
      >
        {text ? <IconButton icon="close-circle" label={t('common.clear')} onPress={onClear} /> : null}
      </MoneyField>
    </>
  );
}

const styles = StyleSheet.create({
  label: { fontSize: FontSizes.sm, fontWeight: '600', color: Colors.gray600 },
  due: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.sm,
    paddingVertical: Spacing.sm + 4,
    paddingHorizontal: Spacing.md,
    borderRadius: BorderRadius.lg,
    backgroundColor: Colors.gray50,
  },
  dueTexts: { flex: 1 },
  dueAmount: { fontSize: FontSizes.xxxl, fontWeight: '800', color: Colors.gray900 },
  pill: {
    paddingVertical: 6,
    paddingHorizontal: Spacing.sm + 4,
    borderRadius: BorderRadius.full,
    backgroundColor: Colors.successLight,
  },
  pillText: { fontSize: FontSizes.sm, fontWeight: '700', color: '#065F46' },
});
