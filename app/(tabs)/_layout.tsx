import { Slot } from 'expo-router';
import { Activity } from 'react';
import { StyleSheet, View } from 'react-native';
import { PosScreen } from '../../components/pos/PosScreen';
import { Sidebar } from '../../components/shell/Sidebar';
import { StatusHeader } from '../../components/shell/StatusHeader';
import { TourOverlayGate } from '../../components/shell/TourOverlayGate';
import { useCurrentTab } from '../../components/shell/useCurrentTab';
import { useSidebarCollapse } from '../../components/shell/useSidebarCollapse';
import { Colors } from '../../components/theme';
import { PosTourProvider } from '../../components/tour/PosTourProvider';
import { Loading } from '../../components/ui/Loading';
import { useBottomInset } from '../../components/ui/useBottomInset';
import { useI18n } from '../i18n/I18nContext';
import { useSession } from '../providers/SessionProvider';

/** @public Named here for other programs. */
export { TourOverlayGate };

/** The frame around the working tabs. Only the current tab's screen exists, and the menu's behind it. */
export default function TabsLayout() {
  const { t } = useI18n();
  const { isReady, isAuthenticated } = useSession();
  const { isCollapsed, toggle } = useSidebarCollapse();
  const isMenu = useCurrentTab() === 'pos';
  const bottomInset = useBottomInset();
  if (isReady && !isAuthenticated) return null;
  if (!isReady || isCollapsed === null) return <Loading text={t('nav.loading')} style={styles.loading} />;
  return (
    <PosTourProvider>
      <View style={styles.shell}>
        <Sidebar isCollapsed={isCollapsed} onToggle={toggle} />
        <View style={styles.content}>
          <StatusHeader />
          {/* The menu and its cart see to the lower edge themselves. */}
          <View style={[styles.screen, { paddingBottom: isMenu ? 0 : bottomInset }]}>
            <Activity mode={isMenu ? 'visible' : 'hidden'}>
              <PosScreen isShown={isMenu} />
            </Activity>
            <Slot />
          </View>
        </View>
      </View>
      <TourOverlayGate />
    </PosTourProvider>
  );
}

const styles = StyleSheet.create({
  loading: { backgroundColor: Colors.white },
  shell: { flex: 1, flexDirection: 'row', backgroundColor: Colors.gray900 },
  content: {
    flex: 1,
    minWidth: 0,
    overflow: 'hidden',
    borderTopLeftRadius: 20,
    borderBottomLeftRadius: 20,
    backgroundColor: Colors.background,
  },
  screen: { flex: 1, minHeight: 0 },
});
