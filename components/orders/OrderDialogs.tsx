import { useEffect } from 'react';
import { useStore } from 'zustand';
import { useTenantScope } from '../../app/providers/TenantScope';
import { owedCentsOf } from '../../app/services/checkout/paying/collectPayment';
import { isPayable } from '../../app/services/orders/statusRules';
import type { OrderView } from '../../app/services/orders/types';
import { lazyDialog } from '../ui/lazyScreen';
import type { OrderActions } from './orderActions';
import { mayBeRestored } from './orderRules';
import { usePresentOrder } from './usePresentOrder';

const OrderDetailModal = lazyDialog(() => import('./OrderDetailModal'));
const PaymentModal = lazyDialog(() => import('../payments/PaymentModal'));
const ChangeDueModal = lazyDialog(() => import('../payments/ChangeDueModal'));
const AddTipModal = lazyDialog(() => import('./AddTipModal'));
const ReceiptPreviewModal = lazyDialog(async () => ({
  default: (await import('../printing/ReceiptPreviewModal')).ReceiptPreviewModal,
}));

const toReaderCart = (order: OrderView) => ({
  items: order.items,
  taxCents: order.tax,
  deliveryFeeCents: order.deliveryFee,
  serviceFeeCents: 0,
  totalCents: owedCentsOf(order),
});

/** Everything that opens above the list of orders. */
export function OrderDialogs({ actions }: { actions: OrderActions }) {
  const { activeRestaurant } = useTenantScope();
  const { selectedId, dialog, busyIds } = useStore(actions.store);
  const selected = usePresentOrder(selectedId);
  const orderOf = (kind: 'payment' | 'tip' | 'receipt') => (dialog?.kind === kind ? dialog.order : null);
  const toPay = orderOf('payment');
  const toTip = orderOf('tip');
  const present = usePresentOrder((toPay ?? toTip)?.id ?? null);
  useEffect(() => {
    if (present) actions.follow(present);
  }, [actions, present]);
  const summary = dialog?.kind === 'changeDue' ? dialog.summary : null;
  const isCollectable = selected && isPayable(selected);
  return (
    <>
      <OrderDetailModal
        visible={selected !== null}
        order={selected}
        isBusy={selected !== null && busyIds.includes(selected.id)}
        onClose={actions.close}
        onStatusUpdate={(status) => selected && void actions.changeStatus(selected, status)}
        onCollectPayment={isCollectable ? () => void actions.collectPayment(selected) : undefined}
        onRestoreOrder={
          selected && mayBeRestored(selected) ? () => void actions.restore(selected) : undefined
        }
      />
      <PaymentModal
        visible={toPay !== null}
        totalAmount={toPay ? owedCentsOf(toPay) / 100 : 0}
        fulfillmentType={toPay?.fulfillmentType}
        isRecorded
        readerCart={toPay && toReaderCart(toPay)}
        tipEligibleAmountCents={toPay?.subtotal || null}
        onPaymentComplete={({ payments }) => toPay && actions.pay(toPay, payments)}
        onCalledOff={
          toPay && present && !isPayable(present) ? () => actions.callOffPayment(present) : undefined
        }
        onClose={actions.closeDialog}
      />
      <ChangeDueModal visible={summary !== null} summary={summary} onClose={actions.closeDialog} />
      <AddTipModal
        visible={toTip !== null}
        order={toTip}
        onConfirm={(tip) => toTip && void actions.confirmTip(toTip, tip)}
        onClose={actions.closeDialog}
      />
      <ReceiptPreviewModal
        visible={orderOf('receipt') !== null}
        order={orderOf('receipt')}
        restaurant={activeRestaurant}
        onClose={actions.closeDialog}
      />
    </>
  );
}
