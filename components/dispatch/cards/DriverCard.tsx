import { memo } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { useI18n } from '../../../app/i18n/I18nContext';
import { DRIVER_STATUSES } from '../../../app/shared/vocab';
import type { FleetDriver } from '../../../app/store/drivers/types';
import { BorderRadius, Colors, FontSizes, Spacing } from '../../theme';
import { assignOrdersToDriverFlow } from '../actions/assign';
import { requestReturn } from '../actions/delivery';
import { BUSY, getDriverStatusMeta, resolveEffectiveDriverStatus } from '../board/driverStatus';
import { BoardCard } from './BoardCard';
import { CardButton } from './CardButton';

const { OFFLINE, ON_BREAK, ON_DELIVERY } = DRIVER_STATUSES;

const TINTS = new Map<string, object>([
  [ON_DELIVERY, { borderColor: '#93C5FD', backgroundColor: '#EFF6FF' }],
  [ON_BREAK, { borderColor: '#FCD34D', backgroundColor: '#FFFBEB' }],
]);

interface DispatchDriverCardProps {
  driver: FleetDriver;
  activeOrders: number;
  completedToday: number;
  /** Orders are selected, and a tap sends the driver out with them. */
  hasSelection: boolean;
  /** The selected order is to be taken from this very driver. */
  isCurrentReassignDriver: boolean;
  /** Other orders are still being given to this driver. */
  isAssigning: boolean;
  isReturning: boolean;
}

export const DispatchDriverCard = memo(function DispatchDriverCard({
  driver,
  activeOrders,
  completedToday,
  hasSelection,
  isCurrentReassignDriver,
  isAssigning,
  isReturning,
}: DispatchDriverCardProps) {
  const { t } = useI18n();
  const status = resolveEffectiveDriverStatus(driver, activeOrders);
  const { label, color } = getDriverStatusMeta(status, t);
  const isAssignable = hasSelection && status !== OFFLINE && !isCurrentReassignDriver && !isAssigning;
  const canMarkReturned = activeOrders > 0 || status === BUSY || status === ON_BREAK;
  const returnLabel = t(`dispatch.driverCard.${activeOrders > 0 ? 'returned' : 'available'}`);
  return (
    <BoardCard
      testID={`dispatch-driver-${driver.driverKey}`}
      label={driver.name}
      role="button"
      isRaised={isAssignable}
      disabled={!isAssignable}
      onPress={() => void assignOrdersToDriverFlow(driver)}
      lift={1.5}
      growth={0.006}
      style={[styles.card, TINTS.get(status), hasSelection && !isAssignable && styles.dimmed]}
    >
      <View style={[styles.row, styles.untouched]}>
        <Text numberOfLines={1} style={styles.name}>
          {driver.name}
        </Text>
        {isCurrentReassignDriver ? (
          <Text style={styles.current}>{t('dispatch.driverCard.currentBadge')}</Text>
        ) : null}
        <Text style={[styles.status, { color, borderColor: color, backgroundColor: `${color}18` }]}>
          {label}
        </Text>
      </View>
      <View style={[styles.row, styles.footer]}>
        <Text style={[styles.stats, styles.untouched]}>
          {t('dispatch.driverCard.stats', { active: activeOrders, today: completedToday })}
        </Text>
        {isAssigning ? (
          <ActivityIndicator size="small" color={Colors.gray700} />
        ) : !hasSelection && canMarkReturned ? (
          <CardButton
            icon={activeOrders > 0 ? 'checkmark-done' : 'checkmark-circle-outline'}
            text={returnLabel}
            label={returnLabel}
            tone="green"
            disabled={isReturning}
            busy={isReturning}
            dimmed={isReturning}
            onPress={() => requestReturn(driver)}
          />
        ) : null}
      </View>
    </BoardCard>
  );
});

const styles = StyleSheet.create({
  card: { height: 84, justifyContent: 'center', paddingHorizontal: Spacing.md - 2 },
  dimmed: { opacity: 0.45 },
  untouched: { pointerEvents: 'none' },
  row: { flexDirection: 'row', alignItems: 'center', gap: Spacing.sm, pointerEvents: 'box-none' },
  footer: { height: 44, marginTop: Spacing.xs, justifyContent: 'space-between' },
  name: { flexShrink: 1, flexGrow: 1, fontSize: FontSizes.md, fontWeight: '700', color: Colors.gray900 },
  current: {
    paddingHorizontal: 8,
    borderRadius: BorderRadius.full,
    fontSize: FontSizes.xs,
    lineHeight: 20,
    fontWeight: '600',
    color: Colors.gray600,
    backgroundColor: Colors.gray200,
  },
  status: {
    flexShrink: 0,
    paddingHorizontal: 8,
    borderWidth: 1,
    borderRadius: BorderRadius.full,
    fontSize: FontSizes.xs,
    lineHeight: 20,
    fontWeight: '700',
  },
  stats: { flexShrink: 1, fontSize: FontSizes.sm, color: Colors.gray600, fontVariant: ['tabular-nums'] },
});
