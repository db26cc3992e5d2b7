import Ionicons from '@expo/vector-icons/Ionicons';
import { useEffect, useRef, useState } from 'react';
import { type LayoutChangeEvent, ScrollView, StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';
import { useI18n } from '../../app/i18n/I18nContext';
import { useSession } from '../../app/providers/SessionProvider';
import { useTenantScope } from '../../app/providers/TenantScope';
import { useOrderStore } from '../../app/store/useOrderStore';
import { CURRENT_BINARY_VERSION, CURRENT_BUILD_NUMBER } from '../../services/updates/releases';
import { BorderRadius, Colors, FontSizes, Spacing } from '../theme';
import { usePosTourScreenHook } from '../tour/engine/context';
import { TourTarget } from '../tour/TourTarget';
import { lazyDialog } from '../ui/lazyScreen';
import { AdminDashboard } from './AdminDashboard';
import { LanguageSection } from './LanguageSection';
import { LocationSection } from './LocationSection';
import OtaUpdateCard from './OtaUpdateCard';
import { PrinterSection } from './PrinterSection';
import { ProfileSection } from './ProfileSection';
import { SettingsSection } from './SettingsSection';
import { SignOutSection } from './SignOutSection';
import { TerminalSection } from './TerminalSection';
import { TimeClock } from './timeClock';
import { TrainingSection } from './TrainingSection';
import { WorkHoursSection } from './WorkHoursSection';

const DailyReportModal = lazyDialog(() => import('../reports/DailyReportModal'));

const ABOVE_SECTION = 24;

/** Everything that is set up once for this device and its location, and the time clock of whoever stands here. */
export default function SettingsScreen() {
  const { t } = useI18n();
  const { user, userProfile } = useSession();
  const [isReportOpen, setIsReportOpen] = useState(false);
  const [clock] = useState(() => new TimeClock(user?.id ?? '', () => setIsReportOpen(true)));
  const shift = useStore(clock.store, (state) => state.shift ?? null);
  const { page, noteWorkHours } = useTourScroll();
  useEffect(() => {
    void clock.load();
    return clock.leave;
  }, [clock]);
  return (
    <ScrollView ref={page} contentContainerStyle={styles.page}>
      <PageHeader />
      <LanguageSection />
      <TrainingSection />
      <ProfileSection />
      <View onLayout={noteWorkHours}>
        <TourTarget id="settings-work-hours">
          <WorkHoursSection clock={clock} />
        </TourTarget>
      </View>
      {userProfile?.role === 'admin' ? <AdminDashboard shift={shift} /> : null}
      <TerminalSection />
      <PrinterSection onShowReport={() => setIsReportOpen(true)} />
      <SettingsSection icon="download-outline" title={t('settings.ota.sectionTitle')}>
        <OtaUpdateCard />
      </SettingsSection>
      <LocationSection clock={clock} />
      <SignOutSection clock={clock} />
      <DailyReport visible={isReportOpen} onClose={() => setIsReportOpen(false)} />
    </ScrollView>
  );
}

/** The training brings the time clock into sight before it points at it. */
function useTourScroll() {
  const page = useRef<ScrollView>(null);
  const workHoursTop = useRef(0);
  const isAsked = useRef(false);
  const scroll = () => {
    // Zero on a page that is not drawn yet, or again behind another tab.
    if (!isAsked.current || workHoursTop.current === 0) return;
    isAsked.current = false;
    page.current?.scrollTo({ y: Math.max(0, workHoursTop.current - ABOVE_SECTION), animated: true });
  };
  usePosTourScreenHook('settings', ({ scrollTo }) => {
    isAsked.current = scrollTo === 'work-hours';
    scroll();
  });
  return {
    page,
    noteWorkHours: ({ nativeEvent }: LayoutChangeEvent) => {
      workHoursTop.current = nativeEvent.layout.y;
      scroll();
    },
  };
}

/** Apart from the page, which is not drawn anew with each order. */
function DailyReport({ visible, onClose }: { visible: boolean; onClose: () => void }) {
  const orders = useOrderStore((book) => book.orders);
  const { activeRestaurant } = useTenantScope();
  if (!activeRestaurant) return null;
  return (
    <DailyReportModal visible={visible} onClose={onClose} orders={orders} restaurant={activeRestaurant} />
  );
}

function PageHeader() {
  const { t } = useI18n();
  return (
    <View style={styles.header}>
      <View style={styles.titles}>
        <Text accessibilityRole="header" style={styles.title}>
          {t('settings.title')}
        </Text>
        <Text style={styles.subtitle}>{t('settings.subtitle')}</Text>
      </View>
      <View style={styles.badge}>
        <Ionicons name="pricetag-outline" size={15} color={Colors.gray600} />
        <Text style={styles.version}>
          {t('settings.versionBadge', { version: CURRENT_BINARY_VERSION, build: CURRENT_BUILD_NUMBER })}
        </Text>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { gap: Spacing.lg, padding: Spacing.lg },
  header: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: Spacing.md },
  titles: { flexGrow: 1 },
  title: { fontSize: FontSizes.xxl, fontWeight: '800', color: Colors.gray900 },
  subtitle: { fontSize: FontSizes.sm, color: Colors.gray500 },
  badge: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: Spacing.md - 4,
    paddingVertical: 6,
    borderRadius: BorderRadius.full,
    backgroundColor: Colors.gray100,
  },
  version: { fontSize: FontSizes.sm, fontWeight: '600', color: Colors.gray700 },
});
