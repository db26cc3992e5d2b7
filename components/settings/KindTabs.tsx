import { Pressable, StyleSheet, Text, View } from 'react-native';
import { BorderRadius, Colors, FontSizes, Spacing } from '../theme';

interface KindTabsProps<Key> {
  kinds: readonly { key: Key; label: string }[];
  chosen: Key;
  disabled?: boolean;
  onChoose: (key: Key) => void;
}

/** One of a few choices that exclude each other. */
export function KindTabs<Key extends string>({
  kinds,
  chosen,
  disabled = false,
  onChoose,
}: KindTabsProps<Key>) {
  return (
    <View accessibilityRole="radiogroup" style={[styles.row, disabled && styles.disabled]}>
      {kinds.map(({ key, label }) => (
        <Pressable
          key={key}
          accessibilityRole="radio"
          aria-checked={key === chosen}
          disabled={disabled}
          onPress={() => onChoose(key)}
          style={({ pressed }) => [styles.kind, pressed && styles.pressed, key === chosen && styles.chosen]}
        >
          <Text style={[styles.label, key === chosen && styles.chosenLabel]}>{label}</Text>
        </Pressable>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: Spacing.sm },
  disabled: { opacity: 0.5 },
  kind: {
    minHeight: 44,
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: Spacing.sm,
    borderWidth: 1,
    borderColor: Colors.borderDark,
    borderRadius: BorderRadius.lg,
    backgroundColor: Colors.white,
  },
  pressed: { backgroundColor: Colors.gray100 },
  chosen: { borderColor: Colors.primary, backgroundColor: Colors.primary },
  label: { fontSize: FontSizes.sm, fontWeight: '600', color: Colors.gray700, textAlign: 'center' },
  chosenLabel: { color: Colors.white },
});
