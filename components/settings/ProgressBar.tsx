import { StyleSheet, View } from 'react-native';
import { Colors } from '../theme';

/** `percent` is from 0 to 100. */
export function ProgressBar({ percent, color = Colors.primary }: { percent: number; color?: string }) {
  return (
    <View style={styles.track}>
      <View style={[styles.fill, { width: `${percent}%`, backgroundColor: color }]} />
    </View>
  );
}

const styles = StyleSheet.create({
  track: { height: 8, overflow: 'hidden', borderRadius: 4, backgroundColor: Colors.gray200 },
  fill: { height: 8, borderRadius: 4 },
});
