import { useState } from 'react';
import { useI18n } from '../../../app/i18n/I18nContext';
import { reviewCartOrder, takeUpNews } from '../../../app/services/checkout/changedOrder';
import { showCartAlert } from '../../../app/services/checkout/notices';
import { executeConfirmPayment } from '../../../app/services/checkout/paying/confirmPayment';
import type { ChangeDueSummary, PaymentEntry } from '../../../app/services/checkout/paying/entries';
import { type CartOrder, takeOrder } from '../../../app/services/checkout/placing/cartOrder';
import { executePayLaterOrder, executeSaveOrder } from '../../../app/services/checkout/placing/saveOrder';
import { tellFailure } from '../../../app/services/failure';
import type { OrderView } from '../../../app/services/orders/types';
import { settleCart } from '../../../app/services/payments/openIntents';
import { useCartStore } from '../../../app/store/cart/store';
import type { ToppingLookup } from '../../../app/store/cart/types';
import { hideErrorToast } from '../../../app/store/toasts';
import { shieldNextOrder } from '../../ui/TapGuard';
import { isLineJustBuilt } from '../modifiers/builtLine';
import { type Cure, findObstacle, findTableObstacle, type Obstacle } from './chargeChecks';

interface Counter {
  getToppingById: ToppingLookup;
  /** Lead to where missing data can be entered. */
  cures: Record<Cure, () => void>;
  /** The order has left the counter. */
  onNextGuest: () => void;
}

type BusyText = 'pos.cart.savingOrder' | 'payment.settling' | 'common.loading';

/** What can be done with the order, one thing at a time. */
export function useCheckout({ getToppingById, cures, onNextGuest: makeRoom }: Counter) {
  const { t } = useI18n();
  const [busyText, setBusyText] = useState<BusyText | null>(null);
  // The order as it was when its payment began. That is what the guest pays and what is recorded.
  const [sale, setSale] = useState<CartOrder | null>(null);
  const [changeDue, setChangeDue] = useState<ChangeDueSummary | null>(null);
  const [isCancelling, setIsCancelling] = useState(false);

  const onNextGuest = () => {
    shieldNextOrder();
    makeRoom();
  };
  const isRefused = (obstacle: Obstacle | null) => {
    if (!obstacle) return false;
    showCartAlert(t(obstacle.title), t(obstacle.text));
    if (obstacle.cure) cures[obstacle.cure]();
    return true;
  };
  const run = async (work: (order: CartOrder) => Promise<void>, order = takeOrder(getToppingById)) => {
    try {
      await work(order);
    } catch (error) {
      tellFailure(t('common.error'), error);
    } finally {
      setBusyText(null);
    }
  };

  const charge = async (order: CartOrder) => {
    if (isRefused(findObstacle(order))) return;
    hideErrorToast();
    // A new cart is known here only, so its guest pays at once.
    const isNew = !order.restoredOrderId && !useCartStore.getState().orderKey;
    const mayBePaid =
      isNew ||
      ((await settleCart(() => setBusyText('payment.settling'))) &&
        (await reviewCartOrder(order, () => setBusyText('common.loading'))));
    if (mayBePaid) setSale(order);
  };
  const save = async (order: CartOrder) => {
    // A cart may be saved without a table, but not with one that would get lost.
    const hasTable = order.tableNumber.trim() !== '';
    if (hasTable && isRefused(findTableObstacle(order))) return;
    setBusyText('pos.cart.savingOrder');
    if ((await reviewCartOrder(order)) && (await executeSaveOrder(order))) onNextGuest();
  };
  const payLater = async (order: CartOrder) => {
    setBusyText('pos.cart.savingOrder');
    if (await executePayLaterOrder(order)) onNextGuest();
  };

  const chargeAnew = () => setSale(takeOrder(getToppingById));

  return {
    busyText,
    sale,
    changeDue,
    isCancelling,
    hasDialog: sale !== null || changeDue !== null || isCancelling,
    charge: () => void run(charge),
    save: () => {
      // It lies beneath "Save & Add", whose second tap would park half an order.
      if (!isLineJustBuilt()) void run(save);
    },
    payLater: (order: CartOrder) => void run(payLater, order),
    confirmPayment: (order: CartOrder, payments: readonly PaymentEntry[]) =>
      executeConfirmPayment({
        order,
        payments,
        onPaid: (summary) => {
          setSale(null);
          setChangeDue(summary);
          // "Done / Next Order" may lie where this tap was, and guards the dishes once it is pressed itself.
          if (summary) makeRoom();
          else onNextGuest();
        },
        onOrderChanged: chargeAnew,
      }),
    /** Takes over what another register has made of the order that is being paid. */
    follow: (order: OrderView) => {
      if (sale && takeUpNews(order, sale)) chargeAnew();
    },
    cancel: () => {
      const { items, restoredOrderId } = takeOrder(getToppingById);
      setIsCancelling(items.length > 0 || restoredOrderId !== null);
    },
    closePayment: () => setSale(null),
    closeChangeDue: () => {
      shieldNextOrder();
      setChangeDue(null);
    },
    closeCancelling: () => setIsCancelling(false),
    onNextGuest,
  };
}

export type Checkout = ReturnType<typeof useCheckout>;
