import { ActivityIndicator, StyleSheet, Text } from 'react-native';
import { Colors, FontSizes, Spacing } from '../theme';
import { AppModal } from '../ui/AppModal';

const keepOpen = () => {};

/** Lies over everything while something runs that nobody may come in between. */
export function BusyCover({ visible, text }: { visible: boolean; text: string }) {
  return (
    <AppModal visible={visible} onRequestClose={keepOpen} width={320} cardStyle={styles.card} testID="busy">
      <ActivityIndicator size="large" color={Colors.primary} />
      <Text style={styles.text}>{text}</Text>
    </AppModal>
  );
}

const styles = StyleSheet.create({
  card: { alignItems: 'center', gap: Spacing.md, padding: Spacing.xl },
  text: { fontSize: FontSizes.md, fontWeight: '600', color: Colors.gray800, textAlign: 'center' },
});
