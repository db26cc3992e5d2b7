import { useSyncExternalStore } from 'react';
import { Modal, Pressable, StyleSheet, Text, View } from 'react-native';
import { BorderRadius, Colors, FontSizes, Shadows, Spacing } from '../components/theme';

export interface AlertButton {
  text: string;
  style?: 'default' | 'cancel' | 'destructive';
  onPress?: () => void;
}

interface OpenAlert {
  id: number;
  title: string;
  message: string;
  buttons: AlertButton[];
}

let lastId = 0;
let open: readonly OpenAlert[] = [];
const listeners = new Set<() => void>();

function update(next: readonly OpenAlert[]): void {
  open = next;
  for (const listener of listeners) listener();
}

/** The system's own dialog. It takes one to three buttons and closes only by one of them. */
export function showNativeAlert(title: string, message: string, buttons: AlertButton[]): void {
  lastId += 1;
  update([...open, { id: lastId, title, message, buttons }]);
}

function subscribe(listener: () => void): () => void {
  listeners.add(listener);
  return () => listeners.delete(listener);
}

/** Stands once at the root and draws these dialogs where the system has none. */
export function NativeAlertHost() {
  const alerts = useSyncExternalStore(
    subscribe,
    () => open,
    () => open,
  );
  // Each alert mounts a modal of its own, and the one mounted last lies on top of every other.
  return alerts.map((alert) => <AlertDialog key={alert.id} alert={alert} />);
}

function AlertDialog({ alert }: { alert: OpenAlert }) {
  const close = (button: AlertButton) => {
    update(open.filter(({ id }) => id !== alert.id));
    button.onPress?.();
  };
  return (
    <Modal visible transparent animationType="fade">
      <View style={styles.backdrop}>
        <View style={styles.card} accessibilityRole="alert">
          <Text style={styles.title}>{alert.title}</Text>
          <Text style={styles.message}>{alert.message}</Text>
          <View style={styles.buttons}>
            {alert.buttons.map((button) => (
              <Pressable
                key={button.text}
                accessibilityRole="button"
                onPress={() => close(button)}
                style={({ pressed }) => [styles.button, pressed && styles.pressed]}
              >
                <Text style={[styles.buttonText, styles[button.style ?? 'default']]}>{button.text}</Text>
              </Pressable>
            ))}
          </View>
        </View>
      </View>
    </Modal>
  );
}

const styles = StyleSheet.create({
  backdrop: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    padding: Spacing.lg,
    backgroundColor: Colors.overlay,
  },
  card: {
    ...Shadows.large,
    width: '100%',
    // Room for three buttons in a row.
    maxWidth: 540,
    padding: Spacing.lg,
    borderRadius: BorderRadius.xl,
    backgroundColor: Colors.surface,
  },
  title: { fontSize: FontSizes.xl, fontWeight: '700', color: Colors.textPrimary },
  message: { marginTop: Spacing.sm, fontSize: FontSizes.md, lineHeight: 23, color: Colors.textSecondary },
  buttons: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'flex-end',
    gap: Spacing.sm,
    marginTop: Spacing.lg,
  },
  button: {
    minHeight: 48,
    minWidth: 88,
    paddingHorizontal: Spacing.md,
    borderRadius: BorderRadius.md,
    alignItems: 'center',
    justifyContent: 'center',
  },
  pressed: { backgroundColor: Colors.gray100 },
  buttonText: { fontSize: FontSizes.md, fontWeight: '600' },
  default: { color: Colors.info },
  cancel: { color: Colors.textSecondary },
  destructive: { color: Colors.error },
});
