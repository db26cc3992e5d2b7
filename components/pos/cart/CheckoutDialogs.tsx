import { useEffect } from 'react';
import { tellNotPayable } from '../../../app/services/checkout/paying/collectPayment';
import { isCancelled, isPaid } from '../../../app/services/orders/statusRules';
import { useOrderStore } from '../../../app/store/useOrderStore';
import ChangeDueModal from '../../payments/ChangeDueModal';
import PaymentModal from '../../payments/PaymentModal';
import { CancelOrderDialog } from './CancelOrderDialog';
import type { Checkout } from './useCheckout';
import { toReaderCart } from './useReaderScreen';

export default function CheckoutDialogs({ checkout }: { checkout: Checkout }) {
  const { sale, changeDue } = checkout;
  // What another register makes of an order that was taken back.
  const present = useOrderStore((book) => book.ordersById.get(Number(sale?.restoredOrderId)));
  const isOver = present && (isPaid(present) || isCancelled(present));
  useEffect(() => {
    if (present && !isOver) checkout.follow(present);
  }, [checkout, present, isOver]);
  const callOff = () => {
    checkout.closePayment();
    if (present) tellNotPayable(present);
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
      {changeDue ? <ChangeDueModal visible summary={changeDue} onClose={checkout.closeChangeDue} /> : null}
      {checkout.isCancelling ? (
        <CancelOrderDialog onCancelled={checkout.onNextGuest} onClose={checkout.closeCancelling} />
      ) : null}
    </>
  );
}
