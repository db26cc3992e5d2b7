import { useState } from 'react';
import { useI18n } from '../../../app/i18n/I18nContext';
import { useCartStore } from '../../../app/store/useCartStore';
import { useOfflineStore } from '../../../app/store/useOfflineStore';
import { useOrderStore } from '../../../app/store/useOrderStore';
import type { ChangeDueSummary } from '../../payments/cashRules';
import type { PaymentCompletion } from '../../payments/PaymentModal';
import { executeConfirmPayment } from '../checkout/confirmPayment';
import { showCartAlert } from '../checkout/notices';
import { executePayLaterOrder } from '../checkout/payLater';
import { executeSaveOrder } from '../checkout/saveOrder';
import type { FlowHost } from '../checkout/types';
import { findObstacle } from './chargeChecks';
import type { CustomerDialogs } from './useCustomerDialogs';
import type { CurrentOrder } from './useOrder';

type HostCallbacks = Pick<FlowHost, 'onClearCart' | 'onOrderComplete' | 'onClearRestoredOrder'>;

/** What can be done with the order, one thing at a time. */
export function useCheckout(order: CurrentOrder, callbacks: HostCallbacks, customer: CustomerDialogs) {
  const { t } = useI18n();
  const enqueueOrder = useOfflineStore((outbox) => outbox.enqueueOrder);
  const setFinalizingOrder = useOrderStore((book) => book.setFinalizingOrder);
  const setSelectedCustomer = useCartStore((cart) => cart.setSelectedCustomer);
  const [isSaving, setIsSaving] = useState(false);
  // The order as it was when its payment began. That is what the guest pays and what is recorded.
  const [sale, setSale] = useState<CurrentOrder | null>(null);
  const [changeDue, setChangeDue] = useState<ChangeDueSummary | null>(null);
  const [isCancelling, setIsCancelling] = useState(false);

  const host: FlowHost = {
    ...callbacks,
    t,
    enqueueOrder,
    setFinalizingOrder,
    setIsSaving,
    setShowPaymentModal: (isShown) => setSale(isShown ? order : null),
    setChangeDueSummary: setChangeDue,
    onCustomerChange: setSelectedCustomer,
    resetCustomerSearch: customer.resetCustomerSearch,
  };

  const charge = () => {
    const obstacle = findObstacle(order);
    if (!obstacle) {
      setSale(order);
      return;
    }
    showCartAlert(t(obstacle.title), t(obstacle.text));
    if (obstacle.cure === 'customer') customer.editCustomer();
    if (obstacle.cure === 'address') customer.addAddress();
  };

  return {
    isSaving,
    sale,
    changeDue,
    isCancelling,
    charge,
    save: () => void executeSaveOrder({ ...order, ...host }),
    cancel: () => setIsCancelling(order.cartItems.length > 0 || order.restoredOrderId !== null),
    closePayment: () => setSale(null),
    closeChangeDue: () => setChangeDue(null),
    closeCancelling: () => setIsCancelling(false),
    confirmPayment: (sold: CurrentOrder, paymentData: PaymentCompletion) =>
      executeConfirmPayment({ ...sold, ...host, paymentData }),
    payLater: (sold: CurrentOrder) => executePayLaterOrder({ ...sold, ...host }),
  };
}

export type Checkout = ReturnType<typeof useCheckout>;
