import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useI18n } from '../../../app/i18n/I18nContext';
import { BorderRadius, Colors, FontSizes, Spacing } from '../../theme';
import { AppModal } from '../../ui/AppModal';
import { Button } from '../../ui/Button';
import { FollowUpButton } from '../../ui/FollowUpButton';
import { Notice } from '../../ui/Notice';
import { formatCentsToInputValue } from '../cashRules';
import { AmountsHeader } from './AmountsHeader';
import { describeCard } from './cards';
import { MethodTiles } from './MethodTiles';
import type { Payment, PaymentState } from './payment';
import type { PaymentSums } from './paymentSums';
import { TenderCards } from './TenderCards';

interface PaymentPanelProps {
  visible: boolean;
  payment: Payment;
  state: PaymentState;
  sums: PaymentSums;
  /** There is nothing to collect any more; what is listed goes back to the guest. */
  isCalledOff: boolean;
  offersCash: boolean;
  isRecorded?: boolean;
  offersPayLater: boolean;
}

/** What was taken, what is due and how to pay it. */
export function PaymentPanel({
  visible,
  payment,
  state,
  sums,
  isCalledOff,
  offersCash,
  isRecorded,
  offersPayLater,
}: PaymentPanelProps) {
  const { t } = useI18n();
  const isBusy = state.step !== null;
  return (
    <AppModal visible={visible} onRequestClose={payment.close} width={940} testID="payment">
      <AmountsHeader
        totalAmount={state.totalAmount}
        remainingAmount={sums.remainingAmount}
        isBusy={isBusy}
        onClose={payment.close}
      />
      <ScrollView contentContainerStyle={styles.body} bounces={false}>
        <TenderCards state={state} onRemove={payment.remove} />
        {state.begun ? (
          <Notice tone="warning" text={t('payment.begunHeld', { payment: describeCard(state.begun) })}>
            <Button
              label={t('common.retry')}
              look="outline"
              size="small"
              disabled={isBusy}
              onPress={() => void payment.releaseBegun()}
            />
          </Notice>
        ) : null}
        {isCalledOff && !isBusy ? <Notice tone="warning" text={t('payment.calledOff')} /> : null}
        {sums.remainingAmount > 0 && !isCalledOff ? (
          <MethodTiles
            offersCash={offersCash}
            isRecorded={isRecorded}
            isBusy={isBusy}
            onOpen={(method) => payment.open(method)}
          />
        ) : null}
        <Summaries sums={sums} />
      </ScrollView>
      <View style={styles.footer}>
        {offersPayLater ? (
          <Button
            label={t('payments.payLater')}
            look="outline"
            icon="time-outline"
            size="large"
            disabled={isBusy}
            onPress={() => payment.open('pay-later')}
            style={styles.payLater}
          />
        ) : null}
        <CompleteButton step={state.step} sums={sums} onPress={() => void payment.complete()} />
      </View>
    </AppModal>
  );
}

function Summaries({ sums }: { sums: PaymentSums }) {
  const { t } = useI18n();
  const { cashReceivedCents, cashChangeCents, totalTipCents, totalChargedCents } = sums;
  const cash = t('payments.cash.changeSummaryBanner', {
    received: formatCentsToInputValue(cashReceivedCents),
    change: formatCentsToInputValue(cashChangeCents),
  });
  const tip = t('payments.card.tipSummaryBanner', {
    tip: formatCentsToInputValue(totalTipCents),
    total: formatCentsToInputValue(totalChargedCents),
  });
  return (
    <>
      {cashChangeCents > 0 ? <Text style={[styles.banner, styles.change]}>{cash}</Text> : null}
      {totalTipCents > 0 ? <Text style={styles.banner}>{tip}</Text> : null}
    </>
  );
}

interface CompleteButtonProps {
  step: PaymentState['step'];
  sums: PaymentSums;
  onPress: () => void;
}

function CompleteButton({ step, sums: { isReady, remainingAmount }, onPress }: CompleteButtonProps) {
  const { t } = useI18n();
  const label = () => {
    if (step === 'completing') return t('payments.processing');
    if (step === 'releasing') return t('payment.releasing');
    if (isReady) return t('payments.processPayment');
    return t('payments.addPaymentRemaining', { amount: remainingAmount.toFixed(2) });
  };
  return (
    <FollowUpButton
      label={label()}
      icon={isReady ? 'checkmark-circle' : undefined}
      size="large"
      busy={step !== null}
      disabled={!isReady}
      onPress={onPress}
      style={styles.complete}
    />
  );
}

const styles = StyleSheet.create({
  body: { gap: Spacing.md, padding: Spacing.lg },
  banner: {
    paddingVertical: Spacing.md,
    paddingHorizontal: Spacing.md,
    overflow: 'hidden',
    borderRadius: BorderRadius.lg,
    fontSize: FontSizes.xl,
    fontWeight: '700',
    textAlign: 'center',
    color: '#1E40AF',
    backgroundColor: Colors.infoLight,
  },
  change: { color: '#065F46', backgroundColor: Colors.successLight },
  footer: {
    flexDirection: 'row',
    gap: Spacing.md,
    paddingVertical: Spacing.md,
    paddingHorizontal: Spacing.lg,
    borderTopWidth: 1,
    borderTopColor: Colors.borderLight,
  },
  payLater: { minHeight: 68 },
  complete: { flex: 1, minHeight: 68 },
});
