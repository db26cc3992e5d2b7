import { useEffect, useState } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';
import { fetchLocationsForBusiness } from '../../app/data/restaurant/locations';
import type { Location } from '../../app/data/types';
import { useI18n } from '../../app/i18n/I18nContext';
import { useTenantScope } from '../../app/providers/TenantScope';
import { openAfter } from '../../app/store/openAfter';
import { showToast } from '../../app/store/toasts';
import { ConfirmModal } from '../ConfirmModal';
import { Colors, FontSizes, Spacing } from '../theme';
import { BusyCover } from '../ui/BusyCover';
import { Button } from '../ui/Button';
import { Notice } from '../ui/Notice';
import { keepReading } from './keepReading';
import { LocationPicker } from './LocationPicker';
import { SettingsSection } from './SettingsSection';
import { isOpen, type TimeClock } from './timeClock';
import { useLocationSwitch } from './useLocationSwitch';

/** Where this register works, and the way to another location of the business. */
export function LocationSection({ clock }: { clock: TimeClock }) {
  const { t } = useI18n();
  const { activeRestaurant, isLoading } = useTenantScope();
  const locations = useLocations();
  return (
    <SettingsSection icon="location-outline" title={t('settings.location.sectionTitle')}>
      {isLoading || locations === null ? (
        <View style={styles.loading}>
          <ActivityIndicator size="small" color={Colors.primary} />
          <Text style={styles.label}>{t('common.loading')}</Text>
        </View>
      ) : (
        <>
          <View>
            <Text style={styles.label}>{t('settings.location.currentLocation')}</Text>
            <Text style={styles.name}>{activeRestaurant?.name ?? t('settings.location.noneSelected')}</Text>
          </View>
          {locations.length > 1 ? <Switch locations={locations} clock={clock} /> : null}
          {locations.length === 0 && !activeRestaurant ? (
            <Notice tone="warning" text={t('settings.location.noneAvailable')} />
          ) : null}
        </>
      )}
    </SettingsSection>
  );
}

/** Null until they are known. */
function useLocations(): readonly Location[] | null {
  const { businessId } = useTenantScope();
  const [known, setKnown] = useState<{ businessId: number; locations: Location[] } | null>(null);
  useEffect(() => {
    if (!businessId) return undefined;
    return keepReading(
      () => fetchLocationsForBusiness(businessId, { includeWorkingHours: true }),
      (locations) => setKnown({ businessId, locations: locations ?? [] }),
    );
  }, [businessId]);
  if (!businessId) return [];
  return known?.businessId === businessId ? known.locations : null;
}

function Switch({ locations, clock }: { locations: readonly Location[]; clock: TimeClock }) {
  const { t } = useI18n();
  const isClockedIn = useStore(clock.store, isOpen);
  const [isPicking, setIsPicking] = useState(false);
  const { choose, isSwitching, isAskingForCart, proceed, cancel } = useLocationSwitch();
  const refuse = () =>
    showToast('error', t('settings.location.cannotSwitchTitle'), t('settings.location.cannotSwitchMsg'));
  const open = () =>
    openAfter(clock.isClockedIn(), (isRefused) => (isRefused ? refuse() : setIsPicking(true)));
  return (
    <>
      <Button
        look="outline"
        icon="location-outline"
        trailingIcon="chevron-forward"
        label={t('settings.location.selectLocation')}
        disabled={isClockedIn}
        onPress={() => void open()}
      />
      {isClockedIn ? <Text style={styles.warning}>⚠ {t('settings.location.clockOutWarning')}</Text> : null}
      <LocationPicker
        visible={isPicking}
        locations={locations}
        onClose={() => setIsPicking(false)}
        onPick={(location) => {
          setIsPicking(false);
          // Known only by now, when the list was opened without a network.
          if (isClockedIn) refuse();
          else choose(location);
        }}
      />
      <ConfirmModal
        visible={isAskingForCart}
        title={t('settings.clearCartModal.title')}
        message={t('settings.clearCartModal.message')}
        confirmText={t('settings.clearCartModal.confirm')}
        iconName="warning-outline"
        onConfirm={proceed}
        onCancel={cancel}
      />
      <BusyCover visible={isSwitching} text={t('settingsTab.switching')} />
    </>
  );
}

const styles = StyleSheet.create({
  loading: { flexDirection: 'row', alignItems: 'center', gap: Spacing.sm },
  label: { fontSize: FontSizes.sm, color: Colors.gray500 },
  name: { fontSize: FontSizes.lg, fontWeight: '700', color: Colors.gray900 },
  warning: { fontSize: FontSizes.sm, fontWeight: '600', color: '#B45309' },
});
