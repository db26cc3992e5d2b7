import { StyleSheet, Text, View } from 'react-native';
import type { ReportFigure } from '../../../services/reports/figures';
import { Colors, FontSizes, Spacing } from '../../theme';

interface FigureLineProps extends ReportFigure {
  /** The sum of the lines above. */
  isTotal?: boolean;
}

export function FigureLine({ label, value, isPending = false, isTotal = false }: FigureLineProps) {
  const look = [styles.text, isPending ? styles.pending : null, isTotal ? styles.totalText : null];
  return (
    <View style={[styles.line, isTotal ? styles.total : null]}>
      <Text numberOfLines={1} style={[look, styles.label]}>
        {label}
      </Text>
      <Text style={look}>{value}</Text>
    </View>
  );
}

/** Lines of a report; the last one is their sum. */
export const FigureList = ({ figures }: { figures: readonly ReportFigure[] }) =>
  figures.map((figure, index) => (
    <FigureLine key={figure.label} {...figure} isTotal={index === figures.length - 1} />
  ));

const styles = StyleSheet.create({
  line: { flexDirection: 'row', justifyContent: 'space-between', gap: Spacing.md, paddingVertical: 6 },
  total: { marginTop: 4, paddingTop: 10, borderTopWidth: 1, borderTopColor: Colors.border },
  text: { fontSize: FontSizes.md, color: Colors.gray700, fontVariant: ['tabular-nums'] },
  label: { flexShrink: 1 },
  pending: { color: '#B45309' },
  totalText: { fontWeight: '800', color: Colors.gray900 },
});
