import { useRouter } from 'expo-router';
import { useEffect, useState } from 'react';
import { View } from 'react-native';
import { useStore } from 'zustand';
import { useI18n } from '../../../app/i18n/I18nContext';
import { useTenantScope } from '../../../app/providers/TenantScope';
import { formatOrderCode } from '../../../app/shared/formatters';
import { formatMoney } from '../../../app/utils/money';
import type { SavedOrder } from '../../../services/savedOrders/types';
import { ConfirmModal } from '../../ConfirmModal';
import { Colors } from '../../theme';
import { TourTarget } from '../../tour/TourTarget';
import { Button } from '../../ui/Button';
import { EmptyState } from '../../ui/EmptyState';
import { FilterTabs } from '../../ui/FilterTabs';
import { lazyDialog } from '../../ui/lazyScreen';
import { Loading } from '../../ui/Loading';
import { PageBar } from '../../ui/PageBar';
import { StatCards } from '../../ui/StatCards';
import { ListHeader, listStyles, OrderSearch } from '../list/ListPage';
import { SavedOrderActions } from './savedOrderActions';
import { getNormalizedOrderForModal } from './savedOrderDetails';
import { SavedOrderTable } from './SavedOrderTable';
import { countByType, SAVED_PAGE_SIZE, SAVED_TYPES, type SavedType, useSavedList } from './useSavedList';

const OrderDetailModal = lazyDialog(() => import('../OrderDetailModal'));

/** Carts that were parked for later. */
export function SavedOrdersScreen() {
  const { t } = useI18n();
  const router = useRouter();
  const { locationId } = useTenantScope();
  const [actions] = useState(() => new SavedOrderActions(() => router.replace('/(tabs)/pos')));
  const { orders, isRefreshing } = useStore(actions.store);
  const list = useSavedList(orders);

  // What the other registers parked since, and what they have resumed.
  useEffect(() => {
    if (locationId) void actions.fetchSavedOrdersFlow();
  }, [actions, locationId]);
  useEffect(() => actions.followNetwork(), [actions]);

  return (
    <View style={listStyles.screen}>
      <ListHeader
        title={t('orders.saved.title')}
        stats={<SavedStats orders={list.found} />}
        isRefreshing={isRefreshing}
        onRefresh={() => void actions.refresh()}
      >
        <Button
          label={t('orders.saved.clearOld')}
          icon="trash-outline"
          look="dangerOutline"
          size="small"
          onPress={() => actions.ask('old')}
        />
      </ListHeader>
      <TourTarget id="saved-content" style={listStyles.content}>
        <View style={listStyles.filters}>
          <TypeTabs orders={orders} chosen={list.type} onChoose={list.setType} />
          <OrderSearch value={list.search} onChangeText={list.setSearch} />
        </View>
        <TourTarget id="saved-table-area" style={listStyles.area}>
          {list.shown.length > 0 ? (
            <SavedOrderTable
              orders={list.shown}
              isRefreshing={isRefreshing}
              onRefresh={() => void actions.refresh()}
              onShow={actions.show}
              onResume={actions.resumeSavedOrderFlow}
              onDelete={actions.ask}
            />
          ) : (
            <NoSavedOrders actions={actions} isFiltered={list.isFiltered} />
          )}
        </TourTarget>
        {list.found.length > SAVED_PAGE_SIZE ? <PageBar {...list.pages} /> : null}
      </TourTarget>
      <SavedOrderDialogs actions={actions} />
    </View>
  );
}

function SavedStats({ orders }: { orders: readonly SavedOrder[] }) {
  const { t } = useI18n();
  const sumOf = (amountOf: (order: SavedOrder) => number) =>
    orders.reduce((sum, order) => sum + amountOf(order), 0);
  return (
    <StatCards
      stats={[
        {
          icon: 'bookmark',
          color: Colors.primary,
          label: t('orders.saved.stats.saved'),
          value: orders.length,
        },
        {
          icon: 'cash',
          color: Colors.success,
          label: t('orders.saved.stats.totalValue'),
          value: formatMoney(sumOf(({ totals }) => totals.total)),
        },
        {
          icon: 'list',
          color: Colors.info,
          label: t('orders.saved.stats.items'),
          value: sumOf(({ items }) => items.length),
        },
      ]}
    />
  );
}

interface TypeTabsProps {
  orders: readonly SavedOrder[];
  chosen: SavedType;
  onChoose: (type: SavedType) => void;
}

function TypeTabs({ orders, ...props }: TypeTabsProps) {
  const { t, formatFulfillmentType } = useI18n();
  const types = SAVED_TYPES.map((key) => ({
    key,
    label: formatFulfillmentType(key),
    count: countByType(orders, key),
  }));
  return (
    <FilterTabs<SavedType>
      tabs={[{ key: 'all', label: t('common.all'), count: orders.length }, ...types]}
      {...props}
    />
  );
}

function NoSavedOrders({ actions, isFiltered }: { actions: SavedOrderActions; isFiltered: boolean }) {
  const { t } = useI18n();
  const { state, isRefreshing } = useStore(actions.store);
  if (state === 'loading' && !isRefreshing) return <Loading text={t('orders.saved.loading')} />;
  if (state === 'failed') {
    return (
      <EmptyState icon="cloud-offline-outline" title={t('orders.saved.loadFailed')}>
        <Button
          label={t('common.retry')}
          icon="refresh"
          busy={isRefreshing}
          onPress={() => void actions.refresh()}
        />
      </EmptyState>
    );
  }
  const text = isFiltered ? 'orders.emptyFilteredSubtitle' : 'orders.saved.emptySubtitle';
  return <EmptyState icon="bookmark-outline" title={t('orders.saved.emptyTitle')} text={t(text)} />;
}

function SavedOrderDialogs({ actions }: { actions: SavedOrderActions }) {
  const { t } = useI18n();
  const { shown, asked } = useStore(actions.store);
  const isAboutOld = asked === 'old';
  const code = asked && !isAboutOld ? ` ${formatOrderCode(asked)}` : '';
  return (
    <>
      <OrderDetailModal
        visible={shown !== null}
        order={shown && getNormalizedOrderForModal(shown)}
        onClose={actions.closeDetails}
        onRestoreOrder={() => shown && void actions.resumeSavedOrderFlow(shown)}
      />
      <ConfirmModal
        visible={asked !== null}
        title={t(isAboutOld ? 'orders.saved.deleteOldTitle' : 'orders.saved.deleteOrderTitle') + code}
        message={t(isAboutOld ? 'orders.saved.deleteOldConfirm' : 'orders.saved.deleteOrderConfirm')}
        confirmText={t('common.delete')}
        onConfirm={() => void actions.confirm()}
        onCancel={actions.cancelAsking}
      />
    </>
  );
}
