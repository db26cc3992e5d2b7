import { useEffect, useLayoutEffect, useState } from 'react';
import { useStore } from 'zustand';
import { useTerminal } from '../../app/context/TerminalContext';
import { useI18n } from '../../app/i18n/I18nContext';
import { holdBackLeftCash } from '../../app/services/checkout/paying/leftCash';
import { beginPayment } from '../../app/services/payments/openIntents';
import { ConfirmModal } from '../ConfirmModal';
import CardPaymentModal from './CardPaymentModal';
import CashPaymentModal from './CashPaymentModal';
import { isCashAllowedForFulfillment } from './cashRules';
import { describeCard } from './dialog/cards';
import { Payment } from './dialog/payment';
import { PaymentPanel } from './dialog/PaymentPanel';
import { includesServiceFee, sumUp } from './dialog/paymentSums';
import type { PaymentModalProps } from './dialog/types';
import KeyedInPaymentModal from './KeyedInPaymentModal';

/** @public Named here for other programs. */
export type { PayLaterRequest, PaymentCompletion, PaymentModalProps } from './dialog/types';

/** Collects the payment for one order in any mix of cash and cards. Each opening starts without tenders. */
export default function PaymentModal({ visible, ...props }: PaymentModalProps) {
  return visible ? <PaymentDialog {...props} /> : null;
}

type DialogProps = Omit<PaymentModalProps, 'visible'>;

function usePayment({ totalAmount, ...host }: DialogProps): Payment {
  const { hasReaderScreen, clearReaderDisplay } = useTerminal();
  const [payment] = useState(() => new Payment(totalAmount, host));
  useLayoutEffect(() => payment.follow(totalAmount, host));
  // Whichever way the dialog ends, no card stays charged for nothing.
  useEffect(beginPayment, []);
  // Nor does cash that was booked without an answer go back to the guest, or to the next one.
  useEffect(holdBackLeftCash, []);
  // And no customer reads what the one before had.
  useEffect(
    () => (hasReaderScreen ? () => void clearReaderDisplay() : undefined),
    [hasReaderScreen, clearReaderDisplay],
  );
  return payment;
}

function PaymentDialog(props: DialogProps) {
  const { fulfillmentType = 'pickup', readerCart = null, tipEligibleAmountCents = null } = props;
  const { t } = useI18n();
  const payment = usePayment(props);
  const state = useStore(payment.store);
  const { tenders } = state;
  const sums = sumUp(tenders, state.totalAmount);
  const offersCash = isCashAllowedForFulfillment(fulfillmentType);
  const opened = state.opened === 'cash' && !offersCash ? null : state.opened;
  const isFirst = tenders.length === 0;
  const isCalledOff = props.onCalledOff !== undefined;

  const tenderProps = {
    visible: true,
    isCalledOff,
    onClose: payment.back,
    remainingAmount: sums.remainingAmount,
    onPaymentSuccess: payment.take,
  };
  const cardProps = {
    ...tenderProps,
    includeServiceFee: includesServiceFee(tenders),
    updateActiveIntent: payment.updateActiveIntent,
    cancelActiveIntent: payment.cancelActiveIntent,
  };
  return (
    <>
      <PaymentPanel
        visible={opened === null}
        payment={payment}
        state={state}
        sums={sums}
        isCalledOff={isCalledOff}
        offersCash={offersCash}
        isRecorded={props.isRecorded}
        offersPayLater={Boolean(props.onPayLater) && isFirst}
      />
      {opened === 'cash' ? <CashPaymentModal {...tenderProps} /> : null}
      {opened === 'card' ? (
        <CardPaymentModal
          {...cardProps}
          readerCart={isFirst ? readerCart : null}
          tipEligibleAmountCents={isFirst ? tipEligibleAmountCents : null}
          skipTipping={sums.totalTipCents > 0}
        />
      ) : null}
      {opened === 'keyed-in' ? <KeyedInPaymentModal {...cardProps} /> : null}
      <ConfirmModal
        visible={state.question !== null}
        title={t('payment.giveBackTitle')}
        message={t(isCalledOff ? 'payment.giveBackOnlyText' : 'payment.giveBackText', {
          payments: (state.question?.cards ?? []).map(describeCard).join(', '),
        })}
        confirmText={t('payment.giveBack')}
        cancelText={t('payment.keep')}
        iconName="card-outline"
        onConfirm={payment.giveBack}
        onCancel={payment.keepCards}
      />
      <ConfirmModal
        visible={opened === 'pay-later'}
        title={t('payments.payLater')}
        message={t('payments.payLaterConfirmMessage', { amount: state.totalAmount.toFixed(2) })}
        confirmText={t('payments.saveOrder')}
        cancelText={t('common.cancel')}
        isDestructive={false}
        iconName="time-outline"
        onConfirm={payment.payLater}
        onCancel={payment.back}
      />
    </>
  );
}
