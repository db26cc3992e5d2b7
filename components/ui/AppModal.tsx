import { type ReactNode, useEffect, useState } from 'react';
import { Modal, Pressable, StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import { BorderRadius, Colors, Shadows, Spacing } from '../theme';
import { ToastHost } from '../toasts/ToastHost';
import { TapGuard } from './TapGuard';
import { useBottomInset } from './useBottomInset';

interface AppModalProps {
  visible: boolean;
  /** The system's back action and Escape. */
  onRequestClose: () => void;
  /** For dialogs that lose nothing when closed by accident. */
  closesOnOutsideTap?: boolean;
  children: ReactNode;
  /** Width of the card on a tablet; it shrinks with the window. */
  width?: number;
  cardStyle?: StyleProp<ViewStyle>;
  /** Of the area around the card, such as room for the keyboard. */
  areaStyle?: StyleProp<ViewStyle>;
  testID?: string;
}

/**
 * The one dialog frame: a card over the dimmed screen.
 * Exists only while visible, because dialogs stack in the order in which they were mounted, not opened.
 */
export function AppModal({ visible, ...dialog }: AppModalProps) {
  return visible ? <Dialog {...dialog} /> : null;
}

let openDialogs = 0;

/** Whether the screen is dimmed already. Faded in anew, a dialog in place of another would let it flash up. */
function useIsDimmed(): boolean {
  const [isDimmed] = useState(() => openDialogs > 0);
  useEffect(() => {
    openDialogs += 1;
    return () => {
      openDialogs -= 1;
    };
  }, []);
  return isDimmed;
}

function Dialog({
  onRequestClose,
  closesOnOutsideTap = false,
  children,
  width = 480,
  cardStyle,
  areaStyle,
  testID,
}: Omit<AppModalProps, 'visible'>) {
  const isDimmed = useIsDimmed();
  const paddingBottom = Spacing.md + useBottomInset();
  return (
    <Modal
      visible
      transparent
      statusBarTranslucent
      animationType={isDimmed ? 'none' : 'fade'}
      onRequestClose={onRequestClose}
    >
      <TapGuard style={[styles.backdrop, { paddingBottom }, areaStyle]}>
        {closesOnOutsideTap ? (
          <Pressable
            testID="outside-dialog"
            focusable={false}
            aria-hidden
            style={StyleSheet.absoluteFill}
            onPress={onRequestClose}
          />
        ) : null}
        <View testID={testID} style={[styles.card, { maxWidth: width }, cardStyle]}>
          {children}
        </View>
      </TapGuard>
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
