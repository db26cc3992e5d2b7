import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet, Text, View } from 'react-native';
import { useI18n } from '../../app/i18n/I18nContext';
import { BorderRadius, Colors, FontSizes, Spacing } from '../theme';
import type { IconName } from './Button';
import { IconButton } from './IconButton';

interface DialogTitleBarProps {
  icon: IconName;
  color?: string;
  background?: string;
  title: string;
  subtitle?: string;
  onClose: () => void;
}

/** The top of a dialog in which somebody works: what it is for, and the way out. */
export function DialogTitleBar({
  icon,
  color = Colors.primary,
  background = Colors.primaryLight,
  title,
  subtitle,
  onClose,
}: DialogTitleBarProps) {
  const { t } = useI18n();
  return (
    <View style={styles.bar}>
      <View style={[styles.circle, { backgroundColor: background }]}>
        <Ionicons name={icon} size={22} color={color} />
      </View>
      <View style={styles.texts}>
        <Text accessibilityRole="header" style={styles.title}>
          {title}
        </Text>
        {subtitle ? <Text style={styles.subtitle}>{subtitle}</Text> : null}
      </View>
      <IconButton icon="close" label={t('common.close')} onPress={onClose} />
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.sm + 4,
    paddingVertical: Spacing.sm + 2,
    paddingLeft: Spacing.lg,
    paddingRight: Spacing.md,
    borderBottomWidth: 1,
    borderBottomColor: Colors.borderLight,
  },
  circle: {
    width: 40,
    height: 40,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: BorderRadius.full,
  },
  texts: { flex: 1 },
  title: { fontSize: FontSizes.xl, fontWeight: '700', color: Colors.gray900 },
  subtitle: { fontSize: FontSizes.sm, color: Colors.gray500 },
});
