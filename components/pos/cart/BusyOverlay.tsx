import { ActivityIndicator, Modal, StyleSheet, Text, View } from 'react-native';
import { Colors, FontSizes, Spacing } from '../../theme';
import { SEEN_AFTER_MS, useIsAfter } from '../../ui/useIsAfter';

const keepOpen = () => {};

interface BusyOverlayProps {
  text: string;
  /** For what is mostly over before anybody could read the text. */
  isBrief?: boolean;
}

/**
 * Covers the cart while it is being saved or loaded. The empty dialog above everything keeps anybody from adding to the
 * order from the menu, or from coming back to it from another tab, since the cart is emptied at the end.
 */
export function BusyOverlay({ text, isBrief = false }: BusyOverlayProps) {
  const isSeen = useIsAfter(isBrief ? SEEN_AFTER_MS : 0);
  return (
    <>
      {isSeen ? (
        <View aria-busy style={styles.cover}>
          <ActivityIndicator size="large" color={Colors.primary} />
          <Text style={styles.text}>{text}</Text>
        </View>
      ) : null}
      <Modal visible transparent statusBarTranslucent animationType="none" onRequestClose={keepOpen} />
    </>
  );
}

const styles = StyleSheet.create({
  cover: {
    ...StyleSheet.absoluteFill,
    zIndex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: Spacing.md,
    backgroundColor: 'rgba(255, 255, 255, 0.92)',
  },
  text: { fontSize: FontSizes.lg, fontWeight: '700', color: Colors.gray800 },
});
