import { StyleSheet } from 'react-native';
import { Colors, FontSizes, Spacing } from '../theme';

/** A card that comes forward grows over the edges of its panel, and the list would cut it off there. */
const ROOM_TO_RISE = 10;

/** Of both panels of the board. */
export const panelStyles = StyleSheet.create({
  panel: { gap: Spacing.sm },
  header: { height: 50, flexDirection: 'row', alignItems: 'center', gap: Spacing.md },
  title: { fontSize: FontSizes.lg, fontWeight: '800', color: Colors.gray900 },
  list: { flex: 1, marginHorizontal: -ROOM_TO_RISE },
  listContent: {
    gap: Spacing.sm,
    paddingTop: 3,
    paddingHorizontal: ROOM_TO_RISE,
    paddingBottom: Spacing.lg,
  },
});
