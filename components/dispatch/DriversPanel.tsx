import { memo, useCallback } from 'react';
import { FlatList, type ListRenderItemInfo, StyleSheet, Text, View } from 'react-native';
import { useI18n } from '../../app/i18n/I18nContext';
import { DRIVER_STATUSES } from '../../app/shared/vocab';
import { useFleetStore } from '../../app/store/drivers/fleet';
import type { FleetDriver } from '../../app/store/drivers/types';
import { Colors, FontSizes, Spacing } from '../theme';
import { TourTarget } from '../tour/TourTarget';
import { EmptyState } from '../ui/EmptyState';
import { type FilterTab, FilterTabs } from '../ui/FilterTabs';
import { Loading } from '../ui/Loading';
import { useHasRoom } from '../ui/useHasRoom';
import { useIsRunning } from './actions/change';
import { useDispatchBoard } from './board/board';
import { type PoolFilter, setBoardState, useBoardState } from './board/boardState';
import { resolveEffectiveDriverStatus } from './board/driverStatus';
import { DispatchDriverCard } from './cards/DriverCard';
import { panelStyles } from './panelStyles';
import { SelectionChips } from './SelectionChips';

const keyOf = ({ driverKey }: FleetDriver) => driverKey;
const choosePool = (poolFilter: PoolFilter) => setBoardState({ poolFilter });

/** Who can take the orders. */
export const DriversPanel = memo(function DriversPanel() {
  const { t } = useI18n();
  const hasRoom = useHasRoom();
  const { drivers, counts } = useDispatchBoard();
  const isLoading = useFleetStore((fleet) => fleet.loading) && drivers.length === 0;
  const hasFailed = useFleetStore((fleet) => fleet.error !== null) && drivers.length === 0;
  const poolFilter = useBoardState((board) => board.poolFilter);
  const selected = useBoardState((board) => board.selectedOrders.length);
  const ofPool = (pool: PoolFilter) => drivers.filter((driver) => driver.driverPoolType === pool);
  const [internal, pooled] = [ofPool('internal'), ofPool('pooled')];
  const shown = { all: drivers, internal, pooled }[poolFilter];
  const online = drivers.filter((driver) => {
    const activeOrders = counts.get(driver.driverKey)?.activeOrders;
    return resolveEffectiveDriverStatus(driver, activeOrders) !== DRIVER_STATUSES.OFFLINE;
  }).length;
  // The texts have the numbers in them.
  const tabs: FilterTab<PoolFilter>[] = [
    { key: 'all', label: t('dispatch.driversPanel.poolAll', { count: drivers.length }), count: 0 },
    { key: 'internal', label: t('dispatch.driversPanel.poolInternal', { count: internal.length }), count: 0 },
    { key: 'pooled', label: t('dispatch.driversPanel.poolPooled', { count: pooled.length }), count: 0 },
  ];
  const renderDriver = useCallback(
    ({ item }: ListRenderItemInfo<FleetDriver>) => <DriverRow driver={item} />,
    [],
  );
  return (
    <TourTarget id="dispatch-drivers-panel" style={[panelStyles.panel, styles.panel]}>
      {/* In the title's place, so that no driver moves below the finger when an order is selected. */}
      <View style={[panelStyles.header, selected > 0 && styles.narrowGap]}>
        <Text
          accessibilityRole="header"
          numberOfLines={selected > 0 ? 3 : 1}
          style={[panelStyles.title, selected > 0 && (hasRoom ? styles.prompt : styles.tightPrompt)]}
        >
          {selected > 0
            ? t('dispatch.driversPanel.selectDriverPrompt', { count: selected })
            : t('dispatch.driversPanel.title', { online, total: drivers.length })}
        </Text>
        {selected > 0 ? (
          <View style={styles.chips}>
            <SelectionChips inRows />
          </View>
        ) : null}
      </View>
      <TourTarget id="dispatch-driver-tabs" interactiveEvent="dispatch-pool-tap">
        <FilterTabs tabs={tabs} chosen={poolFilter} onChoose={choosePool} />
      </TourTarget>
      {isLoading ? (
        <Loading />
      ) : shown.length === 0 ? (
        <EmptyState
          icon={hasFailed ? 'cloud-offline-outline' : 'people-outline'}
          title={t(hasFailed ? 'fleet.driversNotLoaded' : 'dispatch.driversPanel.noMatchingDrivers')}
        />
      ) : (
        <FlatList
          testID="dispatch-drivers"
          data={shown}
          keyExtractor={keyOf}
          renderItem={renderDriver}
          initialNumToRender={12}
          maxToRenderPerBatch={10}
          windowSize={5}
          showsVerticalScrollIndicator={false}
          style={panelStyles.list}
          contentContainerStyle={panelStyles.listContent}
        />
      )}
    </TourTarget>
  );
});

const NO_COUNTS = { activeOrders: 0, completedToday: 0 };

function DriverRow({ driver }: { driver: FleetDriver }) {
  const { driverKey } = driver;
  const { counts, ordersById, findDriver } = useDispatchBoard();
  const hasSelection = useBoardState(({ selectedOrders }) => selectedOrders.length > 0);
  const reassigned = useBoardState(({ reassignedOrderId: id }) => (id ? ordersById.get(id) : undefined));
  const isAssigning = useIsRunning('assign', driverKey);
  const isReturning = useIsRunning('return', driverKey);
  return (
    <DispatchDriverCard
      driver={driver}
      {...(counts.get(driverKey) ?? NO_COUNTS)}
      hasSelection={hasSelection}
      isCurrentReassignDriver={reassigned !== undefined && findDriver(reassigned)?.driverKey === driverKey}
      isAssigning={isAssigning}
      isReturning={isReturning}
    />
  );
}

const styles = StyleSheet.create({
  prompt: { flexShrink: 1, fontSize: FontSizes.sm + 1, lineHeight: 19 },
  tightPrompt: { flexShrink: 1, fontSize: FontSizes.sm, lineHeight: 16 },
  narrowGap: { gap: Spacing.sm },
  // Two rows of whole chips.
  chips: { flexShrink: 0, maxWidth: '50%', maxHeight: '100%' },
  panel: {
    flex: 1,
    minWidth: 0,
    borderLeftWidth: 1,
    borderLeftColor: Colors.border,
    paddingLeft: Spacing.md,
  },
});
