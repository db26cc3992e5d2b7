import Ionicons from '@expo/vector-icons/Ionicons';
import { useEffect } from 'react';
import { ActivityIndicator, FlatList, Pressable, StyleSheet, Text, View } from 'react-native';
import { useDrivers } from '../../app/context/DriverContext';
import { useI18n } from '../../app/i18n/I18nContext';
import { useTenantScope } from '../../app/providers/TenantScope';
import { countOrdersByDriver } from '../../app/store/drivers/orderCounts';
import type { FleetDriver } from '../../app/store/drivers/types';
import { BorderRadius, Colors, FontSizes, Spacing } from '../theme';
import { AppModal } from '../ui/AppModal';
import { DialogTitleBar } from '../ui/DialogTitleBar';

interface DriverPickerProps {
  visible: boolean;
  onClose: () => void;
  onPick: (driver: FleetDriver) => void;
}

/** Whose statement to print. */
export function DriverPicker({ visible, onClose, onPick }: DriverPickerProps) {
  const { t } = useI18n();
  return (
    <AppModal
      visible={visible}
      onRequestClose={onClose}
      closesOnOutsideTap
      width={400}
      cardStyle={styles.card}
    >
      <DialogTitleBar icon="car-outline" title={t('settings.driverModal.title')} onClose={onClose} />
      <DriverList onPick={onPick} />
    </AppModal>
  );
}

/** Apart from the dialog, which stands on the page unopened: nothing is counted before somebody looks. */
function DriverList({ onPick }: Pick<DriverPickerProps, 'onPick'>) {
  const { t } = useI18n();
  const { drivers, deliveryAssignments, loading, ensureDriversLoaded } = useDrivers();
  const { activeRestaurant } = useTenantScope();
  // A driver's own record counts all that he ever brought.
  const deliveries = deliveryAssignments.map((assignment) => ({
    assignment,
    deliveryStatus: assignment.status,
  }));
  const counts = countOrdersByDriver(drivers, deliveries, activeRestaurant);
  useEffect(() => {
    ensureDriversLoaded();
  }, [ensureDriversLoaded]);
  return (
    <FlatList
      data={drivers}
      keyExtractor={({ driverKey }) => driverKey}
      renderItem={({ item }) => (
        <DriverRow
          driver={item}
          count={counts.get(item.driverKey)?.completedToday ?? 0}
          onPress={() => onPick(item)}
        />
      )}
      ListEmptyComponent={
        <View style={styles.empty}>
          {loading ? (
            <ActivityIndicator color={Colors.primary} />
          ) : (
            <Text style={styles.small}>{t('settings.driverModal.noDrivers')}</Text>
          )}
        </View>
      }
      style={styles.list}
    />
  );
}

interface DriverRowProps {
  driver: FleetDriver;
  /** Of today's deliveries. */
  count: number;
  onPress: () => void;
}

function DriverRow({ driver, count, onPress }: DriverRowProps) {
  const { t } = useI18n();
  const { name, driverPoolType } = driver;
  const pool = driverPoolType === 'pooled' ? 'pooledFleet' : 'internalDriver';
  return (
    <Pressable
      accessibilityRole="button"
      onPress={onPress}
      style={({ pressed }) => [styles.row, pressed && styles.pressed]}
    >
      <View style={styles.badge}>
        <Text style={styles.letter}>{(name[0] ?? 'D').toUpperCase()}</Text>
      </View>
      <View style={styles.texts}>
        <Text style={styles.name}>{name}</Text>
        <Text style={styles.small}>
          {t(`settings.driverModal.${pool}`)} • {t('settings.driverModal.deliveriesToday', { count })}
        </Text>
      </View>
      <Ionicons name="print-outline" size={20} color={Colors.gray400} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  card: { maxHeight: '80%' },
  list: { maxHeight: 400 },
  empty: { padding: Spacing.lg, alignItems: 'center' },
  row: {
    minHeight: 64,
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.md - 4,
    paddingHorizontal: Spacing.md,
    borderBottomWidth: 1,
    borderBottomColor: Colors.borderLight,
  },
  pressed: { backgroundColor: Colors.gray50 },
  badge: {
    width: 40,
    height: 40,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: BorderRadius.full,
    backgroundColor: Colors.gray100,
  },
  letter: { fontSize: FontSizes.md, fontWeight: '700', color: Colors.gray700 },
  texts: { flex: 1 },
  name: { fontSize: FontSizes.md, fontWeight: '600', color: Colors.gray900 },
  small: { fontSize: FontSizes.sm, color: Colors.gray500 },
});
