import type { Id } from '../../../app/data/types';
import ChangeDueModal from '../../payments/ChangeDueModal';
import PaymentModal from '../../payments/PaymentModal';
import { CancelOrderDialog } from './CancelOrderDialog';
import type { Checkout } from './useCheckout';
import { toReaderCart } from './useReaderScreen';

interface CheckoutDialogsProps {
  checkout: Checkout;
  restoredOrderId: Id | null;
  onEmptyCart: () => void;
}

export default function CheckoutDialogs({ checkout, restoredOrderId, onEmptyCart }: CheckoutDialogsProps) {
  const { sale, changeDue } = checkout;
  return (
    <>
      {sale ? (
        <PaymentModal
          visible
          totalAmount={sale.total}
          fulfillmentType={sale.orderType}
          readerCart={toReaderCart(sale)}
          tipEligibleAmountCents={sale.subTotalCents}
          onClose={checkout.closePayment}
          onPaymentComplete={(completion) => checkout.confirmPayment(sale, completion)}
          onPayLater={() => checkout.payLater(sale)}
        />
      ) : null}
      {changeDue ? <ChangeDueModal visible summary={changeDue} onClose={checkout.closeChangeDue} /> : null}
      {checkout.isCancelling ? (
        <CancelOrderDialog
          restoredOrderId={restoredOrderId}
          onEmptyCart={onEmptyCart}
          onClose={checkout.closeCancelling}
        />
      ) : null}
    </>
  );
}
