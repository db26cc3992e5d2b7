import { Pressable, StyleSheet, Text } from 'react-native';
import { useI18n } from '../../../app/i18n/I18nContext';
import { BorderRadius, Colors, FontSizes, Spacing } from '../../theme';
import { MoneyField } from '../../ui/MoneyField';

interface AmountFieldProps {
  text: string;
  onChangeText: (text: string) => void;
  /** "12.50", all that is still owed. */
  remaining: string;
  /** The button in the field takes all that is owed, too. */
  isTight: boolean;
  disabled: boolean;
}

export function AmountField({ text, onChangeText, remaining, isTight, disabled }: AmountFieldProps) {
  const { t } = useI18n();
  const payAll = () => onChangeText(remaining);
  return (
    <>
      {isTight ? null : (
        <Pressable accessibilityRole="button" disabled={disabled} onPress={payAll} style={styles.remaining}>
          <Text style={styles.remainingLabel}>{t('payments.keyedIn.remainingAmount')}</Text>
          <Text style={styles.remainingAmount}>{`$${remaining}`}</Text>
        </Pressable>
      )}
      <MoneyField
        label={t('payments.keyedIn.enterAmountToCharge')}
        text={text}
        onChangeText={onChangeText}
        disabled={disabled}
      >
        <Pressable accessibilityRole="button" disabled={disabled} onPress={payAll} style={styles.fill}>
          <Text style={styles.fillText}>{`$${remaining}`}</Text>
        </Pressable>
      </MoneyField>
    </>
  );
}

const styles = StyleSheet.create({
  remaining: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingVertical: Spacing.sm + 4,
    paddingHorizontal: Spacing.md,
    borderRadius: BorderRadius.lg,
    backgroundColor: Colors.gray50,
  },
  remainingLabel: { fontSize: FontSizes.md, fontWeight: '600', color: Colors.gray600 },
  remainingAmount: { fontSize: FontSizes.xxl, fontWeight: '800', color: Colors.gray900 },
  fill: {
    minHeight: 48,
    justifyContent: 'center',
    paddingHorizontal: Spacing.md,
    borderRadius: BorderRadius.md,
    backgroundColor: Colors.primaryLight,
  },
  fillText: { fontSize: FontSizes.lg, fontWeight: '700', color: Colors.primaryDark },
});
