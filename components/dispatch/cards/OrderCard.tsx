import Ionicons from '@expo/vector-icons/Ionicons';
import { memo } from 'react';
import { Animated, StyleSheet, Text, View } from 'react-native';
import { useI18n } from '../../../app/i18n/I18nContext';
import { formatCents } from '../../../app/shared/formatters';
import { BorderRadius, Colors, FontSizes, Spacing } from '../../theme';
import { useHasRoom } from '../../ui/useHasRoom';
import { startReassign } from '../actions/assign';
import { markDeliveredFlow, markPickedUpFlow, requestUnassign } from '../actions/delivery';
import { setBoardState, toggleSelect } from '../board/boardState';
import {
  type DispatchOrder,
  getDispatchStatusColor,
  getDispatchStatusTextColor,
  hasDriver,
  isOrderDispatchable,
} from '../board/dispatchOrder';
import { BoardCard } from './BoardCard';
import { CardButton } from './CardButton';
import { useFocusPulse } from './useFocusPulse';

/** Each card is as high, so that the list knows where an order stands. */
export const ORDER_CARD_HEIGHT = 84;

interface DispatchOrderCardProps {
  order: DispatchOrder;
  isSelected: boolean;
  /** Changes with every request to show this order. */
  focusToken: string | null;
  isUnassigning: boolean;
  isUpdatingStatus: boolean;
}

export const DispatchOrderCard = memo(function DispatchOrderCard({
  order,
  isSelected,
  focusToken,
  isUnassigning,
  isUpdatingStatus,
}: DispatchOrderCardProps) {
  const { t } = useI18n();
  const { scale, outline } = useFocusPulse(focusToken);
  const { id, orderCode, dispatchStatus, deliveryAddress, driverName } = order;
  const dispatchable = isOrderDispatchable(order);
  const isWaitingForDriver = dispatchStatus === 'pending' && order.kitchenStatus === 'ready';
  return (
    <Animated.View style={{ transform: [{ scale }] }}>
      <BoardCard
        testID={`dispatch-order-${id}`}
        label={orderCode}
        role="checkbox"
        isRaised={isSelected}
        disabled={!dispatchable}
        onPress={() => toggleSelect(id)}
        lift={2}
        growth={0.008}
        style={[styles.card, !dispatchable && styles.muted]}
      >
        <View style={styles.facts}>
          <View style={styles.row}>
            <Text style={styles.code}>{orderCode}</Text>
            <Badge
              text={t(`dispatch.orderStatus.${dispatchStatus}`)}
              color={getDispatchStatusTextColor(dispatchStatus)}
              background={getDispatchStatusColor(dispatchStatus)}
            />
            {isWaitingForDriver ? (
              <Badge text={t('dispatch.orderCard.kitchenReady')} color="#047857" background="#D1FAE5" />
            ) : null}
            <Text style={styles.total}>{formatCents(order.totalAmount)}</Text>
          </View>
          <Fact icon="location-outline" text={deliveryAddress ?? t('dispatch.orderCard.noAddress')} />
          <Fact
            icon="bicycle"
            text={
              driverName ??
              t(`dispatch.orderCard.${hasDriver(order) ? 'assignedDriverFallback' : 'notAssigned'}`)
            }
            isStrong={hasDriver(order)}
          />
        </View>
        <View style={[styles.row, styles.buttons]}>
          <CardButton
            icon="eye-outline"
            label={t('dispatch.orderCard.viewDetailsA11y')}
            tone="grey"
            onPress={() => setBoardState({ detailOrderId: id })}
          />
          {dispatchable && hasDriver(order) ? (
            <DeliveryButtons
              order={order}
              isUnassigning={isUnassigning}
              isUpdatingStatus={isUpdatingStatus}
            />
          ) : null}
        </View>
        <Animated.View style={[styles.outline, { opacity: outline }]} />
      </BoardCard>
    </Animated.View>
  );
});

type DeliveryButtonsProps = Pick<DispatchOrderCardProps, 'order' | 'isUnassigning' | 'isUpdatingStatus'>;

function DeliveryButtons({ order, isUnassigning, isUpdatingStatus }: DeliveryButtonsProps) {
  const { t } = useI18n();
  const hasRoom = useHasRoom();
  const isBusy = isUnassigning || isUpdatingStatus;
  const { assignment, dispatchStatus } = order;
  return (
    <>
      {assignment && dispatchStatus === 'assigned' ? (
        <CardButton
          icon="bag-check-outline"
          text={hasRoom ? t('dispatch.orderCard.pickedUp') : undefined}
          label={t('dispatch.orderCard.markPickedUpA11y')}
          tone="green"
          disabled={isBusy}
          dimmed={isBusy}
          onPress={() => void markPickedUpFlow(order)}
        />
      ) : null}
      {assignment ? (
        <CardButton
          icon="checkmark-done"
          text={hasRoom ? t('dispatch.orderCard.delivered') : undefined}
          label={t('dispatch.orderCard.markDeliveredA11y')}
          tone="blue"
          disabled={isBusy}
          dimmed={isBusy}
          onPress={() => void markDeliveredFlow(order)}
        />
      ) : null}
      <CardButton
        icon="swap-horizontal"
        label={t('dispatch.orderCard.reassignDriverA11y')}
        tone="blue"
        disabled={isBusy}
        onPress={() => startReassign(order)}
      />
      <CardButton
        icon="arrow-undo"
        label={t('dispatch.orderCard.undispatchOrderA11y')}
        tone="amber"
        disabled={isBusy}
        busy={isUnassigning}
        onPress={() => requestUnassign(order)}
      />
    </>
  );
}

function Fact({
  icon,
  text,
  isStrong,
}: {
  icon: 'location-outline' | 'bicycle';
  text: string;
  isStrong?: boolean;
}) {
  return (
    <View style={styles.fact}>
      <Ionicons name={icon} size={15} color={Colors.gray500} />
      <Text numberOfLines={1} style={[styles.factText, isStrong && styles.strong]}>
        {text}
      </Text>
    </View>
  );
}

function Badge({ text, color, background }: { text: string; color: string; background: string }) {
  return (
    <View style={[styles.badge, { backgroundColor: background }]}>
      <Text style={[styles.badgeText, { color }]}>{text}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    height: ORDER_CARD_HEIGHT,
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.md,
    paddingLeft: Spacing.md,
    paddingRight: Spacing.sm + 4,
  },
  muted: { backgroundColor: '#FAFAFA' },
  facts: { flex: 1, minWidth: 0, gap: 3, pointerEvents: 'none' },
  row: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  buttons: { pointerEvents: 'box-none' },
  code: {
    minWidth: 48,
    fontSize: FontSizes.lg,
    lineHeight: 24,
    fontWeight: '800',
    color: Colors.gray900,
    fontVariant: ['tabular-nums'],
  },
  total: {
    marginLeft: 'auto',
    fontSize: FontSizes.md,
    fontWeight: '700',
    color: Colors.gray900,
    fontVariant: ['tabular-nums'],
  },
  fact: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  factText: { flex: 1, fontSize: FontSizes.sm, color: Colors.gray600 },
  strong: { fontWeight: '600', color: Colors.gray900 },
  badge: {
    paddingVertical: 2,
    paddingHorizontal: 8,
    borderRadius: BorderRadius.full,
  },
  badgeText: { fontSize: FontSizes.xs, fontWeight: '700' },
  outline: {
    ...StyleSheet.absoluteFill,
    borderWidth: 2,
    borderColor: '#2563EB',
    borderRadius: BorderRadius.lg,
    backgroundColor: 'rgba(37, 99, 235, 0.08)',
    pointerEvents: 'none',
  },
});
