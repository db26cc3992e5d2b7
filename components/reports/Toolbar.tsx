import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { Colors, FontSizes, Spacing } from '../theme';

interface ToolbarProps {
  title?: string;
  subtitle?: string;
  /** In place of a title. */
  filters?: ReactNode;
  /** What can be done with the records below. */
  children: ReactNode;
}

/** The top of a section: what is shown, what narrows it, and what can be done with it. */
export const Toolbar = ({ title, subtitle, filters, children }: ToolbarProps) => (
  <View style={styles.bar}>
    <View style={filters ? styles.filters : styles.texts}>
      {filters}
      {title ? (
        <Text accessibilityRole="header" numberOfLines={1} style={styles.title}>
          {title}
        </Text>
      ) : null}
      {subtitle ? (
        <Text numberOfLines={1} style={styles.subtitle}>
          {subtitle}
        </Text>
      ) : null}
    </View>
    <View style={styles.actions}>{children}</View>
  </View>
);

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: Spacing.sm,
  },
  texts: { flexShrink: 1, minWidth: 0 },
  // The period goes below the filters before the buttons do.
  filters: {
    flexGrow: 1,
    flexShrink: 1,
    flexBasis: 700,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    columnGap: Spacing.md,
    rowGap: Spacing.xs,
  },
  title: { fontSize: FontSizes.xl, fontWeight: '700', color: Colors.gray900 },
  subtitle: { fontSize: FontSizes.sm, color: Colors.gray500 },
  actions: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: Spacing.sm },
});
