import { StyleSheet, Text, View } from 'react-native';
import type { Location } from '../../app/data/types';
import { useI18n } from '../../app/i18n/I18nContext';
import { getActiveStoreTimeZone } from '../../app/utils/storeTimeZone';
import { Colors, FontSizes, Spacing } from '../theme';
import { IconButton } from '../ui/IconButton';
import { Schedule } from './fulfillmentTime/Schedule';
import { Sheet } from './fulfillmentTime/Sheet';
import type { WorkingHoursSource } from './fulfillmentTime/storeDays';
import { useWorkingHours } from './fulfillmentTime/useWorkingHours';

interface ScheduleDialogProps {
  onClose: () => void;
  /** Takes the chosen instant as an ISO text. */
  onSelectTime: (time: string) => void;
  workingHours?: WorkingHoursSource;
  /** The location that is ordered from, or a list that begins with it. */
  locations?: Location | Location[] | null;
  /** Whose opening hours hold: "delivery", "pickup" or "standard". */
  fulfillmentType?: string;
}

/** Chooses when an order is to be ready. */
export default function FulfillmentTimeModal({
  visible,
  ...dialog
}: ScheduleDialogProps & { visible: boolean }) {
  return visible ? <ScheduleDialog {...dialog} /> : null;
}

function ScheduleDialog({
  onClose,
  onSelectTime,
  workingHours,
  locations,
  fulfillmentType = 'standard',
}: ScheduleDialogProps) {
  const location = Array.isArray(locations) ? locations[0] : locations;
  const hours = useWorkingHours(workingHours, location);
  const zoneOfHours = Array.isArray(hours) ? null : hours?.timezone;
  const timeZone = getActiveStoreTimeZone(zoneOfHours || location?.timezone || location?.time_zone);
  const source = { hours, channel: fulfillmentType, timeZone };
  return (
    <Sheet onClose={onClose}>
      {hours ? (
        // Hours that say the same are no reason to forget the chosen time.
        <Schedule key={JSON.stringify(source)} {...source} onSelectTime={onSelectTime} onClose={onClose} />
      ) : (
        <LoadingHours onClose={onClose} />
      )}
    </Sheet>
  );
}

function LoadingHours({ onClose }: { onClose: () => void }) {
  const { t } = useI18n();
  return (
    <View style={styles.loading}>
      <Text style={styles.loadingText}>{t('pos.fulfillmentTime.loadingHours')}</Text>
      <IconButton icon="close" label={t('common.close')} onPress={onClose} style={styles.close} />
    </View>
  );
}

const styles = StyleSheet.create({
  loading: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  loadingText: { fontSize: FontSizes.lg, color: Colors.gray500 },
  close: { position: 'absolute', top: Spacing.sm, right: Spacing.md },
});
