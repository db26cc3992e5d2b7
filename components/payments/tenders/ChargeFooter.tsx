import Ionicons from '@expo/vector-icons/Ionicons';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { useI18n } from '../../../app/i18n/I18nContext';
import { BorderRadius, Colors, FontSizes, Spacing } from '../../theme';
import { Button } from '../../ui/Button';
import { formatCentsToInputValue } from '../cashRules';
import type { useCharge } from './useCharge';

interface ChargeFooterProps extends Pick<ReturnType<typeof useCharge>, 'step' | 'failure'> {
  isConfirming: boolean;
  /** Without room for a mere hint. */
  isTight: boolean;
  chargedCents: number;
  canCharge: boolean;
  onCharge: () => void;
  onCancel: () => void;
}

/**
 * Charges a typed card, and tells how that goes or went. Where the charge button stood is nothing to press while it
 * runs: the second tap of a double one must not cancel.
 */
export function ChargeFooter({
  step,
  failure,
  isConfirming,
  isTight,
  chargedCents,
  canCharge,
  onCharge,
  onCancel,
}: ChargeFooterProps) {
  const { t } = useI18n();
  if (step) {
    return (
      <View style={styles.footer}>
        <Button
          label={t('payments.keyedIn.cancelTransaction')}
          look="ghost"
          busy={step === 'cancelling'}
          onPress={onCancel}
          style={styles.cancel}
        />
        <View style={[styles.line, styles.progress]}>
          <ActivityIndicator color={Colors.primary} />
          <Text accessibilityLiveRegion="polite" style={styles.progressText}>
            {t(isConfirming ? 'payments.keyedIn.confirmingSecurely' : 'payments.keyedIn.creatingIntent')}
          </Text>
        </View>
      </View>
    );
  }
  return (
    <View style={[styles.footer, isTight && styles.inOneLine]}>
      {failure ? (
        <View style={[styles.line, styles.failed, isTight && styles.half]}>
          <Ionicons name="close-circle" size={24} color={Colors.error} />
          <Text accessibilityLiveRegion="polite" style={styles.failure}>
            {failure}
          </Text>
        </View>
      ) : null}
      {failure || isTight ? null : (
        <View style={styles.line}>
          <Text style={styles.prompt}>{t('payments.keyedIn.enterAmountPrompt')}</Text>
        </View>
      )}
      <Button
        label={t('payments.keyedIn.processPaymentAmount', { amount: formatCentsToInputValue(chargedCents) })}
        icon="lock-closed"
        size="large"
        disabled={!canCharge}
        onPress={onCharge}
        style={[styles.charge, isTight && styles.half]}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  footer: { gap: Spacing.sm, paddingHorizontal: Spacing.lg, paddingBottom: Spacing.lg },
  line: {
    minHeight: 50,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: Spacing.sm + 4,
  },
  inOneLine: { flexDirection: 'row' },
  half: { flex: 1 },
  prompt: { fontSize: FontSizes.md, color: Colors.gray500 },
  failed: {
    paddingHorizontal: Spacing.md,
    borderRadius: BorderRadius.lg,
    backgroundColor: Colors.errorLight,
  },
  failure: { flexShrink: 1, fontSize: FontSizes.md, fontWeight: '700', color: Colors.gray900 },
  charge: { minHeight: 64 },
  cancel: { borderWidth: 1.5, borderColor: Colors.primary },
  progress: { minHeight: 64, borderRadius: BorderRadius.lg, backgroundColor: Colors.gray50 },
  progressText: { fontSize: FontSizes.lg, fontWeight: '700', color: Colors.gray900 },
});
