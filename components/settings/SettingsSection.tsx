import Ionicons from '@expo/vector-icons/Ionicons';
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { BorderRadius, Colors, FontSizes, Spacing } from '../theme';
import type { IconName } from '../ui/Button';

interface SettingsSectionProps {
  icon: IconName;
  title: string;
  /** Stands at the right of the title. */
  badge?: ReactNode;
  children: ReactNode;
}

/** A heading with what belongs to it on a card. */
export function SettingsSection({ icon, title, badge, children }: SettingsSectionProps) {
  return (
    <View style={styles.section}>
      <View style={styles.header}>
        <Ionicons name={icon} size={20} color={Colors.primary} />
        <Text accessibilityRole="header" style={styles.title}>
          {title}
        </Text>
        {badge}
      </View>
      <View style={styles.card}>{children}</View>
    </View>
  );
}

const styles = StyleSheet.create({
  section: { gap: Spacing.sm },
  header: { flexDirection: 'row', alignItems: 'center', gap: Spacing.sm },
  title: { flex: 1, fontSize: FontSizes.lg, fontWeight: '700', color: Colors.gray900 },
  card: {
    gap: Spacing.md,
    padding: Spacing.md,
    borderWidth: 1,
    borderColor: Colors.border,
    borderRadius: BorderRadius.xl,
    backgroundColor: Colors.white,
  },
});
