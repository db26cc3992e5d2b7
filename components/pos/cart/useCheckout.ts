import { useState } from 'react';
import { useI18n } from '../../../app/i18n/I18nContext';
import { backendOrderOf, isCartOrderOpen } from '../../../app/services/checkout/cartOrder';
import { executeConfirmPayment } from '../../../app/services/checkout/confirmPayment';
import type { FlowHost } from '../../../app/services/checkout/flow';
import { showCartAlert } from '../../../app/services/checkout/notices';
import { executePayLaterOrder } from '../../../app/services/checkout/payLater';
import { executeSaveOrder } from '../../../app/services/checkout/saveOrder';
import { settleCart } from '../../../app/services/payments/openIntents';
import { hideErrorToast } from '../../../app/store/toasts';
import { useCartStore } from '../../../app/store/useCartStore';
import { useOfflineStore } from '../../../app/store/useOfflineStore';
import { useOrderStore } from '../../../app/store/useOrderStore';
import type { ChangeDueSummary } from '../../payments/cashRules';
import type { PaymentCompletion } from '../../payments/PaymentModal';
import { type Cure, findObstacle, findTableObstacle, type Obstacle } from './chargeChecks';
import type { CustomerDialogs } from './useCustomerDialogs';
import type { CurrentOrder } from './useOrder';

type HostCallbacks = Pick<FlowHost, 'onClearCart' | 'onOrderComplete' | 'onClearRestoredOrder'>;

/** What can be done with the order, one thing at a time. */
export function useCheckout(
  order: CurrentOrder,
  callbacks: HostCallbacks,
  customer: CustomerDialogs,
  focusTable: () => void,
) {
  const { t } = useI18n();
  const enqueueOrder = useOfflineStore((outbox) => outbox.enqueueOrder);
  const setFinalizingOrder = useOrderStore((book) => book.setFinalizingOrder);
  const setSelectedCustomer = useCartStore((cart) => cart.setSelectedCustomer);
  const [isSaving, setIsSaving] = useState(false);
  // What the payment has to wait for.
  const [waitingText, setWaitingText] = useState<'payment.settling' | 'common.loading' | null>(null);
  // The order as it was when its payment began. That is what the guest pays and what is recorded.
  const [sale, setSale] = useState<CurrentOrder | null>(null);
  const [isSaleOutdated, setSaleOutdated] = useState(false);
  const [changeDue, setChangeDue] = useState<ChangeDueSummary | null>(null);
  const [isCancelling, setIsCancelling] = useState(false);

  if (isSaleOutdated) {
    setSaleOutdated(false);
    setSale(order);
  }

  const host: FlowHost = {
    ...callbacks,
    t,
    enqueueOrder,
    setFinalizingOrder,
    setIsSaving,
    setShowPaymentModal: (isShown) => setSale(isShown ? order : null),
    setChangeDueSummary: setChangeDue,
    onCustomerChange: setSelectedCustomer,
    onOrderChanged: () => setSaleOutdated(true),
    resetCustomerSearch: customer.resetCustomerSearch,
  };

  const cures: Record<Cure, () => void> = {
    table: focusTable,
    customer: customer.editCustomer,
    address: customer.addAddress,
    time: customer.openTime,
  };
  const isRefused = (obstacle: Obstacle | null) => {
    if (!obstacle) return false;
    showCartAlert(t(obstacle.title), t(obstacle.text));
    if (obstacle.cure) cures[obstacle.cure]();
    return true;
  };
  const isOrderOpen = async () => {
    setWaitingText('common.loading');
    const isOpen = await isCartOrderOpen(order);
    setWaitingText(null);
    return isOpen;
  };
  const charge = async () => {
    if (isRefused(findObstacle(order))) return;
    hideErrorToast();
    // Only a cart that was charged before may hold a card payment.
    const isCharged = useCartStore.getState().orderKey !== null;
    const isFree = !isCharged || (await settleCart(() => setWaitingText('payment.settling')));
    if (isFree && (!backendOrderOf(order) || (await isOrderOpen()))) setSale(order);
    setWaitingText(null);
  };
  const save = async () => {
    // A cart may be saved without a table, but not with one that would get lost.
    const hasTable = order.tableNumber.trim() !== '';
    if (hasTable && isRefused(findTableObstacle(order))) return;
    if (!backendOrderOf(order) || (await isOrderOpen())) await executeSaveOrder({ ...order, ...host });
  };

  return {
    isSaving,
    waitingText,
    sale,
    changeDue,
    isCancelling,
    hasDialog: sale !== null || changeDue !== null || isCancelling,
    charge: () => void charge(),
    save: () => void save(),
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
