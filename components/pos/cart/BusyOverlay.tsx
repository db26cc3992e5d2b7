import { ActivityIndicator, Modal, StyleSheet, Text, View } from 'react-native';
import { Colors, FontSizes, Spacing } from '../../theme';

interface BusyOverlayProps {
  text: string;
  /** Of the cart, which it covers. */
  width: number;
}

const keepOpen = () => {};

/**
 * Lies over the cart while that is being saved or loaded. It is a dialog, so that nobody can add to the order from the
 * menu or come back to it from another tab meanwhile: the cart is emptied at the end.
 */
export function BusyOverlay({ text, width }: BusyOverlayProps) {
  return (
    <Modal visible transparent statusBarTranslucent animationType="none" onRequestClose={keepOpen}>
      <View aria-busy style={[styles.cover, { width }]}>
        <ActivityIndicator size="large" color={Colors.primary} />
        <Text style={styles.text}>{text}</Text>
      </View>
    </Modal>
  );
}

const styles = StyleSheet.create({
  cover: {
    flex: 1,
    alignSelf: 'flex-end',
    alignItems: 'center',
    justifyContent: 'center',
    gap: Spacing.md,
    backgroundColor: 'rgba(255, 255, 255, 0.85)',
  },
  text: { fontSize: FontSizes.lg, fontWeight: '700', color: Colors.gray800 },
});
