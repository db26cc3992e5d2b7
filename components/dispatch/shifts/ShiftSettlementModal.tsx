import { useEffect } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { useI18n } from '../../../app/i18n/I18nContext';
import { fleetOperations } from '../../../app/services/drivers';
import { useFleetStore } from '../../../app/store/drivers/fleet';
import { Colors, Spacing } from '../../theme';
import { AppModal } from '../../ui/AppModal';
import { DialogTitleBar } from '../../ui/DialogTitleBar';
import { EmptyState } from '../../ui/EmptyState';
import { Loading } from '../../ui/Loading';
import { useDialogRoom } from '../../ui/useDialogRoom';
import { DispatchShiftCard } from './ShiftCard';

const RECALCULATE_MS = 60_000;

/** Every shift that is not settled yet. */
export function ShiftSettlementModal({ onClose }: { onClose: () => void }) {
  const { t } = useI18n();
  const shifts = useFleetStore(({ driverShifts }) => driverShifts);
  useEffect(() => {
    const recalculate = () => void fleetOperations.recalculateHourlyShifts();
    recalculate();
    const timer = setInterval(recalculate, RECALCULATE_MS);
    return () => clearInterval(timer);
  }, []);
  const { top, bottom, maxHeight, hasKeyboard } = useDialogRoom();
  return (
    <AppModal
      visible
      onRequestClose={onClose}
      width={680}
      cardStyle={{ maxHeight }}
      areaStyle={[{ paddingTop: top, paddingBottom: bottom }, hasKeyboard && styles.atTop]}
      testID="driver-shifts"
    >
      <DialogTitleBar
        icon="wallet-outline"
        title={t('dispatch.settlementModal.title')}
        subtitle={t('dispatch.settlementModal.subtitle')}
        onClose={onClose}
      />
      <ScrollView
        style={styles.list}
        contentContainerStyle={styles.content}
        keyboardShouldPersistTaps="handled"
      >
        {shifts.length === 0 ? <NoShifts /> : null}
        {shifts.map((shift) => (
          <DispatchShiftCard key={shift.id} shift={shift} />
        ))}
      </ScrollView>
    </AppModal>
  );
}

function NoShifts() {
  const { t } = useI18n();
  const state = useFleetStore(({ shiftsState }) => shiftsState);
  if (state === 'unread') return <Loading />;
  if (state === 'failed') {
    return <EmptyState icon="cloud-offline-outline" title={t('fleet.shiftsNotLoaded')} />;
  }
  return (
    <EmptyState
      icon="cash-outline"
      title={t('dispatch.settlementModal.noDriverShiftTitle')}
      text={t('dispatch.settlementModal.noDriverShiftSubtitle')}
    />
  );
}

const styles = StyleSheet.create({
  atTop: { justifyContent: 'flex-start' },
  list: { flexGrow: 0, flexShrink: 1, backgroundColor: Colors.gray100 },
  content: { gap: Spacing.md, padding: Spacing.md },
});
