import Ionicons from '@expo/vector-icons/Ionicons';
import { useEffect, useId } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { addToastHost, hideToast, type ToastKind, useToastStore } from '../../app/store/toasts';
import { BorderRadius, Colors, FontSizes, Shadows, Spacing } from '../theme';

const LOOKS = {
  success: { icon: 'checkmark-circle', color: Colors.success },
  error: { icon: 'alert-circle', color: Colors.error },
  info: { icon: 'information-circle', color: Colors.info },
} as const satisfies Record<ToastKind, { icon: string; color: string }>;

/** Draws the current toast. Stands at the root and in every dialog; only the newest one on screen draws. */
export function ToastHost() {
  const id = useId();
  useEffect(() => addToastHost(id), [id]);

  const toast = useToastStore((state) => (state.hosts.at(-1) === id ? state.toast : null));
  if (!toast) return null;

  const { icon, color } = LOOKS[toast.kind];
  return (
    <View style={styles.layer} pointerEvents="box-none">
      <Pressable
        onPress={hideToast}
        accessibilityRole="alert"
        accessibilityLiveRegion="polite"
        style={[styles.toast, { borderLeftColor: color }]}
      >
        <Ionicons name={icon} size={24} color={color} />
        <View style={styles.texts}>
          <Text style={styles.title}>{toast.title}</Text>
          {toast.text ? (
            <Text style={styles.text} numberOfLines={4}>
              {toast.text}
            </Text>
          ) : null}
        </View>
      </Pressable>
    </View>
  );
}

const styles = StyleSheet.create({
  layer: {
    ...StyleSheet.absoluteFill,
    zIndex: 1000,
    alignItems: 'center',
    paddingTop: Spacing.md,
    paddingHorizontal: Spacing.md,
  },
  toast: {
    ...Shadows.large,
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.sm + 4,
    minWidth: 320,
    maxWidth: 520,
    paddingVertical: Spacing.sm + 4,
    paddingHorizontal: Spacing.md,
    borderLeftWidth: 5,
    borderRadius: BorderRadius.lg,
    backgroundColor: Colors.white,
  },
  texts: { flexShrink: 1 },
  title: { fontSize: FontSizes.md, fontWeight: '700', color: Colors.gray900 },
  text: { marginTop: 2, fontSize: FontSizes.sm, lineHeight: 20, color: Colors.gray600 },
});
