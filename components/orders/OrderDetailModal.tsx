import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useI18n } from '../../app/i18n/I18nContext';
import { isCancellationUnanswered } from '../../app/services/checkout/paying/cancellation';
import { canCancelOrRefund } from '../../app/services/orders/statusRules';
import { formatCents } from '../../app/shared/formatters';
import { ORDER_STATUSES } from '../../app/shared/vocab';
import { formatUsDateTime } from '../../app/utils/money';
import { Colors, Spacing } from '../theme';
import { AppModal } from '../ui/AppModal';
import { Button } from '../ui/Button';
import { DialogTitleBar } from '../ui/DialogTitleBar';
import { Notice } from '../ui/Notice';
import { Section } from '../ui/Section';
import { useIsLow } from '../ui/useIsLow';
import { CancellationDialogs } from './detail/CancellationDialogs';
import { CustomerFacts } from './detail/CustomerFacts';
import { OrderLines, OrderTotals } from './detail/OrderLines';
import { PaymentFacts } from './detail/PaymentFacts';
import { StatusActions } from './detail/StatusActions';
import type { OrderDetails } from './detail/types';
import { nextStatusesOf } from './orderRules';
import { StatusBadge, Tag } from './StatusBadge';

interface OrderDetailModalProps {
  order: OrderDetails | null;
  visible: boolean;
  /** Something is being done with the order. */
  isBusy?: boolean;
  onClose: () => void;
  onStatusUpdate?: (status: string) => void;
  /** These two only where the order allows it. */
  onCollectPayment?: () => void;
  onRestoreOrder?: () => void;
}

/** One order in full, and what may be done with it. */
export default function OrderDetailModal({ order, visible, ...props }: OrderDetailModalProps) {
  return visible && order ? <OrderDialog key={order.id} order={order} {...props} /> : null;
}

type Dialog = Omit<OrderDetailModalProps, 'order' | 'visible'> & { order: OrderDetails };

function OrderDialog({ order, isBusy = false, onClose, onStatusUpdate, ...actions }: Dialog) {
  const { t } = useI18n();
  const isLow = useIsLow();
  const [cancelling, setCancelling] = useState<'cancel' | 'refund' | null>(null);
  const { id, orderNumber, createdAt, totalAmount } = order;
  const nextStatuses = nextStatusesOf(order);
  const mayCancel = canCancelOrRefund(order) || isCancellationUnanswered(id);
  const chooseStatus = (next: string) => {
    if (next === ORDER_STATUSES.CANCELLED) setCancelling('cancel');
    else onStatusUpdate?.(next);
  };
  const buttons = (
    <View style={styles.footer}>
      {onStatusUpdate && nextStatuses ? (
        <StatusActions offered={nextStatuses} isBusy={isBusy} onChoose={chooseStatus} />
      ) : null}
      <View style={styles.buttons}>
        {onStatusUpdate && mayCancel ? (
          <Button
            label={t('orders.detail.refundAndCancelOrder')}
            look="dangerOutline"
            disabled={isBusy}
            onPress={() => setCancelling('refund')}
            style={styles.button}
          />
        ) : null}
        <Button label={t('common.close')} look="secondary" onPress={onClose} style={styles.button} />
      </View>
    </View>
  );
  return (
    <>
      <AppModal visible onRequestClose={onClose} width={640} testID="order-detail">
        <DialogTitleBar
          icon="receipt-outline"
          title={t('orders.detail.orderTitle', { id: orderNumber })}
          subtitle={`${createdAt ? formatUsDateTime(createdAt) : t('common.na')} · ${formatCents(totalAmount)}`}
          onClose={onClose}
        />
        <ScrollView style={styles.scroll}>
          <OrderFacts order={order} isBusy={isBusy} {...actions} />
          {isLow ? buttons : null}
        </ScrollView>
        {isLow ? null : buttons}
      </AppModal>
      {cancelling ? (
        <CancellationDialogs
          order={order}
          isRefund={cancelling === 'refund'}
          onGoBack={() => setCancelling(null)}
          onDone={onClose}
        />
      ) : null}
    </>
  );
}

function OrderFacts({
  order,
  isBusy,
  onCollectPayment,
  onRestoreOrder,
}: Pick<Dialog, 'order' | 'onCollectPayment' | 'onRestoreOrder'> & { isBusy: boolean }) {
  const { t, formatFulfillmentType } = useI18n();
  const type = order.fulfillment_type ?? order.fulfillmentType;
  return (
    <View style={styles.body}>
      <View style={styles.columns}>
        <View style={styles.column}>
          <Section title={t('orders.detail.orderStatus')}>
            <View style={styles.tags}>
              <StatusBadge status={order.status} payLater={false} />
              <Tag
                text={formatFulfillmentType(type, order.table_number)}
                color={Colors.gray700}
                background={Colors.gray100}
              />
            </View>
          </Section>
          <PaymentFacts order={order} isBusy={isBusy} onCollectPayment={onCollectPayment} />
        </View>
        <View style={styles.column}>
          <CustomerFacts order={order} />
        </View>
      </View>
      <OrderLines items={order.items} />
      <OrderTotals order={order} />
      {onRestoreOrder ? (
        <Notice text={t('orders.detail.restoreHint')}>
          <Button
            label={t('orders.detail.restoreToCart')}
            icon="cart-outline"
            look="outline"
            size="small"
            disabled={isBusy}
            onPress={onRestoreOrder}
          />
        </Notice>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  scroll: { flexGrow: 0, flexShrink: 1 },
  body: { gap: Spacing.md, paddingVertical: Spacing.md, paddingHorizontal: Spacing.lg },
  columns: { flexDirection: 'row', gap: Spacing.lg },
  column: { flex: 1, gap: Spacing.md },
  tags: { flexDirection: 'row', flexWrap: 'wrap', gap: Spacing.sm },
  footer: {
    gap: Spacing.sm + 4,
    paddingVertical: Spacing.md,
    paddingHorizontal: Spacing.lg,
    borderTopWidth: 1,
    borderTopColor: Colors.border,
  },
  buttons: { flexDirection: 'row', gap: Spacing.sm },
  button: { flex: 1 },
});
