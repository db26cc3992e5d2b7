import { StyleSheet } from 'react-native';
import { Colors, FontSizes, Spacing } from '../theme';

/** What the alert and the confirmation have in common. */
export const dialogStyles = StyleSheet.create({
  card: { padding: Spacing.lg },
  message: { fontSize: FontSizes.md, lineHeight: 24, color: Colors.gray600 },
  messageArea: { marginTop: Spacing.md },
  longMessage: { maxHeight: 250 },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: Spacing.sm + 4, marginTop: Spacing.lg },
  button: { flexGrow: 1, flexBasis: 120 },
});

export const FAINT_RED = 'rgba(239, 68, 68, 0.1)';
