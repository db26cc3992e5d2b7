import Ionicons from '@expo/vector-icons/Ionicons';
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { BorderRadius, Colors, FontSizes, Spacing } from '../theme';
import type { IconName } from './Button';

interface EmptyStateProps {
  icon: IconName;
  title: string;
  text?: string;
  /** What the user can do about it, such as a button. */
  children?: ReactNode;
}

/** Fills an area that has nothing to show, and says why. */
export function EmptyState({ icon, title, text, children }: EmptyStateProps) {
  return (
    <View style={styles.area}>
      <View style={styles.circle}>
        <Ionicons name={icon} size={34} color={Colors.gray400} />
      </View>
      <Text style={styles.title}>{title}</Text>
      {text ? <Text style={styles.text}>{text}</Text> : null}
      {children ? <View style={styles.actions}>{children}</View> : null}
    </View>
  );
}

const styles = StyleSheet.create({
  area: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: Spacing.xl },
  circle: {
    width: 76,
    height: 76,
    alignItems: 'center',
    justifyContent: 'center',
    marginBottom: Spacing.md,
    borderRadius: BorderRadius.full,
    backgroundColor: Colors.gray100,
  },
  title: { fontSize: FontSizes.lg, fontWeight: '700', color: Colors.gray900, textAlign: 'center' },
  text: {
    maxWidth: 420,
    marginTop: Spacing.xs,
    fontSize: FontSizes.md,
    lineHeight: 23,
    color: Colors.gray500,
    textAlign: 'center',
  },
  actions: { marginTop: Spacing.lg, flexDirection: 'row', gap: Spacing.sm + 4 },
});
