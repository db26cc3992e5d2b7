import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useStripe } from '../../app/context/StripeContext';
import { useTerminal } from '../../app/context/TerminalContext';
import { useI18n } from '../../app/i18n/I18nContext';
import { useTenantScope } from '../../app/providers/TenantScope';
import { formatMoneyCents, toCents } from '../../app/shared/formatters';
import { PAYMENT_METHODS } from '../../app/shared/vocab';
import { showToast } from '../../app/store/toasts';
import type { TranslationKey } from '../../locales/types';
import type { ReaderCart } from '../../services/terminal/displayCart';
import { Spacing } from '../theme';
import { Button } from '../ui/Button';
import { useIsLow } from '../ui/useIsLow';
import { type CardAmounts, computeCardAmounts } from './tenders/cardAmounts';
import type { CardTenderDialogProps } from './tenders/props';
import { ReaderAmount, ReaderBadge, ReaderStatus } from './tenders/ReaderViews';
import { TenderFrame } from './tenders/TenderFrame';
import { runTerminalChargeFlow } from './tenders/terminalCharge';
import { useCharge } from './tenders/useCharge';

interface CardPaymentModalProps extends CardTenderDialogProps {
  /** Fills the customer's screen on the reader. */
  readerCart?: ReaderCart | null;
  tipEligibleAmountCents?: number | null;
  skipTipping?: boolean;
}

/** Charges all that is owed on the connected card reader. */
export default function CardPaymentModal({ visible, ...props }: CardPaymentModalProps) {
  const { activeRestaurant } = useTenantScope();
  return visible && activeRestaurant ? <ReaderDialog {...props} /> : null;
}

function ReaderDialog(props: Omit<CardPaymentModalProps, 'visible'>) {
  const {
    remainingAmount,
    includeServiceFee,
    readerCart,
    tipEligibleAmountCents,
    skipTipping = false,
  } = props;
  const { t } = useI18n();
  const isLow = useIsLow();
  const { businessId, locationId, feeConfig } = useTenantScope();
  const { merchant, stripeAccountId } = useStripe();
  const reader = useTerminal();
  const [status, setStatus] = useState<TranslationKey>('payments.card.preparingReader');
  /** What the running charge takes, whatever becomes of the order meanwhile. */
  const [charged, setCharged] = useState<CardAmounts | null>(null);
  const { step, failure, charge, cancel } = useCharge(props, {
    logName: 'CardPaymentModal',
    unknownError: 'payments.errors.unknownRetry',
  });

  const amounts =
    charged ??
    computeCardAmounts({
      baseCents: toCents(remainingAmount),
      method: PAYMENT_METHODS.CARD_PRESENT,
      feeConfig,
      includeServiceFee,
    });
  const asksForTip = reader.supportsReaderTipping && !skipTipping;

  const start = async () => {
    if (!businessId) {
      showToast('error', t('payments.card.missingBusinessTitle'), t('payments.card.missingBusinessMessage'));
      return;
    }
    setStatus('payments.card.creatingIntent');
    setCharged(amounts);
    await charge((attempt) =>
      runTerminalChargeFlow({
        charge: attempt,
        amounts,
        businessId,
        locationId,
        merchant,
        stripeAccountId,
        reader,
        readerCart,
        tipEligibleAmountCents,
        skipTipping,
        onStep: setStatus,
        collectStep: asksForTip ? 'payments.card.tipAndTapReader' : 'payments.card.tapInsertSwipeReader',
      }),
    );
    setCharged(null);
  };

  const stopReader = async () => {
    await reader.cancelCollectPaymentMethod().catch(() => {});
    if (reader.hasReaderScreen) await reader.clearReaderDisplay().catch(() => {});
  };
  const leave = () => void cancel(stopReader);

  const isBusy = step !== null;
  const isConnected = reader.connectionStatus === 'connected';
  const amount = formatMoneyCents(amounts.totalCents, '');
  return (
    <TenderFrame
      icon="card-outline"
      title={t('payments.card.title')}
      width={isLow ? 760 : 560}
      isCalledOff={props.isCalledOff}
      onClose={leave}
    >
      <ScrollView contentContainerStyle={[styles.body, isLow && styles.lowBody]}>
        <ReaderBadge reader={isConnected ? reader.connectedReader : null} />
        <ReaderAmount amounts={amounts} asksForTip={asksForTip && isConnected} />
        <ReaderStatus
          isBusy={isBusy}
          isConnected={isConnected}
          step={status}
          paymentStatus={reader.paymentStatus}
          asksForTip={asksForTip}
          message={reader.terminalDisplayMessage}
          failure={failure}
        />
      </ScrollView>
      <View style={styles.footer}>
        <Button
          label={t('payments.card.chargeOnTerminal', { amount })}
          icon="card"
          size="large"
          look={isBusy ? 'secondary' : 'primary'}
          busy={isBusy}
          disabled={!isConnected}
          onPress={() => void start()}
          style={styles.charge}
        />
        <Button
          label={t('payments.card.cancelPayment')}
          look="ghost"
          busy={step === 'cancelling'}
          onPress={leave}
        />
      </View>
    </TenderFrame>
  );
}

const styles = StyleSheet.create({
  body: { gap: Spacing.md, padding: Spacing.lg, paddingBottom: Spacing.md },
  lowBody: { gap: Spacing.sm, paddingTop: Spacing.md },
  footer: { gap: Spacing.xs, paddingHorizontal: Spacing.lg, paddingBottom: Spacing.md },
  charge: { minHeight: 64 },
});
