import { ActivityIndicator, Image, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useKeepAwakeStatus } from '../../app/hooks/useScreenKeepAwake';
import { useI18n } from '../../app/i18n/I18nContext';
import { useNetwork } from '../../app/providers/NetworkProvider';
import { useTenantScope } from '../../app/providers/TenantScope';
import logo from '../../assets/logo.png';
import { Colors, Spacing } from '../theme';
import { FailedOrdersBadge } from './FailedOrdersBadge';
import { StatusPill } from './StatusPill';

function KeepAwakePill() {
  const { t } = useI18n();
  const { isKeepAwakeActive } = useKeepAwakeStatus();
  return (
    <StatusPill
      testID="keep-awake-state"
      icon="sunny"
      tone={isKeepAwakeActive ? 'good' : 'neutral'}
      text={t(isKeepAwakeActive ? 'nav.header.screenAwakeOn' : 'nav.header.screenAwake')}
    />
  );
}

function ConnectionPill() {
  const { t } = useI18n();
  const { isConnected, syncQueue } = useNetwork();
  const { activeRestaurant } = useTenantScope();
  // Those of another business wait until its staff sign in again, however long that takes.
  const count = syncQueue.filter(
    ({ businessId }) => businessId === Number(activeRestaurant?.business_id),
  ).length;
  const busyKey = isConnected ? 'nav.header.syncing' : 'nav.header.offlineQueued';
  const idleKey = isConnected ? 'nav.header.online' : 'nav.header.offline';
  return (
    <StatusPill
      testID="connection-state"
      tone={isConnected ? 'good' : 'bad'}
      text={count > 0 ? t(busyKey, { count }) : t(idleKey)}
      style={styles.connection}
    />
  );
}

function LocationPill() {
  const { t } = useI18n();
  const { activeRestaurant, isLoading } = useTenantScope();
  return (
    <StatusPill
      testID="active-location"
      icon="restaurant"
      tone="neutral"
      text={activeRestaurant?.name || t('nav.header.noLocationSelected')}
      style={styles.location}
    >
      {isLoading ? <ActivityIndicator size="small" color={Colors.gray500} /> : undefined}
    </StatusPill>
  );
}

/** What staff must always have in view, above every tab. */
export function StatusHeader() {
  const { top } = useSafeAreaInsets();
  return (
    <View style={[styles.header, { paddingTop: Math.max(8, top) }]}>
      <Image source={logo} resizeMode="contain" style={styles.logo} accessibilityLabel="Zorvanik" />
      <View style={styles.space} />
      <FailedOrdersBadge />
      <KeepAwakePill />
      <ConnectionPill />
      <LocationPill />
    </View>
  );
}

const styles = StyleSheet.create({
  // The height of the badge, which would else push the screen down when it appears.
  header: {
    minHeight: 44 + 2 * 8 + 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.sm,
    paddingBottom: 8,
    paddingHorizontal: Spacing.md,
    borderBottomWidth: 1,
    borderBottomColor: Colors.border,
    backgroundColor: Colors.surface,
  },
  logo: { width: 95, height: 28 },
  space: { flex: 1 },
  // Wide enough for a short sync, which would else push its neighbours to and fro.
  connection: { minWidth: 128 },
  location: { flexShrink: 1, minWidth: 60, maxWidth: 280 },
});
