import { ActivityIndicator, StyleSheet, Text, View, type StyleProp, type ViewStyle } from 'react-native';
import { Colors, FontSizes, Spacing } from '../theme';

interface LoadingProps {
  /** What is being waited for. */
  text?: string;
  textSize?: 'sm' | 'md' | 'lg';
  style?: StyleProp<ViewStyle>;
}

/** Stands in the middle of an area until there is something to show in it. */
export function Loading({ text, textSize = 'md', style }: LoadingProps) {
  return (
    <View style={[styles.area, style]}>
      <ActivityIndicator size="large" color={Colors.primary} />
      {text ? <Text style={[styles.text, { fontSize: FontSizes[textSize] }]}>{text}</Text> : null}
    </View>
  );
}

const styles = StyleSheet.create({
  area: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', gap: Spacing.md },
  text: { color: Colors.gray600, textAlign: 'center' },
});
