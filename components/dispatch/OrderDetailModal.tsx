import Ionicons from '@expo/vector-icons/Ionicons';
import type { ComponentProps } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useI18n } from '../../app/i18n/I18nContext';
import { isOrderCodOrUnpaidCash } from '../../app/shared/driverPay/doorCash';
import { formatCents, formatUsPhone } from '../../app/shared/formatters';
import { formatUsDateTime } from '../../app/utils/money';
import { BorderRadius, Colors, FontSizes, Spacing } from '../theme';
import { AppModal } from '../ui/AppModal';
import { Button, type IconName } from '../ui/Button';
import { DialogTitleBar } from '../ui/DialogTitleBar';
import { Section } from '../ui/Section';
import { selectToAssign, startReassign } from './actions/assign';
import { useIsRunning } from './actions/change';
import { markDeliveredFlow, markPickedUpFlow, requestUnassign } from './actions/delivery';
import { printSingleOrderFlow } from './actions/printing';
import {
  type DispatchOrder,
  getDispatchStatusColor,
  getDispatchStatusTextColor,
  hasDriver,
  isOrderDispatchable,
} from './board/dispatchOrder';

interface OrderDialogProps {
  order: DispatchOrder;
  onClose: () => void;
}

/** One delivery order in full, and what can be done with it now. */
export function DispatchOrderDetailModal({ order, onClose }: OrderDialogProps) {
  const { t } = useI18n();
  return (
    <AppModal visible onRequestClose={onClose} width={600} testID="dispatch-order-detail">
      <DialogTitleBar
        icon="bicycle"
        title={t('dispatch.orderModal.title')}
        subtitle={order.orderCode}
        onClose={onClose}
      />
      <Badges order={order} />
      <ScrollView style={styles.body} contentContainerStyle={styles.content}>
        <People order={order} />
        <Lines order={order} />
        <Summary order={order} />
      </ScrollView>
      <Actions order={order} onClose={onClose} />
    </AppModal>
  );
}

type OrderProps = Pick<OrderDialogProps, 'order'>;

function Badges({ order }: OrderProps) {
  const { t, formatOrderStatus } = useI18n();
  const { dispatchStatus, kitchenStatus } = order;
  const isDueAtDoor = isOrderCodOrUnpaidCash(order);
  const status = t(`dispatch.orderStatus.${dispatchStatus}`);
  return (
    <View style={styles.badges}>
      <Badge
        icon="bicycle"
        text={t('dispatch.orderModal.dispatchBadge', { status })}
        color={getDispatchStatusTextColor(dispatchStatus)}
        background={getDispatchStatusColor(dispatchStatus)}
      />
      <Badge
        icon="restaurant-outline"
        text={t('dispatch.orderModal.kitchenBadge', { status: formatOrderStatus(kitchenStatus) })}
        color="#4338CA"
        background="#E0E7FF"
      />
      <Badge
        icon={isDueAtDoor ? 'cash-outline' : 'checkmark-circle-outline'}
        text={t(`dispatch.orderModal.${isDueAtDoor ? 'codPayLater' : 'paid'}`)}
        color={isDueAtDoor ? '#B45309' : '#047857'}
        background={isDueAtDoor ? Colors.warningLight : Colors.successLight}
      />
    </View>
  );
}

function Badge(badge: { icon: IconName; text: string; color: string; background: string }) {
  const { icon, text, color, background } = badge;
  return (
    <View style={[styles.badge, { backgroundColor: background }]}>
      <Ionicons name={icon} size={15} color={color} />
      <Text style={[styles.badgeText, { color }]}>{text}</Text>
    </View>
  );
}

function People({ order }: OrderProps) {
  const { t } = useI18n();
  const { customerPhone, deliveryInstructions, notes, driverName } = order;
  const instructions = deliveryInstructions || notes;
  return (
    <>
      <Section title={t('dispatch.orderModal.customerInfo')}>
        <Fact
          label={t('dispatch.orderModal.nameLabel')}
          text={order.isWalkInCustomer ? t('dispatch.orderModal.guestFallback') : order.customerName}
        />
        <Fact
          label={t('dispatch.orderModal.addressLabel')}
          text={order.deliveryAddress ?? t('dispatch.orderCard.noAddress')}
        />
        {customerPhone ? (
          <Fact label={t('dispatch.orderModal.phoneLabel')} text={formatUsPhone(customerPhone)} />
        ) : null}
        {instructions ? (
          <Fact label={t('dispatch.orderModal.instructionsLabel')} text={instructions} />
        ) : null}
      </Section>
      <Section title={t('dispatch.orderModal.deliveryInfo')}>
        <Fact
          label={t('dispatch.orderModal.driverLabel')}
          text={
            driverName ??
            t(`dispatch.orderCard.${hasDriver(order) ? 'assignedDriverFallback' : 'notAssigned'}`)
          }
        />
        <Fact label={t('dispatch.orderModal.orderTimeLabel')} text={formatUsDateTime(order.createdAt)} />
      </Section>
    </>
  );
}

const Fact = ({ label, text }: { label: string; text: string }) => (
  <View style={styles.fact}>
    <Text style={styles.label}>{label}</Text>
    <Text selectable style={styles.text}>
      {text}
    </Text>
  </View>
);

function Lines({ order: { items } }: OrderProps) {
  const { t } = useI18n();
  if (items.length === 0) return null;
  return (
    <Section title={t('dispatch.orderModal.orderItems', { count: items.length })}>
      {items.map(({ id, name, quantity, price, modifiers, instructions }, place) => {
        const options = modifiers.flatMap((modifier) => modifier.name || []);
        return (
          <View key={id ?? place} style={[styles.line, place > 0 && styles.divided]}>
            <Text style={styles.quantity}>{quantity}x</Text>
            <View style={styles.lineTexts}>
              <Text style={styles.name}>{name}</Text>
              {options.length > 0 ? <Text style={styles.options}>+ {options.join(', ')}</Text> : null}
              {instructions ? (
                <Text style={styles.note}>{t('dispatch.orderModal.itemNote', { note: instructions })}</Text>
              ) : null}
            </View>
            {/* Without tax, like the subtotal below. */}
            <Text style={styles.cents}>{formatCents(price * quantity)}</Text>
          </View>
        );
      })}
    </Section>
  );
}

function Summary({ order }: OrderProps) {
  const { t } = useI18n();
  const parts = [
    [t('dispatch.orderModal.taxLabel'), order.tax],
    [t('dispatch.orderModal.deliveryFeeLabel'), order.deliveryFee],
    [t('dispatch.orderModal.serviceFeeLabel'), order.serviceFee],
    [t('dispatch.orderModal.processingFeeLabel'), order.processingFeeCents],
    [t('dispatch.orderModal.tipLabel'), order.tip],
    [t('dispatch.orderModal.discountLabel'), -order.discount],
  ] as const;
  return (
    <Section title={t('dispatch.orderModal.orderSummary')}>
      <Amount label={t('dispatch.orderModal.subtotalLabel')} cents={order.subtotal} />
      {parts.map(([label, cents]) => (cents ? <Amount key={label} label={label} cents={cents} /> : null))}
      <Amount label={t('dispatch.orderModal.totalLabel')} cents={order.totalAmount} isTotal />
    </Section>
  );
}

const Amount = ({ label, cents, isTotal }: { label: string; cents: number; isTotal?: boolean }) => (
  <View style={[styles.amount, isTotal && styles.total]}>
    <Text style={[styles.text, isTotal && styles.totalText]}>{label}</Text>
    <Text style={[styles.cents, isTotal && styles.totalText]}>{formatCents(cents)}</Text>
  </View>
);

function Actions({ order, onClose }: OrderDialogProps) {
  const { t } = useI18n();
  const isUpdating = useIsRunning('deliver', order.assignment?.id);
  const dispatchable = isOrderDispatchable(order);
  const isOut = dispatchable && hasDriver(order);
  const hasDelivery = isOut && order.assignment !== null;
  const closing = (run: (order: DispatchOrder) => unknown) => () => {
    onClose();
    run(order);
  };
  return (
    <View style={styles.footer}>
      <FooterButton
        label={t('common.print')}
        icon="print-outline"
        onPress={closing(({ id }) => printSingleOrderFlow(id))}
      />
      {dispatchable && !isOut ? (
        <FooterButton
          label={t('dispatch.orderModal.selectToAssign')}
          icon="person-add-outline"
          look="primary"
          onPress={closing(selectToAssign)}
        />
      ) : null}
      {hasDelivery && order.dispatchStatus === 'assigned' ? (
        <FooterButton
          label={t('dispatch.orderCard.pickedUp')}
          icon="bag-check-outline"
          disabled={isUpdating}
          onPress={closing(markPickedUpFlow)}
        />
      ) : null}
      {hasDelivery ? (
        <FooterButton
          label={t('dispatch.orderCard.delivered')}
          icon="checkmark-done"
          disabled={isUpdating}
          onPress={closing(markDeliveredFlow)}
        />
      ) : null}
      {isOut ? (
        <>
          <FooterButton
            label={t('dispatch.orderModal.reassign')}
            icon="swap-horizontal"
            onPress={closing(startReassign)}
          />
          <FooterButton
            label={t('dispatch.orderModal.undispatch')}
            icon="arrow-undo"
            onPress={closing(requestUnassign)}
          />
        </>
      ) : null}
      <FooterButton label={t('common.close')} look="secondary" onPress={onClose} />
    </View>
  );
}

const FooterButton = (props: ComponentProps<typeof Button>) => (
  <Button look="outline" size="small" {...props} style={styles.button} />
);

const styles = StyleSheet.create({
  badges: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    gap: Spacing.sm,
    paddingVertical: Spacing.sm + 2,
    paddingHorizontal: Spacing.lg,
  },
  badge: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 5,
    paddingVertical: 4,
    paddingHorizontal: 10,
    borderRadius: BorderRadius.full,
  },
  badgeText: { fontSize: FontSizes.sm, fontWeight: '700' },
  body: { flexGrow: 0, flexShrink: 1 },
  content: { gap: Spacing.md, paddingHorizontal: Spacing.lg, paddingBottom: Spacing.md },
  fact: { flexDirection: 'row', gap: Spacing.sm },
  label: { width: 104, fontSize: FontSizes.sm, lineHeight: 22, color: Colors.gray500 },
  text: { flex: 1, fontSize: FontSizes.md, lineHeight: 22, color: Colors.gray800 },
  line: { flexDirection: 'row', gap: Spacing.sm, paddingVertical: 6 },
  divided: { borderTopWidth: 1, borderTopColor: Colors.borderLight },
  quantity: { minWidth: 28, fontSize: FontSizes.md, fontWeight: '700', color: Colors.gray600 },
  lineTexts: { flex: 1 },
  name: { fontSize: FontSizes.md, fontWeight: '600', color: Colors.gray900 },
  options: { fontSize: FontSizes.sm, color: Colors.gray600 },
  note: { fontSize: FontSizes.sm, fontStyle: 'italic', color: '#B45309' },
  cents: { fontSize: FontSizes.md, fontWeight: '600', color: Colors.gray900, fontVariant: ['tabular-nums'] },
  amount: { flexDirection: 'row' },
  total: { marginTop: 4, paddingTop: 6, borderTopWidth: 1, borderTopColor: Colors.border },
  totalText: { fontSize: FontSizes.lg, fontWeight: '800', color: Colors.primary },
  footer: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    gap: Spacing.sm,
    padding: Spacing.md,
    borderTopWidth: 1,
    borderTopColor: Colors.border,
  },
  button: { flexGrow: 1, minWidth: 130 },
});
