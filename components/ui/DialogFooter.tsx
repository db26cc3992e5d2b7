import { Children, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Colors, Spacing } from '../theme';

/** The buttons that end a dialog, side by side. */
export const DialogFooter = ({ children }: { children: ReactNode }) => (
  <View style={styles.footer}>
    {Children.map(children, (button) => (
      <View style={styles.place}>{button}</View>
    ))}
  </View>
);

const styles = StyleSheet.create({
  footer: {
    flexDirection: 'row',
    gap: Spacing.sm,
    padding: Spacing.md,
    borderTopWidth: 1,
    borderTopColor: Colors.border,
  },
  place: { flex: 1 },
});
