import { router } from 'expo-router';
import { memo, useEffect, useMemo, useState } from 'react';
import { View } from 'react-native';
import { useStore } from 'zustand';
import { useI18n } from '../../app/i18n/I18nContext';
import { useTenantScope } from '../../app/providers/TenantScope';
import { tellFailure } from '../../app/services/failure';
import { STATUS_COLORS } from '../../app/services/orders/statusRules';
import type { OrderView } from '../../app/services/orders/types';
import { formatCents } from '../../app/shared/formatters';
import { useOrderStore } from '../../app/store/useOrderStore';
import { Colors } from '../theme';
import { LeftAsFound } from '../tour/LeftAsFound';
import { TourTarget } from '../tour/TourTarget';
import { EmptyBook } from '../ui/EmptyBook';
import { EmptyState } from '../ui/EmptyState';
import { FilterTabs } from '../ui/FilterTabs';
import { PageBar } from '../ui/PageBar';
import { StatCards } from '../ui/StatCards';
import { DailyReportButton } from './DailyReportButton';
import { ListHeader, listStyles, OrderSearch } from './list/ListPage';
import { OrderActions } from './orderActions';
import { OrderDialogs } from './OrderDialogs';
import { countByStatus, LISTED_STATUSES, type StatusFilter, sumRevenueCents } from './orderList';
import { OrderTable } from './OrderTable';
import { PAGE_SIZE, useOrderList, orderListView } from './useOrderList';

/** The day's orders: what the kitchen does, what is to be paid, what was given back. */
export function OrdersScreen() {
  const { t } = useI18n();
  const orders = useOrderStore((book) => book.orders);
  const [actions] = useState(() => new OrderActions(() => router.replace('/(tabs)/pos')));
  const { isRefreshing, refresh } = useRefresh();
  return (
    <View style={listStyles.screen}>
      <ListHeader
        title={t('orders.title')}
        stats={<OrderStats orders={orders} />}
        isRefreshing={isRefreshing}
        onRefresh={refresh}
      >
        <DailyReportButton />
      </ListHeader>
      <OrderList orders={orders} isRefreshing={isRefreshing} actions={actions} />
      <OrderDialogs actions={actions} />
    </View>
  );
}

function useRefresh() {
  const { t } = useI18n();
  const { activeRestaurant } = useTenantScope();
  const [isRefreshing, setIsRefreshing] = useState(false);
  const businessId = activeRestaurant?.business_id;
  const locationId = activeRestaurant?.id;

  useEffect(() => {
    // A new business day may have begun since the last visit.
    if (businessId && locationId) void useOrderStore.getState().initialize(businessId, locationId);
  }, [businessId, locationId]);

  const refresh = async () => {
    if (!businessId || !locationId) return;
    setIsRefreshing(true);
    await useOrderStore.getState().initialize(businessId, locationId, true);
    setIsRefreshing(false);
    const { error } = useOrderStore.getState();
    if (error) tellFailure(t('orderList.notLoaded'), error);
  };
  return { isRefreshing, refresh: () => void refresh() };
}

function OrderStats({ orders }: { orders: readonly OrderView[] }) {
  const { t, formatOrderStatus } = useI18n();
  const counts = useMemo(() => countByStatus(orders), [orders]);
  const revenueCents = useMemo(() => sumRevenueCents(orders), [orders]);
  const { pending, preparing, ready } = STATUS_COLORS;
  return (
    <TourTarget id="orders-stats-bar">
      <StatCards
        stats={[
          { icon: 'receipt', color: Colors.primary, label: t('common.total'), value: orders.length },
          { icon: 'time', color: pending, label: formatOrderStatus('pending'), value: counts.pending ?? 0 },
          {
            icon: 'restaurant',
            color: preparing,
            label: formatOrderStatus('preparing'),
            value: counts['in-process'] ?? 0,
          },
          { icon: 'cash', color: ready, label: t('orders.stats.revenue'), value: formatCents(revenueCents) },
        ]}
      />
    </TourTarget>
  );
}

/** Each time with another nonce, or the board would take the second request for the first. */
function showOnDispatchBoard({ id, orderNumber }: OrderView): void {
  const [focusOrderId, focusOrderNumber] = [String(id), String(orderNumber)];
  const params = { focusOrderId, focusOrderNumber, focusNonce: String(Date.now()) };
  router.replace({ pathname: '/(tabs)/dispatch', params });
}

interface OrderListProps {
  orders: readonly OrderView[];
  isRefreshing: boolean;
  actions: OrderActions;
}

function OrderList({ orders, isRefreshing, actions }: OrderListProps) {
  const list = useOrderList(orders);
  const busyIds = useStore(actions.store, (state) => state.busyIds);
  return (
    <TourTarget id="orders-content" style={listStyles.content}>
      <LeftAsFound store={orderListView} />
      <View style={listStyles.filters}>
        <TourTarget id="orders-status-tabs" interactiveEvent="orders-status-tap" style={listStyles.tabs}>
          <StatusTabs orders={orders} chosen={list.status} onChoose={list.setStatus} />
        </TourTarget>
        <OrderSearch value={list.search} onChangeText={list.setSearch} />
      </View>
      <TourTarget id="orders-table-area" style={listStyles.area}>
        {list.shown.length > 0 ? (
          <OrderTable
            orders={list.shown}
            busyIds={busyIds}
            sortConfig={list.sort}
            onSortChange={list.sortBy}
            onOrderPress={actions.open}
            onStatusUpdate={actions.changeStatus}
            onPrintReceipt={actions.printReceipt}
            onCollectPayment={actions.collectPayment}
            onDispatchOrder={showOnDispatchBoard}
          />
        ) : (
          <NoOrders isFiltered={list.isFiltered} isRefreshing={isRefreshing} />
        )}
      </TourTarget>
      {orders.length > PAGE_SIZE ? <PageBar {...list.pages} /> : null}
    </TourTarget>
  );
}

interface StatusTabsProps {
  orders: readonly OrderView[];
  chosen: StatusFilter;
  onChoose: (status: StatusFilter) => void;
}

const StatusTabs = memo(function StatusTabs({ orders, ...props }: StatusTabsProps) {
  const { t, formatOrderStatus } = useI18n();
  const counts = countByStatus(orders);
  const tabs = LISTED_STATUSES.map((key) => ({
    key,
    label: formatOrderStatus(key),
    count: counts[key] ?? 0,
  }));
  return (
    <FilterTabs<StatusFilter>
      tabs={[{ key: 'all', label: t('common.all'), count: orders.length }, ...tabs]}
      {...props}
    />
  );
});

function NoOrders({ isFiltered, isRefreshing }: { isFiltered: boolean; isRefreshing: boolean }) {
  const { t } = useI18n();
  const text = isFiltered ? 'orders.emptyFilteredSubtitle' : 'orders.emptySubtitle';
  return (
    <EmptyBook isRefreshing={isRefreshing}>
      <EmptyState icon="receipt-outline" title={t('orders.emptyTitle')} text={t(text)} />
    </EmptyBook>
  );
}
