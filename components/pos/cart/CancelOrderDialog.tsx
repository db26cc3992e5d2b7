import { useState } from 'react';
import { useI18n } from '../../../app/i18n/I18nContext';
import {
  cancelRestoredOrderInBackground,
  takeOut,
  tellNotCancelled,
} from '../../../app/services/checkout/takingBack/cancelOrder';
import { isPaid } from '../../../app/services/orders/statusRules';
import { orderService } from '../../../app/services/OrderService';
import { ORDER_STATUSES } from '../../../app/shared/vocab';
import { useCartStore } from '../../../app/store/cart/store';
import { useOrderStore } from '../../../app/store/useOrderStore';
import { AdminPasswordDialog } from '../../AdminPasswordDialog';
import { ConfirmModal } from '../../ConfirmModal';
import { BusyOverlay } from './BusyOverlay';

interface CancelOrderDialogProps {
  onCancelled: () => void;
  onClose: () => void;
}

/** Gives up the cart; and the order that it was taken back from, where that is allowed. */
export function CancelOrderDialog({ onCancelled, onClose }: CancelOrderDialogProps) {
  const { t } = useI18n();
  const restoredOrderId = useOrderStore((book) => book.restoredOrderId);
  const [step, setStep] = useState<'asking' | 'working' | { lockedOrder: number }>('asking');

  const finish = () => {
    void takeOut(useCartStore.getState().clearCart);
    onCancelled();
    onClose();
  };
  const cancelOrder = async () => {
    setStep('working');
    await cancelRestoredOrderInBackground(restoredOrderId);
    finish();
  };
  /** An order that the kitchen knows needs the same leave here as in the list of orders. */
  const confirm = async () => {
    if (!restoredOrderId) {
      finish();
      return;
    }
    setStep('working');
    try {
      const order = await orderService.getOrderById(restoredOrderId);
      const isFree = !order || order.status === ORDER_STATUSES.ABANDONED || isPaid(order);
      if (isFree) await cancelOrder();
      else setStep({ lockedOrder: order.orderNumber });
    } catch (error) {
      tellNotCancelled(restoredOrderId, error);
      finish();
    }
  };

  if (step === 'working') return <BusyOverlay isBrief text={t('common.loading')} />;
  if (step !== 'asking') {
    return (
      <AdminPasswordDialog
        prompt={t('orders.detail.adminPromptCancel', { id: step.lockedOrder })}
        confirmLabel={t('pos.cart.cancelOrderTitle')}
        otherLabel={t('cart.emptyCartOnly')}
        onOther={finish}
        onAccepted={() => void cancelOrder()}
        onClose={onClose}
      />
    );
  }
  return (
    <ConfirmModal
      visible
      title={t('pos.cart.cancelOrderTitle')}
      message={t('pos.cart.cancelOrderMessage')}
      onConfirm={() => void confirm()}
      onCancel={onClose}
    />
  );
}
