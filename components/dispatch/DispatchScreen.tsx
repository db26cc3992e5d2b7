import { useFocusEffect } from 'expo-router';
import { useCallback } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDrivers } from '../../app/context/DriverContext';
import { useI18n } from '../../app/i18n/I18nContext';
import { useTenantScope } from '../../app/providers/TenantScope';
import { refreshIfOld } from '../../app/store/drivers/follower';
import { useOrderStore } from '../../app/store/useOrderStore';
import { Spacing } from '../theme';
import { TourTarget } from '../tour/TourTarget';
import { Loading } from '../ui/Loading';
import { Dialogs } from './Dialogs';
import { DriversPanel } from './DriversPanel';
import { OrdersPanel } from './OrdersPanel';
import { StatsBar } from './StatsBar';
import { useBoardUpkeep } from './useBoardUpkeep';
import { useFocusRequest } from './useFocusRequest';

/** Where deliveries are sent out: the orders that the kitchen has released, and who can take them. */
export default function DispatchScreen() {
  const { t } = useI18n();
  const { loading: isFleetLoading, drivers, ensureDriversLoaded } = useDrivers();
  const { businessId, locationId } = useTenantScope();
  const isBookLoading = useOrderStore(({ isLoading }) => isLoading);
  const hasOrders = useOrderStore(({ deliveryOrders }) => deliveryOrders.length > 0);
  useFocusEffect(
    useCallback(() => {
      if (!businessId || !locationId) return;
      void useOrderStore.getState().initialize(businessId, locationId);
      ensureDriversLoaded();
      refreshIfOld();
    }, [businessId, locationId, ensureDriversLoaded]),
  );
  if ((isBookLoading || isFleetLoading) && !hasOrders && drivers.length === 0) {
    return <Loading text={t('dispatch.loading')} textSize="lg" />;
  }
  // Another location is another board.
  return <Board key={`${businessId} ${locationId}`} />;
}

function Board() {
  useBoardUpkeep();
  useFocusRequest();
  return (
    <View style={styles.screen}>
      <StatsBar />
      <TourTarget id="dispatch-content" style={styles.panels}>
        <OrdersPanel />
        <DriversPanel />
      </TourTarget>
      <Dialogs />
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, gap: Spacing.sm, paddingTop: Spacing.sm + 2, paddingHorizontal: Spacing.md },
  panels: { flex: 1, minHeight: 0, flexDirection: 'row', gap: Spacing.md },
});
