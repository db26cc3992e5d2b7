import { ScrollView, StyleSheet } from 'react-native';
import type { Location } from '../../app/data/types';
import { useI18n } from '../../app/i18n/I18nContext';
import { useTenantScope } from '../../app/providers/TenantScope';
import { addressLine } from '../auth/location/addressLine';
import { LocationCard } from '../auth/location/LocationCard';
import { Spacing } from '../theme';
import { AppModal } from '../ui/AppModal';
import { DialogTitleBar } from '../ui/DialogTitleBar';

interface LocationPickerProps {
  visible: boolean;
  locations: readonly Location[];
  onClose: () => void;
  onPick: (location: Location) => void;
}

export function LocationPicker({ visible, locations, onClose, onPick }: LocationPickerProps) {
  const { t } = useI18n();
  const { locationId } = useTenantScope();
  return (
    <AppModal
      visible={visible}
      onRequestClose={onClose}
      closesOnOutsideTap
      width={500}
      cardStyle={styles.card}
    >
      <DialogTitleBar
        icon="location-outline"
        title={t('settings.location.selectLocation')}
        onClose={onClose}
      />
      <ScrollView accessibilityRole="radiogroup" contentContainerStyle={styles.list}>
        {locations.map((location) => (
          <LocationCard
            key={location.id}
            name={location.name}
            address={addressLine(location, t)}
            isSelected={location.id === locationId}
            onPress={() => onPick(location)}
          />
        ))}
      </ScrollView>
    </AppModal>
  );
}

const styles = StyleSheet.create({
  card: { maxHeight: '80%' },
  list: { gap: Spacing.md - 4, padding: Spacing.md },
});
