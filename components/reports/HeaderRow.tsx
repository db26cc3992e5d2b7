import Ionicons from '@expo/vector-icons/Ionicons';
import { useRouter } from 'expo-router';
import { ActivityIndicator, Pressable, StyleSheet, Text, View } from 'react-native';
import { useI18n } from '../../app/i18n/I18nContext';
import { BorderRadius, Colors, FontSizes, Spacing } from '../theme';
import { TourTarget } from '../tour/TourTarget';
import type { IconName } from '../ui/Button';
import { IconButton } from '../ui/IconButton';
import { type SectionKey, useDeskState } from './desk/state';
import { openSection, refreshDesk } from './desk/visit';

const SECTIONS: readonly { key: SectionKey; icon: IconName }[] = [
  { key: 'sales', icon: 'cash-outline' },
  { key: 'drivers', icon: 'car-outline' },
  { key: 'audit', icon: 'shield-checkmark-outline' },
];

export function HeaderRow() {
  const { t } = useI18n();
  const isUpdating = useDeskState((state) => state.isUpdating);
  return (
    <View style={styles.row}>
      <TourTarget id="reports-header-tabs" interactiveEvent="reports-section-tap" style={styles.tabs}>
        {SECTIONS.map(({ key, icon }) => (
          <SectionTab key={key} section={key} icon={icon} />
        ))}
      </TourTarget>
      <View style={styles.aside}>
        {isUpdating ? (
          <View style={styles.updating}>
            <ActivityIndicator size="small" color={Colors.primary} />
            <Text style={styles.pillText}>{t('reports.header.updating')}</Text>
          </View>
        ) : null}
        <PrinterPill />
        <IconButton icon="refresh" label={t('common.refresh')} disabled={isUpdating} onPress={refreshDesk} />
      </View>
    </View>
  );
}

function SectionTab({ section, icon }: { section: SectionKey; icon: IconName }) {
  const { t } = useI18n();
  const isActive = useDeskState((state) => state.activeSection === section);
  const color = isActive ? Colors.primary : Colors.gray500;
  return (
    <Pressable
      accessibilityRole="tab"
      aria-selected={isActive}
      onPress={() => openSection(section)}
      style={({ pressed }) => [
        styles.tab,
        pressed ? styles.pressed : null,
        isActive ? styles.activeTab : null,
      ]}
    >
      <Ionicons name={icon} size={20} color={color} />
      <Text numberOfLines={1} style={[styles.tabText, { color }]}>
        {t(`reports.tabs.${section}`)}
      </Text>
    </Pressable>
  );
}

/** Where slips will come out; the way to the settings when they won't. */
function PrinterPill() {
  const { t } = useI18n();
  const router = useRouter();
  const printer = useDeskState((state) => state.printerSettings);
  return (
    <Pressable
      accessibilityRole="button"
      onPress={() => router.replace('/(tabs)/settings')}
      style={({ pressed }) => [styles.pill, pressed ? styles.pressed : null]}
    >
      <View style={[styles.dot, { backgroundColor: printer?.ip ? Colors.success : Colors.warning }]} />
      <Text numberOfLines={1} style={styles.pillText}>
        {printer?.ip ? `${printer.ip} · ${printer.paperWidth}` : t('reports.header.previewMode')}
      </Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    columnGap: Spacing.md,
  },
  tabs: { flexDirection: 'row', gap: Spacing.xs },
  tab: {
    height: 48,
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.sm,
    paddingHorizontal: Spacing.sm + 4,
    borderBottomWidth: 3,
    borderBottomColor: 'transparent',
  },
  activeTab: { borderBottomColor: Colors.primary },
  tabText: { fontSize: FontSizes.md, fontWeight: '700' },
  pressed: { backgroundColor: Colors.gray100 },
  aside: { flexDirection: 'row', alignItems: 'center', gap: Spacing.sm },
  updating: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  pill: {
    height: 40,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: Spacing.sm + 4,
    borderWidth: 1,
    borderColor: Colors.border,
    borderRadius: BorderRadius.full,
    backgroundColor: Colors.white,
  },
  pillText: { fontSize: FontSizes.sm, fontWeight: '600', color: Colors.gray600 },
  dot: { width: 8, height: 8, borderRadius: BorderRadius.full },
});
