import { StyleSheet, Text, View } from 'react-native';
import { useI18n } from '../../../app/i18n/I18nContext';
import { Colors, FontSizes, Spacing } from '../../theme';
import { IconButton } from '../../ui/IconButton';

interface AmountsHeaderProps {
  totalAmount: number;
  remainingAmount: number;
  isBusy: boolean;
  onClose: () => void;
}

/** Both amounts, legible from the customer's side of the counter. */
export function AmountsHeader({ totalAmount, remainingAmount, isBusy, onClose }: AmountsHeaderProps) {
  const { t } = useI18n();
  const dueColor = remainingAmount > 0 ? Colors.primary : Colors.success;
  return (
    <View style={styles.header}>
      <View>
        <Text style={styles.label}>{t('common.total')}</Text>
        <Text style={styles.total}>${totalAmount.toFixed(2)}</Text>
      </View>
      <View style={styles.due}>
        <Text style={styles.label}>{t('payments.dueAmount')}</Text>
        <Text testID="due-amount" style={[styles.remaining, { color: dueColor }]}>
          ${remainingAmount.toFixed(2)}
        </Text>
      </View>
      <IconButton icon="close" label={t('common.close')} size={28} disabled={isBusy} onPress={onClose} />
    </View>
  );
}

const styles = StyleSheet.create({
  header: {
    flexDirection: 'row',
    alignItems: 'flex-start',
    gap: Spacing.xxl,
    paddingTop: Spacing.lg,
    paddingBottom: Spacing.md,
    paddingLeft: Spacing.lg,
    paddingRight: Spacing.md,
    backgroundColor: Colors.gray50,
    borderBottomWidth: 1,
    borderBottomColor: Colors.border,
  },
  label: { fontSize: FontSizes.lg, fontWeight: '600', color: Colors.gray600 },
  total: {
    fontSize: 44,
    lineHeight: 76,
    fontWeight: '700',
    color: Colors.gray900,
    fontVariant: ['tabular-nums'],
  },
  due: { flex: 1 },
  remaining: { fontSize: 76, lineHeight: 84, fontWeight: '800', fontVariant: ['tabular-nums'] },
});
