import { memo, useEffect, useRef, useState } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useI18n } from '../../app/i18n/I18nContext';
import { Colors, Spacing } from '../theme';
import { TourTarget } from '../tour/TourTarget';
import { ClearableField } from '../ui/ClearableField';
import { EmptyBook } from '../ui/EmptyBook';
import { EmptyState } from '../ui/EmptyState';
import { type FilterTab, FilterTabs } from '../ui/FilterTabs';
import { PageBar } from '../ui/PageBar';
import { SteadyRows } from '../ui/SteadyRows';
import { useIsRunning } from './actions/change';
import { useDispatchBoard } from './board/board';
import { setBoardState, type StatusFilter, useBoardState } from './board/boardState';
import type { DispatchOrder } from './board/dispatchOrder';
import { DISPATCH_STATUS_FILTERS, filterOrders, pageOf, searchOrders } from './board/listing';
import { DispatchOrderCard, ORDER_CARD_HEIGHT } from './cards/OrderCard';
import { panelStyles } from './panelStyles';
import { SelectionBar } from './SelectionBar';

const search = (searchText: string) => setBoardState({ searchText, currentPage: 1 });
const chooseStatus = (statusFilter: StatusFilter) => setBoardState({ statusFilter, currentPage: 1 });
const turnTo = (currentPage: number) => setBoardState({ currentPage });

/** The deliveries that the kitchen has released. */
export const OrdersPanel = memo(function OrdersPanel() {
  const { t } = useI18n();
  const { orders } = useDispatchBoard();
  const searchText = useBoardState((board) => board.searchText);
  const statusFilter = useBoardState((board) => board.statusFilter);
  const currentPage = useBoardState((board) => board.currentPage);
  const focus = useBoardState((board) => board.focus);
  const found = searchOrders(orders, searchText);
  const filtered = filterOrders(found, statusFilter);
  const { page, pageCount, shown } = pageOf(filtered, currentPage);
  const tabs = DISPATCH_STATUS_FILTERS.map((key): FilterTab<StatusFilter> => {
    const label = key === 'all' ? t('common.all') : t(`dispatch.orderStatus.${key}`);
    return { key, label: `${label} (${filterOrders(found, key).length})`, count: 0 };
  });
  const emptyTitle = () => {
    if (orders.length === 0) return t('dispatch.ordersPanel.emptyNoOrders');
    return t(`dispatch.ordersPanel.${searchText.trim() ? 'emptyNoMatch' : 'emptyNoStatus'}`);
  };
  return (
    <TourTarget id="dispatch-orders-panel" style={[panelStyles.panel, styles.panel]}>
      <View style={panelStyles.header}>
        <Text accessibilityRole="header" style={panelStyles.title}>
          {t('dispatch.ordersPanel.title', { count: orders.length })}
        </Text>
        <ClearableField
          icon="search"
          placeholder={t('dispatch.ordersPanel.searchPlaceholder')}
          autoCapitalize="none"
          autoCorrect={false}
          value={searchText}
          onChangeText={search}
          style={styles.search}
        />
      </View>
      <FilterTabs tabs={tabs} chosen={statusFilter} onChoose={chooseStatus} />
      {shown.length === 0 ? (
        <EmptyBook>
          <EmptyState icon="bicycle-outline" title={emptyTitle()} />
        </EmptyBook>
      ) : (
        <OrderList
          key={`${page} ${statusFilter} ${searchText} ${focus?.token}`}
          orders={shown}
          focusedId={focus?.orderId ?? null}
          focusToken={focus?.token ?? null}
        />
      )}
      <SelectionBar />
      {pageCount > 1 ? <PageBar page={page} pageCount={pageCount} setPage={turnTo} /> : null}
    </TourTarget>
  );
});

const ROW_HEIGHT = ORDER_CARD_HEIGHT + Spacing.sm;
const ABOVE_FOCUSED = 0.25;
/** Until then the page's rows stand. */
const SCROLL_AFTER_MS = 80;

interface OrderListProps {
  orders: readonly DispatchOrder[];
  focusedId: number | null;
  focusToken: string | null;
}

/** One page. Another one is another list, so that it begins at its top, or at the order that was asked for. */
function OrderList({ orders, focusedId, focusToken }: OrderListProps) {
  const list = useRef<ScrollView>(null);
  const height = useRef(0);
  const [firstRow] = useState(() => orders.findIndex(({ id }) => id === focusedId));
  useEffect(() => {
    if (firstRow < 0) return undefined;
    const timer = setTimeout(() => {
      const y = firstRow * ROW_HEIGHT - ABOVE_FOCUSED * height.current;
      list.current?.scrollTo({ y: Math.max(0, y) });
    }, SCROLL_AFTER_MS);
    return () => clearTimeout(timer);
  }, [firstRow]);
  return (
    <SteadyRows rows={orders} style={panelStyles.list}>
      <ScrollView
        ref={list}
        testID="dispatch-orders"
        onLayout={({ nativeEvent }) => {
          height.current = nativeEvent.layout.height;
        }}
        keyboardShouldPersistTaps="handled"
        showsVerticalScrollIndicator={false}
        contentContainerStyle={[panelStyles.listContent, styles.listContent]}
      >
        {orders.map((order) => (
          <OrderRow key={order.id} order={order} focusToken={order.id === focusedId ? focusToken : null} />
        ))}
      </ScrollView>
    </SteadyRows>
  );
}

const OrderRow = memo(function OrderRow({
  order,
  focusToken,
}: {
  order: DispatchOrder;
  focusToken: string | null;
}) {
  const { id, assignment } = order;
  const isSelected = useBoardState(({ selectedOrders }) => selectedOrders.some((each) => each.id === id));
  const isUnassigning = useIsRunning('undispatch', id);
  const isUpdatingStatus = useIsRunning('deliver', assignment?.id);
  return (
    <DispatchOrderCard
      order={order}
      isSelected={isSelected}
      focusToken={focusToken}
      isUnassigning={isUnassigning}
      isUpdatingStatus={isUpdatingStatus}
    />
  );
});

const styles = StyleSheet.create({
  panel: { flex: 2, minWidth: 0, paddingBottom: Spacing.sm },
  search: { flex: 1, maxWidth: 420, marginLeft: 'auto' },
  // Room for the bar of the selection, which lies over the list.
  listContent: { paddingBottom: 72, backgroundColor: Colors.background },
});
