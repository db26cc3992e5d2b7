import Ionicons from '@expo/vector-icons/Ionicons';
import { memo, useEffect, useState } from 'react';
import { ActivityIndicator, Pressable, StyleSheet, Text, View } from 'react-native';
import { useI18n } from '../../app/i18n/I18nContext';
import { DRIVER_STATUSES } from '../../app/shared/vocab';
import { useFleetStore } from '../../app/store/drivers/fleet';
import { useOrderStore } from '../../app/store/useOrderStore';
import { getCurrentTenantScope } from '../../app/utils/authStorage';
import { BorderRadius, Colors, FontSizes, Spacing } from '../theme';
import { TourTarget } from '../tour/TourTarget';
import type { IconName } from '../ui/Button';
import { StatCards } from '../ui/StatCards';
import { useHasRoom } from '../ui/useHasRoom';
import { useIsRunning } from './actions/change';
import { printDriverRapportFlow } from './actions/printing';
import { useDispatchBoard } from './board/board';
import { setBoardState } from './board/boardState';
import { averageDeliveryMinutes } from './board/deliveries';
import { getDispatchStatusColor } from './board/dispatchOrder';
import { resolveEffectiveDriverStatus } from './board/driverStatus';
import { ErrorBanner } from './ErrorBanner';

/** The evening at a glance, and what is done with whole shifts. */
export const StatsBar = memo(function StatsBar() {
  const { t } = useI18n();
  const { orders, drivers, counts } = useDispatchBoard();
  const deliveries = useFleetStore(({ deliveryAssignments }) => deliveryAssignments);
  const minutes = averageDeliveryMinutes(deliveries, getCurrentTenantScope().activeRestaurant);
  const waiting = orders.filter(({ dispatchStatus }) => dispatchStatus === 'pending').length;
  const delivered = orders.filter(({ dispatchStatus }) => dispatchStatus === 'delivered').length;
  const available = drivers.filter((driver) => {
    const activeOrders = counts.get(driver.driverKey)?.activeOrders;
    return resolveEffectiveDriverStatus(driver, activeOrders) === DRIVER_STATUSES.AVAILABLE;
  });
  return (
    <TourTarget id="dispatch-stats-bar" style={styles.bar}>
      <ErrorBanner>
        <StatCards
          stats={[
            {
              icon: 'hourglass-outline',
              color: getDispatchStatusColor('pending'),
              label: t('dispatch.stats.notAssigned'),
              value: waiting,
            },
            {
              icon: 'bicycle',
              color: getDispatchStatusColor('assigned'),
              label: t('dispatch.stats.active'),
              value: orders.length - waiting - delivered,
            },
            {
              icon: 'people-outline',
              color: Colors.success,
              label: t('dispatch.stats.availableDrivers'),
              value: available.length,
            },
            {
              icon: 'time-outline',
              color: Colors.gray500,
              label: t('dispatch.stats.avgTime'),
              value: minutes === null ? '--' : t('dispatch.stats.avgTimeMinutes', { minutes }),
            },
          ]}
        />
        <RefreshSign />
      </ErrorBanner>
      <ShiftActions />
    </TourTarget>
  );
});

function ShiftActions() {
  const { t } = useI18n();
  const shifts = useFleetStore(({ driverShifts }) => driverShifts);
  const isRead = useFleetStore(({ shiftsState }) => shiftsState === 'read');
  const isPrinting = useIsRunning('printRapport', shifts[0]?.id);
  const noShift = isRead ? t('dispatch.actions.noDriverShift') : '--';
  return (
    <TourTarget id="dispatch-top-actions" style={styles.actions}>
      <Action
        icon="print-outline"
        title={t(`dispatch.actions.${isPrinting ? 'printing' : 'printDriverRapport'}`)}
        subtitle={shifts.length > 0 ? t('dispatch.actions.escposReceipt') : noShift}
        isBusy={isPrinting}
        dimmed={shifts.length === 0}
        onPress={() => void printDriverRapportFlow(shifts[0])}
      />
      <Action
        icon="wallet-outline"
        title={t('dispatch.actions.driverShiftsAndCash')}
        subtitle={shifts.length > 0 ? t('dispatch.actions.openShifts', { count: shifts.length }) : noShift}
        onPress={() => setBoardState({ showSettlementModal: true })}
      />
    </TourTarget>
  );
}

interface ActionProps {
  icon: IconName;
  title: string;
  subtitle: string;
  isBusy?: boolean;
  dimmed?: boolean;
  onPress: () => void;
}

function Action({ icon, title, subtitle, isBusy = false, dimmed = false, onPress }: ActionProps) {
  const hasRoom = useHasRoom();
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={title}
      disabled={isBusy}
      onPress={onPress}
      style={({ pressed }) => [styles.action, pressed && styles.pressed, (isBusy || dimmed) && styles.dimmed]}
    >
      {isBusy ? (
        <ActivityIndicator size="small" color={Colors.gray700} />
      ) : (
        <Ionicons name={icon} size={20} color={Colors.gray700} />
      )}
      <View style={!hasRoom && styles.narrow}>
        <Text style={styles.actionTitle}>{title}</Text>
        {hasRoom ? <Text style={styles.actionSubtitle}>{subtitle}</Text> : null}
      </View>
    </Pressable>
  );
}

const LATE_MS = 700;
const OLD_MS = 120_000;

/** For a slow network only. Drivers are read each minute and at each change: a sign is due only when that has failed. */
function RefreshSign() {
  const isLoading = useOrderStore((book) => book.isLoading);
  const isOverdue = useFleetStore(
    ({ isRefreshing, lastFetchTime }) => isRefreshing && Date.now() - (lastFetchTime ?? 0) > OLD_MS,
  );
  return isLoading || isOverdue ? <LateSpinner /> : null;
}

function LateSpinner() {
  const [isLate, setIsLate] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setIsLate(true), LATE_MS);
    return () => clearTimeout(timer);
  }, []);
  return isLate ? <ActivityIndicator size="small" color={Colors.gray400} style={styles.sign} /> : null;
}

const styles = StyleSheet.create({
  bar: { flexDirection: 'row', alignItems: 'center', gap: Spacing.sm },
  // In the last card, beside the average time.
  sign: { position: 'absolute', top: 0, right: Spacing.sm + 4, bottom: 0 },
  actions: { flexDirection: 'row', gap: Spacing.sm },
  action: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.sm,
    paddingHorizontal: Spacing.sm + 4,
    borderWidth: 1,
    borderColor: Colors.borderDark,
    borderRadius: BorderRadius.lg,
    backgroundColor: Colors.white,
  },
  pressed: { backgroundColor: Colors.gray100 },
  dimmed: { opacity: 0.55 },
  narrow: { maxWidth: 108 },
  actionTitle: { fontSize: FontSizes.sm, fontWeight: '700', color: Colors.gray900 },
  actionSubtitle: { fontSize: FontSizes.xs, color: Colors.gray500 },
});
