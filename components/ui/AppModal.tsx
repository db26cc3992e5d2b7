import type { ReactNode } from 'react';
import { Modal, StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';

import { ToastHost } from '../toasts/ToastHost';
import { BorderRadius, Colors, Shadows, Spacing } from '../theme';

interface AppModalProps {
  visible: boolean;
  /** The system's back action and Escape. */
  onRequestClose: () => void;
  children: ReactNode;
  /** Width of the card on a tablet; it shrinks with the window. */
  width?: number;
  cardStyle?: StyleProp<ViewStyle>;
  testID?: string;
}

/**
 * The one dialog frame: a card over the dimmed screen.
 * Exists only while visible, because dialogs stack in the order in which they were mounted, not opened.
 */
export function AppModal({
  visible,
  onRequestClose,
  children,
  width = 480,
  cardStyle,
  testID,
}: AppModalProps) {
  if (!visible) return null;
  return (
    <Modal visible transparent statusBarTranslucent animationType="fade" onRequestClose={onRequestClose}>
      <View style={styles.backdrop}>
        <View testID={testID} style={[styles.card, { maxWidth: width }, cardStyle]}>
          {children}
        </View>
      </View>
      <ToastHost />
    </Modal>
  );
}

const styles = StyleSheet.create({
  backdrop: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    padding: Spacing.md,
    backgroundColor: Colors.overlay,
  },
  card: {
    ...Shadows.large,
    width: '100%',
    maxHeight: '100%',
    overflow: 'hidden',
    borderRadius: BorderRadius.xl,
    backgroundColor: Colors.surface,
  },
});
