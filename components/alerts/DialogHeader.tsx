import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet, Text, View } from 'react-native';
import { BorderRadius, Colors, FontSizes, Spacing } from '../theme';
import type { IconName } from '../ui/Button';

interface DialogHeaderProps {
  icon: IconName;
  iconColor: string;
  circleColor: string;
  title: string;
}

export function DialogHeader({ icon, iconColor, circleColor, title }: DialogHeaderProps) {
  return (
    <View style={styles.header}>
      <View style={[styles.circle, { backgroundColor: circleColor }]}>
        <Ionicons name={icon} size={26} color={iconColor} />
      </View>
      <Text accessibilityRole="header" style={styles.title}>
        {title}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  header: { flexDirection: 'row', alignItems: 'center', gap: Spacing.md },
  circle: {
    width: 48,
    height: 48,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: BorderRadius.full,
  },
  title: { flex: 1, fontSize: FontSizes.xl, fontWeight: '700', color: Colors.gray900 },
});
