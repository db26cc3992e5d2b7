import { memo } from 'react';
import { RefreshControl, ScrollView, StyleSheet, Text, View } from 'react-native';
import { useI18n } from '../../../app/i18n/I18nContext';
import { formatOrderCode, formatUsPhone } from '../../../app/shared/formatters';
import { formatMoney, formatUsDateTime } from '../../../app/utils/money';
import type { SavedOrder } from '../../../services/savedOrders/types';
import { Colors, FontSizes, Spacing } from '../../theme';
import { IconButton } from '../../ui/IconButton';
import { SteadyRows } from '../../ui/SteadyRows';
import { listStyles } from '../list/ListPage';
import { Tag } from '../StatusBadge';
import { typeColorsOf } from '../typeColors';

interface SavedOrderHandlers {
  onShow: (order: SavedOrder) => void;
  onResume: (order: SavedOrder) => void;
  onDelete: (order: SavedOrder) => void;
}

interface SavedOrderTableProps extends SavedOrderHandlers {
  orders: readonly SavedOrder[];
  isRefreshing: boolean;
  onRefresh: () => void;
}

export function SavedOrderTable({ orders, isRefreshing, onRefresh, ...handlers }: SavedOrderTableProps) {
  const { t } = useI18n();
  const headers = [
    [t('orders.table.orderId'), columns.number],
    [t('common.customer'), columns.customer],
    [t('orders.table.items'), columns.items],
    [t('common.type'), columns.type],
    [t('common.total'), columns.total],
    [t('common.date'), columns.date],
    [t('common.actions'), columns.actions],
  ] as const;
  return (
    <View testID="saved-table" style={listStyles.table}>
      <View style={styles.header}>
        {headers.map(([label, column]) => (
          <Text key={label} style={[column, listStyles.columnLabel]}>
            {label}
          </Text>
        ))}
      </View>
      <SteadyRows rows={orders} style={listStyles.area}>
        <ScrollView refreshControl={<RefreshControl refreshing={isRefreshing} onRefresh={onRefresh} />}>
          {orders.map((order, place) => (
            <SavedOrderRow key={order.id} order={order} isShaded={place % 2 === 1} {...handlers} />
          ))}
        </ScrollView>
      </SteadyRows>
    </View>
  );
}

interface SavedOrderRowProps extends SavedOrderHandlers {
  order: SavedOrder;
  isShaded: boolean;
}

const SavedOrderRow = memo(function SavedOrderRow({ order, isShaded, ...handlers }: SavedOrderRowProps) {
  const { t, formatFulfillmentType } = useI18n();
  const { customer, fulfillment_type: type, createdAt } = order;
  return (
    <View
      testID={`saved-${order.orderNumber}`}
      style={[listStyles.row, styles.row, isShaded && styles.shaded]}
    >
      <Text style={[columns.number, styles.strong]}>{formatOrderCode(order)}</Text>
      <View style={columns.customer}>
        <Text numberOfLines={1} style={styles.text}>
          {customer?.name || t('common.walkIn')}
        </Text>
        {customer?.phone ? (
          <Text numberOfLines={1} style={styles.faint}>
            {formatUsPhone(customer.phone)}
          </Text>
        ) : null}
      </View>
      <Text style={[columns.items, styles.text]}>{t('common.item', { count: order.items.length })}</Text>
      <View style={columns.type}>
        <Tag text={formatFulfillmentType(type, order.table_number)} {...typeColorsOf(type)} />
      </View>
      <Text style={[columns.total, styles.strong]}>{formatMoney(order.totals.total)}</Text>
      <Text style={[columns.date, styles.faint]}>
        {createdAt ? formatUsDateTime(createdAt) : t('common.na')}
      </Text>
      <View style={[columns.actions, styles.actions]}>
        <IconButton
          icon="eye-outline"
          label={t('dispatch.orderCard.viewDetailsA11y')}
          color={Colors.info}
          background={Colors.gray100}
          onPress={() => handlers.onShow(order)}
        />
        <IconButton
          icon="play"
          label={t('orders.detail.restoreToCart')}
          color={Colors.white}
          background={Colors.success}
          onPress={() => handlers.onResume(order)}
        />
        <IconButton
          icon="trash-outline"
          label={t('common.delete')}
          color={Colors.error}
          background={Colors.errorLight}
          onPress={() => handlers.onDelete(order)}
        />
      </View>
    </View>
  );
});

const columns = StyleSheet.create({
  // Wide enough for its heading in each language. On a small tablet, this one and the date have room to spare.
  number: { width: 108, flexShrink: 1, paddingRight: 8 },
  customer: { flex: 1, minWidth: 120, paddingRight: 12 },
  items: { width: 90, flexShrink: 0 },
  type: { width: 164, flexShrink: 0 },
  total: { width: 84, flexShrink: 0 },
  // Date and time, one above the other.
  date: { width: 96, flexShrink: 1 },
  actions: { width: 150, flexShrink: 0 },
});

const styles = StyleSheet.create({
  header: {
    height: 40,
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: Spacing.md,
    backgroundColor: Colors.gray50,
  },
  row: { minHeight: 60 },
  shaded: { backgroundColor: Colors.gray50 },
  text: { fontSize: FontSizes.md, color: Colors.gray900 },
  strong: { fontSize: FontSizes.md, fontWeight: '700', color: Colors.gray900 },
  faint: { fontSize: FontSizes.sm, color: Colors.gray600 },
  actions: { flexDirection: 'row', gap: Spacing.sm },
});
