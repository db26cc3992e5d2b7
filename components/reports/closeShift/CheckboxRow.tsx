import { Pressable, StyleSheet, Text, View } from 'react-native';
import { BorderRadius, Colors, FontSizes, Spacing } from '../../theme';
import { CheckMark } from '../../ui/CheckMark';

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
  texts: { flex: 1 },
  label: { fontSize: FontSizes.md, fontWeight: '600', color: Colors.gray800 },
  hint: { fontSize: FontSizes.sm, color: Colors.gray500 },
});
