import { StyleSheet, Text, View } from 'react-native';
import { BorderRadius, Colors, FontSizes, Spacing } from '../../theme';
import { OUTCOME_LOOKS, type PrintOutcome } from './outcome';

export interface JobStatus {
  title: string;
  /** Where the job went, and how large it was. */
  meta: string;
  reason?: string | null;
}

/** Whether the job reached the printer, where it went, and why not. */
export function StatusBanner({ outcome, status }: { outcome: PrintOutcome; status: JobStatus }) {
  const { color, background, edge } = OUTCOME_LOOKS[outcome];
  return (
    <View style={[styles.banner, { backgroundColor: background, borderColor: edge }]}>
      <Text style={[styles.title, { color }]}>{status.title}</Text>
      <Text style={styles.meta}>{status.meta}</Text>
      {status.reason ? <Text style={[styles.reason, { color }]}>{status.reason}</Text> : null}
    </View>
  );
}

const styles = StyleSheet.create({
  banner: {
    gap: Spacing.xs,
    padding: Spacing.md - 4,
    borderWidth: 1,
    borderRadius: BorderRadius.lg,
  },
  title: { fontSize: FontSizes.sm, fontWeight: '700' },
  meta: { fontSize: FontSizes.sm, color: Colors.gray700 },
  reason: { fontSize: FontSizes.sm, fontWeight: '600' },
});
