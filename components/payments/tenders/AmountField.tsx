import { Pressable, StyleSheet, Text, TextInput, View } from 'react-native';
import { useI18n } from '../../../app/i18n/I18nContext';
import { BorderRadius, Colors, FontSizes, Spacing } from '../../theme';
import { useFirstField } from './useFirstField';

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
  const input = useFirstField();

  const payAll = () => onChangeText(remaining);
  return (
    <>
      {isTight ? null : (
        <Pressable accessibilityRole="button" disabled={disabled} onPress={payAll} style={styles.remaining}>
          <Text style={styles.remainingLabel}>{t('payments.keyedIn.remainingAmount')}</Text>
          <Text style={styles.remainingAmount}>{`$${remaining}`}</Text>
        </Pressable>
      )}
      <View style={styles.all}>
        <Text style={styles.label}>{t('payments.keyedIn.enterAmountToCharge')}</Text>
        <View style={styles.field}>
          <Text style={styles.sign}>$</Text>
          <TextInput
            ref={input}
            value={text}
            onChangeText={onChangeText}
            placeholder="0.00"
            placeholderTextColor={Colors.gray300}
            accessibilityLabel={t('payments.keyedIn.enterAmountToCharge')}
            keyboardType="decimal-pad"
            editable={!disabled}
            style={styles.input}
          />
          <Pressable accessibilityRole="button" disabled={disabled} onPress={payAll} style={styles.fill}>
            <Text style={styles.fillText}>{`$${remaining}`}</Text>
          </Pressable>
        </View>
      </View>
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
  all: { gap: Spacing.sm },
  label: { fontSize: FontSizes.sm, fontWeight: '600', color: Colors.gray700 },
  field: {
    minHeight: 64,
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.sm,
    paddingLeft: Spacing.md,
    paddingRight: Spacing.sm,
    borderWidth: 1.5,
    borderColor: Colors.borderDark,
    borderRadius: BorderRadius.lg,
  },
  sign: { fontSize: FontSizes.xxl, fontWeight: '700', color: Colors.gray400 },
  input: {
    flex: 1,
    minWidth: 0,
    padding: 0,
    fontSize: FontSizes.xxxl,
    fontWeight: '800',
    color: Colors.gray900,
    outlineStyle: 'solid',
    outlineWidth: 0,
  },
  fill: {
    minHeight: 48,
    justifyContent: 'center',
    paddingHorizontal: Spacing.md,
    borderRadius: BorderRadius.md,
    backgroundColor: Colors.primaryLight,
  },
  fillText: { fontSize: FontSizes.lg, fontWeight: '700', color: Colors.primaryDark },
});
