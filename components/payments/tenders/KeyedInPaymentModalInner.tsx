import { useState } from 'react';
import { ActivityIndicator, KeyboardAvoidingView, ScrollView, StyleSheet, Text, View } from 'react-native';
import { useStripe } from '../../../app/context/StripeContext';
import { useI18n } from '../../../app/i18n/I18nContext';
import { useTenantScope } from '../../../app/providers/TenantScope';
import { toCents } from '../../../app/shared/formatters';
import { PAYMENT_METHODS } from '../../../app/shared/vocab';
import { CardField } from '../../../platform/cardEntry';
import { BorderRadius, Colors, FontSizes, Spacing } from '../../theme';
import { Button } from '../../ui/Button';
import { formatCentsToInputValue, parseDollarInputToCents } from '../cashRules';
import { AmountField } from './AmountField';
import { type CardAmounts, computeCardAmounts } from './cardAmounts';
import { ChargeSummary } from './ChargeSummary';
import { executeKeyedInPaymentFlow } from './keyedInCharge';
import type { CardTenderDialogProps } from './props';
import { TenderFrame } from './TenderFrame';
import { useCharge } from './useCharge';

interface KeyedInPaymentModalInnerProps extends Omit<CardTenderDialogProps, 'visible'> {
  publishableKey: string;
}

export function KeyedInPaymentModalInner(props: KeyedInPaymentModalInnerProps) {
  const { remainingAmount, includeServiceFee = true, publishableKey } = props;
  const { t } = useI18n();
  const { activeRestaurant, feeConfig } = useTenantScope();
  const { merchant, stripeAccountId, setStripeAccountId } = useStripe();
  const [text, setText] = useState('');
  const [isCardComplete, setIsCardComplete] = useState(false);
  const [isConfirming, setIsConfirming] = useState(false);
  /** What the running charge takes. */
  const [charged, setCharged] = useState<CardAmounts | null>(null);
  const { step, charge, cancel } = useCharge(props, {
    logName: 'KeyedInPayment',
    unknownError: 'payments.keyedIn.unexpectedError',
  });

  const remainingCents = toCents(remainingAmount);
  const baseCents = Math.min(parseDollarInputToCents(text), remainingCents);
  const amounts =
    charged ??
    computeCardAmounts({ baseCents, method: PAYMENT_METHODS.KEYED_IN, feeConfig, includeServiceFee });
  const hasAmount = baseCents > 0;

  const changeAmount = (next: string) => {
    setText(next);
    // The card field is shown with an amount only, and takes the card along when it goes.
    if (parseDollarInputToCents(next) === 0) setIsCardComplete(false);
  };

  const start = async () => {
    setIsConfirming(false);
    await charge((attempt) =>
      executeKeyedInPaymentFlow({
        charge: attempt,
        activeRestaurant,
        cachedMerchant: merchant,
        currentStripeAccountId: stripeAccountId,
        setStripeAccountId,
        publishableKey,
        feeConfig,
        includeServiceFee,
        amounts,
        isPartialPayment: baseCents < remainingCents,
        onAmounts: setCharged,
        onConfirming: () => setIsConfirming(true),
      }),
    );
    setCharged(null);
  };

  const isBusy = step !== null;
  return (
    <TenderFrame
      icon="keypad-outline"
      title={t('payments.keyedIn.title')}
      width={620}
      onClose={() => void cancel()}
    >
      <KeyboardAvoidingView behavior="padding" style={styles.shrink}>
        <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.body}>
          <AmountField
            text={text}
            onChangeText={changeAmount}
            remaining={formatCentsToInputValue(remainingCents)}
            disabled={isBusy}
          />
          {hasAmount ? (
            <>
              <ChargeSummary amounts={amounts} remainingCents={remainingCents - baseCents} />
              <View style={styles.card}>
                <Text style={styles.label}>{t('payments.keyedIn.enterCardDetails')}</Text>
                <CardField onChange={setIsCardComplete} disabled={isBusy} />
              </View>
            </>
          ) : null}
        </ScrollView>
        {/* Where the charge button stood is nothing to press: the second tap of a double one must not cancel. */}
        <View style={styles.footer}>
          {isBusy ? (
            <>
              <Button
                label={t('payments.keyedIn.cancelTransaction')}
                look="ghost"
                busy={step === 'cancelling'}
                onPress={() => void cancel()}
                style={styles.cancel}
              />
              <View style={[styles.line, styles.progress]}>
                <ActivityIndicator color={Colors.primary} />
                <Text accessibilityLiveRegion="polite" style={styles.progressText}>
                  {t(
                    isConfirming ? 'payments.keyedIn.confirmingSecurely' : 'payments.keyedIn.creatingIntent',
                  )}
                </Text>
              </View>
            </>
          ) : (
            <>
              <View style={styles.line}>
                <Text style={styles.prompt}>{t('payments.keyedIn.enterAmountPrompt')}</Text>
              </View>
              <Button
                label={t('payments.keyedIn.processPaymentAmount', {
                  amount: formatCentsToInputValue(amounts.totalCents),
                })}
                icon="lock-closed"
                size="large"
                disabled={!hasAmount || !isCardComplete}
                onPress={() => void start()}
                style={styles.charge}
              />
            </>
          )}
        </View>
      </KeyboardAvoidingView>
    </TenderFrame>
  );
}

const styles = StyleSheet.create({
  shrink: { flexShrink: 1 },
  body: { gap: Spacing.md, padding: Spacing.lg, paddingBottom: Spacing.md },
  card: { gap: Spacing.sm },
  label: { fontSize: FontSizes.sm, fontWeight: '600', color: Colors.gray700 },
  footer: { gap: Spacing.sm, paddingHorizontal: Spacing.lg, paddingBottom: Spacing.lg },
  line: {
    minHeight: 50,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: Spacing.sm + 4,
  },
  prompt: { fontSize: FontSizes.md, color: Colors.gray500 },
  charge: { minHeight: 64 },
  cancel: { borderWidth: 1.5, borderColor: Colors.primary },
  progress: { minHeight: 64, borderRadius: BorderRadius.lg, backgroundColor: Colors.gray50 },
  progressText: { fontSize: FontSizes.lg, fontWeight: '700', color: Colors.gray900 },
});
