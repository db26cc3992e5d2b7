import { memo } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import type { Id } from '../../app/data/types';
import { useI18n } from '../../app/i18n/I18nContext';
import { hasKitchenStarted, isPayable, isTerminalStatus } from '../../app/services/orders/statusRules';
import type { OrderView } from '../../app/services/orders/types';
import { formatUsPhone } from '../../app/shared/formatters';
import { ORDER_STATUSES } from '../../app/shared/vocab';
import { formatUsDateTime } from '../../app/utils/money';
import { Colors, FontSizes } from '../theme';
import { IconButton } from '../ui/IconButton';
import { useColumns } from './columns';
import { DispatchActionButton } from './DispatchActionButton';
import { listStyles } from './list/ListPage';
import { hasDriver, isDelivery, isUnpaid, nextStatusesOf } from './orderRules';
import { StatusBadge, Tag } from './StatusBadge';
import { typeColorsOf } from './typeColors';

export interface OrderRowHandlers {
  onOrderPress: (order: OrderView) => void;
  onStatusUpdate: (order: OrderView, status: string) => void;
  onPrintReceipt: (order: OrderView) => void;
  onCollectPayment: (order: OrderView) => void;
  /** Without it, no order can be dispatched from here. */
  onDispatchOrder?: (order: OrderView) => void;
}

interface OrderRowProps extends OrderRowHandlers {
  item: OrderView;
  /** Something is being done with this order. */
  isBusy: boolean;
  isKitchenItem: (id: Id | null) => boolean;
  isKitchenLoaded: boolean;
}

const WEB = { color: '#BE185D', background: '#FCE7F3' };
const COUNTER = { color: '#4338CA', background: '#E0E7FF' };

/** An unchanged order stays the same object, and the handlers are stable: only what changed is drawn anew. */
export const OrderRow = memo(function OrderRow(props: OrderRowProps) {
  const { item } = props;
  const { t, formatFulfillmentType } = useI18n();
  const columns = useColumns();
  const { fulfillment_type: storedType, fulfillmentType, table_number: table, createdAt } = item;
  const type = storedType || fulfillmentType;
  const isWeb = item.source === 'web';
  return (
    <View testID={`order-${item.orderNumber}`} style={[listStyles.row, styles.row]}>
      <Text style={[columns.number, styles.number]}>{item.orderCode}</Text>
      <View style={columns.customer}>
        <Text numberOfLines={1} style={styles.text}>
          {item.isWalkInCustomer ? t('common.walkInCustomer') : item.customerName}
        </Text>
        {item.customerPhone ? (
          <Text numberOfLines={1} style={styles.phone}>
            {formatUsPhone(item.customerPhone)}
          </Text>
        ) : null}
      </View>
      <View style={columns.source}>
        <Tag text={t(isWeb ? 'common.web' : 'common.pos')} {...(isWeb ? WEB : COUNTER)} />
      </View>
      <View style={columns.type}>
        <Tag text={formatFulfillmentType(type, table)} {...typeColorsOf(type)} />
      </View>
      <View style={columns.status}>
        <StatusBadge status={item.status} payLater={item.payLater} />
      </View>
      <Text style={[columns.total, styles.total]}>{item.displayTotal}</Text>
      <Text style={[columns.date, styles.date]}>
        {createdAt ? formatUsDateTime(createdAt) : t('common.na')}
      </Text>
      <RowActions {...props} />
    </View>
  );
});

function RowActions({ item, isBusy, isKitchenItem, isKitchenLoaded, ...handlers }: OrderRowProps) {
  const { t } = useI18n();
  const columns = useColumns();
  const { status, items } = item;
  const mayBeCompleted = nextStatusesOf(item)?.includes(ORDER_STATUSES.DONE) ?? false;
  const needsKitchen = !isKitchenLoaded || items.some(({ productId }) => isKitchenItem(productId));
  const mayMoveOn = !isUnpaid(item) && (mayBeCompleted || !needsKitchen);
  const isNew = status === ORDER_STATUSES.PENDING;
  const isDispatchable = isDelivery(item) && !item.closed && !isTerminalStatus(status);
  return (
    <View style={[columns.actions, styles.actions]}>
      <IconButton
        icon="eye-outline"
        label={t('dispatch.orderCard.viewDetailsA11y')}
        color={Colors.info}
        background={Colors.gray100}
        onPress={() => handlers.onOrderPress(item)}
      />
      <IconButton
        icon="print-outline"
        label={t('common.print')}
        background={Colors.gray100}
        onPress={() => handlers.onPrintReceipt(item)}
      />
      {isPayable(item) ? (
        <IconButton
          icon="card"
          label={t('orders.detail.collectPayment')}
          color={Colors.white}
          background={Colors.primary}
          disabled={isBusy}
          onPress={() => handlers.onCollectPayment(item)}
        />
      ) : null}
      {handlers.onDispatchOrder && isDispatchable ? (
        <DispatchActionButton
          item={item}
          isDispatchEligible={hasKitchenStarted(status) || hasDriver(item)}
          onDispatchOrder={handlers.onDispatchOrder}
        />
      ) : null}
      {isBusy ? (
        <ActivityIndicator color={Colors.primary} style={styles.busy} />
      ) : isNew || mayBeCompleted || status === ORDER_STATUSES.IN_PROCESS ? (
        <IconButton
          icon={isNew ? 'checkmark' : 'checkmark-done'}
          label={t(`orders.detail.actions.${isNew ? 'startPreparing' : 'completeOrder'}`)}
          color={Colors.white}
          background={mayMoveOn ? Colors.success : Colors.gray400}
          disabled={!mayMoveOn}
          onPress={() =>
            handlers.onStatusUpdate(item, isNew ? ORDER_STATUSES.IN_PROCESS : ORDER_STATUSES.DONE)
          }
        />
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { minHeight: 50 },
  number: { fontSize: FontSizes.md, fontWeight: '600', color: Colors.gray900 },
  text: { fontSize: FontSizes.md, lineHeight: 20, color: Colors.gray900 },
  phone: { fontSize: FontSizes.sm, lineHeight: 17, color: Colors.gray500 },
  total: { fontSize: FontSizes.md, fontWeight: '700', color: Colors.gray900, fontVariant: ['tabular-nums'] },
  date: { fontSize: FontSizes.sm, lineHeight: 17, color: Colors.gray600, fontVariant: ['tabular-nums'] },
  actions: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  busy: { width: 44 },
});
