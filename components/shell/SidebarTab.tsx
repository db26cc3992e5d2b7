import Ionicons from '@expo/vector-icons/Ionicons';
import { router } from 'expo-router';
import { memo } from 'react';
import { Pressable, StyleSheet, Text } from 'react-native';
import { useI18n } from '../../app/i18n/I18nContext';
import { BorderRadius, Colors } from '../theme';
import { TourTarget } from '../tour/TourTarget';
import { useIsLow } from '../ui/useIsLow';
import type { Tab } from './tabs';

interface SidebarTabProps {
  tab: Tab;
  isCurrent: boolean;
  isCollapsed: boolean;
  labelSize: number;
}

const FADED_WHITE = 'rgba(255, 255, 255, 0.65)';

export const SidebarTab = memo(function SidebarTab(props: SidebarTabProps) {
  const { tab, isCurrent, isCollapsed, labelSize } = props;
  const { t } = useI18n();
  const isLow = useIsLow();
  const label = t(`nav.tabs.${tab.name}`);
  const color = isCurrent ? Colors.white : FADED_WHITE;
  return (
    <TourTarget
      id={`tab-${tab.name}`}
      style={[styles.target, isLow && styles.low, isCollapsed && styles.collapsed]}
    >
      <Pressable
        testID={`tab-${tab.name}`}
        accessibilityRole="tab"
        accessibilityLabel={label}
        aria-selected={isCurrent}
        onPress={() => router.replace(`/(tabs)/${tab.name}`)}
        style={({ pressed }) => [
          styles.button,
          pressed ? styles.pressed : null,
          isCurrent ? styles.current : null,
        ]}
      >
        <Ionicons name={tab.icon} size={isCollapsed ? 24 : 26} color={color} />
        {isCollapsed ? null : (
          <Text
            numberOfLines={1}
            adjustsFontSizeToFit
            minimumFontScale={0.85}
            style={[styles.label, { color, fontSize: labelSize }]}
          >
            {label}
          </Text>
        )}
      </Pressable>
    </TourTarget>
  );
});

const styles = StyleSheet.create({
  target: { width: '100%', flexShrink: 1, height: 80, minHeight: 48 },
  // Leaves the corner below to the browser's card reader.
  low: { height: 66 },
  collapsed: { height: 56 },
  button: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 5,
    marginHorizontal: 7,
    borderRadius: BorderRadius.xl,
  },
  pressed: { backgroundColor: 'rgba(255, 255, 255, 0.1)' },
  current: { backgroundColor: Colors.primary },
  label: { maxWidth: '100%', paddingHorizontal: 2, fontWeight: '600' },
});
