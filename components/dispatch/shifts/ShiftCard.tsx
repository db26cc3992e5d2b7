import { StyleSheet, Text, View } from 'react-native';
import type { DriverShift } from '../../../app/data/types';
import { useI18n } from '../../../app/i18n/I18nContext';
import { DRIVER_POOL_TYPES } from '../../../app/shared/vocab';
import { formatUsTime } from '../../../app/utils/money';
import { BorderRadius, Colors, FontSizes, Spacing } from '../../theme';
import { Button } from '../../ui/Button';
import { Notice } from '../../ui/Notice';
import { shieldLastTap } from '../../ui/TapGuard';
import { useIsRunning } from '../actions/change';
import { printDriverRapportFlow } from '../actions/printing';
import { recalculateShiftFlow, requestSettle, startLedgerEdit } from '../actions/shifts';
import { setBoardState, useBoardState } from '../board/boardState';
import { activeDeliveriesOfShift } from '../board/deliveries';
import { LedgerEditor } from './LedgerEditor';
import { settlementOf } from './settlement';
import { SettlementBanner } from './SettlementBanner';
import { ShiftLedger } from './ShiftLedger';

const SETTLE_TEXTS = {
  floatHeld: 'returnFloatSettleBtn',
  driverOwes: 'confirmReceivedSettleBtn',
  restaurantOwes: 'confirmPaidSettleBtn',
  even: 'settleCloseBtn',
} as const;

/** One driver's shift: what was earned, what cash is held, who owes whom, and its end. */
export function DispatchShiftCard({ shift }: { shift: DriverShift }) {
  const { t } = useI18n();
  const isSettling = useIsRunning('settle', shift.id);
  const isRecalculating = useIsRunning('recalculate', shift.id);
  const isSaving = useIsRunning('saveLedger', shift.id);
  const isPrinting = useIsRunning('printRapport', shift.id);
  const isBusy = isSettling || isRecalculating || isSaving || isPrinting;
  const edit = useBoardState(({ ledgerEdit }) => (ledgerEdit?.shiftId === shift.id ? ledgerEdit : null));
  // All shifts share one editor: opened for another one, it would lose the amounts if they can't be saved.
  const editedId = useBoardState(({ ledgerEdit }) => ledgerEdit?.shiftId);
  const isEditorBusy = useIsRunning('saveLedger', editedId);
  const { kind, amount } = settlementOf(shift);
  const { length: active } = activeDeliveriesOfShift(shift);
  return (
    <View testID={`driver-shift-${shift.id}`} style={styles.card}>
      <View style={styles.header}>
        <DriverName shift={shift} />
        <Button
          label={t('dispatch.settlementModal.recalculate')}
          icon="refresh"
          look="outline"
          size="small"
          busy={isRecalculating}
          disabled={isBusy}
          onPress={() => void recalculateShiftFlow(shift)}
        />
        <Button
          label={t(edit ? 'common.cancel' : 'dispatch.settlementModal.editFloatDrop')}
          icon={edit ? 'close' : 'pencil'}
          look="outline"
          size="small"
          disabled={isSaving || isEditorBusy || isSettling}
          onPress={() => {
            if (edit) setBoardState({ ledgerEdit: null });
            else startLedgerEdit(shift);
            // The second tap of a double one would undo this.
            shieldLastTap();
          }}
        />
      </View>
      <Text style={styles.meta}>
        {t('dispatch.settlementModal.shiftMeta', {
          time: formatUsTime(shift.started_at),
          count: shift.total_deliveries ?? 0,
          miles: (shift.total_miles ?? 0).toFixed(1),
        })}
      </Text>
      {edit ? <LedgerEditor edit={edit} isSaving={isSaving} /> : null}
      <ShiftLedger shift={shift} />
      <SettlementBanner kind={kind} amount={amount} />
      {active > 0 ? (
        <Notice
          tone="warning"
          text={t('dispatch.settlementModal.activeDeliveriesBlock', { count: active })}
        />
      ) : null}
      <Button
        label={t('dispatch.settlementModal.printDriverRapportEscPos')}
        icon="print-outline"
        look="outline"
        size="small"
        disabled={isBusy}
        onPress={() => void printDriverRapportFlow(shift)}
      />
      <Button
        label={t(`dispatch.settlementModal.${SETTLE_TEXTS[kind]}`, { amount })}
        icon="checkmark-done"
        busy={isSettling}
        // Amounts that were typed but not saved would be missing.
        disabled={isBusy || active > 0 || edit !== null}
        onPress={() => void requestSettle(shift)}
      />
    </View>
  );
}

function DriverName({ shift: { driver } }: { shift: DriverShift }) {
  const { t } = useI18n();
  const isPooled = driver?.driver_pool_type === DRIVER_POOL_TYPES.POOLED;
  return (
    <View style={styles.driver}>
      <Text numberOfLines={1} style={styles.name}>
        {driver?.name || t('common.roles.driver')}
      </Text>
      <Text style={[styles.pool, isPooled && styles.pooled]}>
        {t(`dispatch.settlementModal.${isPooled ? 'poolPooled' : 'poolInternal'}`)}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    gap: Spacing.sm + 4,
    padding: Spacing.md,
    borderWidth: 1,
    borderColor: Colors.border,
    borderRadius: BorderRadius.xl,
    backgroundColor: Colors.white,
  },
  header: { flexDirection: 'row', alignItems: 'center', gap: Spacing.sm },
  // The tag goes below a long name.
  driver: {
    flex: 1,
    minWidth: 0,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    columnGap: Spacing.sm,
  },
  name: { flexShrink: 1, fontSize: FontSizes.lg, fontWeight: '800', color: Colors.gray900 },
  pool: {
    paddingHorizontal: 8,
    borderRadius: BorderRadius.full,
    fontSize: FontSizes.xs,
    lineHeight: 20,
    fontWeight: '700',
    color: '#1D4ED8',
    backgroundColor: '#DBEAFE',
  },
  pooled: { color: '#6D28D9', backgroundColor: '#EDE9FE' },
  meta: { marginTop: -Spacing.xs, fontSize: FontSizes.sm, color: Colors.gray500 },
});
