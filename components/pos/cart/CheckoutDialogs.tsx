import { useEffect, useState } from 'react';
import { useI18n } from '../../../app/i18n/I18nContext';
import { reviewCartOrder } from '../../../app/services/checkout/changedOrder';
import { tellNotPayable } from '../../../app/services/checkout/paying/collectPayment';
import { isCancelled, isPaid } from '../../../app/services/orders/statusRules';
import { useOrderStore } from '../../../app/store/useOrderStore';
import ChangeDueModal from '../../payments/ChangeDueModal';
import PaymentModal from '../../payments/PaymentModal';
import { BusyOverlay } from './BusyOverlay';
import { CancelOrderDialog } from './CancelOrderDialog';
import type { Checkout } from './useCheckout';
import { toReaderCart } from './useReaderScreen';

export default function CheckoutDialogs({ checkout }: { checkout: Checkout }) {
  const { t } = useI18n();
  const { sale, changeDue } = checkout;
  const [isReviewing, setIsReviewing] = useState(false);
  // What another register makes of an order that was taken back.
  const present = useOrderStore((book) => book.ordersById.get(Number(sale?.restoredOrderId)));
  const isOver = present && (isPaid(present) || isCancelled(present));
  useEffect(() => {
    if (present && !isOver) checkout.follow(present);
  }, [checkout, present, isOver]);
  const callOff = async () => {
    checkout.closePayment();
    if (!sale || !present) return;
    setIsReviewing(true);
    // What was added here goes on as an order of its own.
    if (await reviewCartOrder(sale)) tellNotPayable(present);
    setIsReviewing(false);
  };
  return (
    <>
      {sale ? (
        <PaymentModal
          visible
          totalAmount={sale.total}
          fulfillmentType={sale.fulfillmentType}
          isRecorded={Boolean(sale.restoredOrderId)}
          readerCart={toReaderCart(sale)}
          tipEligibleAmountCents={sale.subTotalCents}
          onClose={checkout.closePayment}
          onCalledOff={isOver ? callOff : undefined}
          onPaymentComplete={({ payments }) => checkout.confirmPayment(sale, payments)}
          onPayLater={() => checkout.payLater(sale)}
        />
      ) : null}
      {isReviewing ? <BusyOverlay isBrief text={t('common.loading')} /> : null}
      {changeDue ? <ChangeDueModal visible summary={changeDue} onClose={checkout.closeChangeDue} /> : null}
      {checkout.isCancelling ? (
        <CancelOrderDialog onCancelled={checkout.onNextGuest} onClose={checkout.closeCancelling} />
      ) : null}
    </>
  );
}
