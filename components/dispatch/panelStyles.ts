import { StyleSheet } from 'react-native';
import { Colors, FontSizes, Spacing } from '../theme';

/** Of both panels of the board. */
export const panelStyles = StyleSheet.create({
  panel: { gap: Spacing.sm },
  header: { height: 50, flexDirection: 'row', alignItems: 'center', gap: Spacing.md },
  title: { fontSize: FontSizes.lg, fontWeight: '800', color: Colors.gray900 },
  list: { flex: 1 },
  // Room for cards that rise.
  listContent: { gap: Spacing.sm, paddingTop: 3, paddingHorizontal: 3, paddingBottom: Spacing.lg },
});
