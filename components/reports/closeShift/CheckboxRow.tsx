import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { BorderRadius, Colors, FontSizes, Spacing } from '../../theme';

/** The box alone, for rows that have more to show than a label. */
export const CheckMark = ({ checked }: { checked: boolean }) => (
  <View style={[styles.box, checked ? styles.checked : null]}>
    {checked ? <Ionicons name="checkmark" size={18} color={Colors.white} /> : null}
  </View>
);

interface CheckboxRowProps {
  checked: boolean;
  onToggle: () => void;
  label: string;
  hint?: string;
  disabled?: boolean;
}

export const CheckboxRow = ({ checked, onToggle, label, hint, disabled = false }: CheckboxRowProps) => (
  <Pressable
    accessibilityRole="checkbox"
    accessibilityLabel={label}
    aria-checked={checked}
    disabled={disabled}
    onPress={onToggle}
    style={({ pressed }) => [styles.row, pressed ? styles.pressed : null, disabled ? styles.disabled : null]}
  >
    <CheckMark checked={checked} />
    <View style={styles.texts}>
      <Text style={styles.label}>{label}</Text>
      {hint ? <Text style={styles.hint}>{hint}</Text> : null}
    </View>
  </Pressable>
);

const styles = StyleSheet.create({
  row: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.sm + 4,
    paddingHorizontal: Spacing.sm,
    borderRadius: BorderRadius.lg,
  },
  pressed: { backgroundColor: Colors.gray100 },
  disabled: { opacity: 0.45 },
  box: {
    width: 24,
    height: 24,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 2,
    borderColor: Colors.gray400,
    borderRadius: 6,
    backgroundColor: Colors.white,
  },
  checked: { borderColor: Colors.primary, backgroundColor: Colors.primary },
  texts: { flex: 1 },
  label: { fontSize: FontSizes.md, fontWeight: '600', color: Colors.gray800 },
  hint: { fontSize: FontSizes.sm, color: Colors.gray500 },
});
