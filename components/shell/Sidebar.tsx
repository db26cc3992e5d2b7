import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useI18n } from '../../app/i18n/I18nContext';
import { BorderRadius, Colors, Spacing } from '../theme';
import { SidebarTab } from './SidebarTab';
import { TABS } from './tabs';
import { useCurrentTab } from './useCurrentTab';

interface SidebarProps {
  isCollapsed: boolean;
  onToggle: () => void;
}

const EDGE_DISTANCE = 12;
/** Longer names need a smaller size, and all tabs take it. */
const MOST_LETTERS = 8;

export function Sidebar({ isCollapsed, onToggle }: SidebarProps) {
  const { t } = useI18n();
  const { top, bottom } = useSafeAreaInsets();
  const currentTab = useCurrentTab();
  const hasLongNames = TABS.some(({ name }) => t(`nav.tabs.${name}`).length > MOST_LETTERS);
  return (
    <View
      style={[
        styles.sidebar,
        {
          width: isCollapsed ? 68 : 112,
          paddingTop: Math.max(EDGE_DISTANCE, top),
          paddingBottom: Math.max(EDGE_DISTANCE, bottom),
        },
      ]}
    >
      <Pressable
        testID="sidebar-toggle"
        accessibilityRole="button"
        accessibilityLabel={t(isCollapsed ? 'shell.expandSidebar' : 'shell.collapseSidebar')}
        onPress={onToggle}
        style={({ pressed }) => [styles.toggle, pressed ? styles.pressed : null]}
      >
        <Ionicons name={isCollapsed ? 'chevron-forward' : 'chevron-back'} size={20} color={Colors.gray400} />
      </Pressable>
      <View accessibilityRole="tablist" style={styles.tabs}>
        {TABS.map((tab) => (
          <SidebarTab
            key={tab.name}
            tab={tab}
            isCurrent={tab.name === currentTab}
            isCollapsed={isCollapsed}
            labelSize={hasLongNames ? 12.5 : 15}
          />
        ))}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  sidebar: { backgroundColor: Colors.gray900 },
  toggle: {
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
    marginHorizontal: 10,
    marginBottom: Spacing.sm,
    borderRadius: BorderRadius.lg,
  },
  pressed: { backgroundColor: 'rgba(255, 255, 255, 0.1)' },
  tabs: { flexShrink: 1, gap: 6 },
});
