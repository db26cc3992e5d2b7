import { type ReactNode, useEffect, useRef } from 'react';
import { StyleSheet, Text, TextInput, View } from 'react-native';
import { BorderRadius, Colors, FontSizes, Spacing } from '../theme';

/** Before that the dialog's window does not stand: no keyboard would come up, and a browser moves the focus away. */
const FOCUS_AFTER_MS = 150;

interface MoneyFieldProps {
  label: string;
  /** Dollars as they were typed, "12.5" or "12,50". */
  text: string;
  onChangeText: (text: string) => void;
  disabled?: boolean;
  /** The dialog has keys of its own for it: the tablet's keyboard stays away, and leaves room for large figures. */
  hasKeypad?: boolean;
  /** A button at the right end. */
  children?: ReactNode;
}

/** The amount that a dialog is about, ready to be typed when it opens. */
export function MoneyField({
  label,
  text,
  onChangeText,
  disabled = false,
  hasKeypad = false,
  children,
}: MoneyFieldProps) {
  const input = useRef<TextInput>(null);
  useEffect(() => {
    const timer = setTimeout(() => input.current?.focus(), FOCUS_AFTER_MS);
    return () => clearTimeout(timer);
  }, []);
  return (
    <View style={styles.all}>
      <Text style={styles.label}>{label}</Text>
      <View style={[styles.field, hasKeypad && styles.largeField]}>
        <Text style={[styles.sign, hasKeypad && styles.largeSign]}>$</Text>
        <TextInput
          ref={input}
          value={text}
          onChangeText={onChangeText}
          placeholder="0.00"
          placeholderTextColor={Colors.gray300}
          accessibilityLabel={label}
          keyboardType="decimal-pad"
          showSoftInputOnFocus={!hasKeypad}
          editable={!disabled}
          style={[styles.input, hasKeypad && styles.largeInput]}
        />
        {children}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  all: { gap: 6 },
  label: { fontSize: FontSizes.sm, fontWeight: '600', color: Colors.gray700 },
  field: {
    minHeight: 64,
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.sm,
    paddingLeft: Spacing.md,
    paddingRight: Spacing.sm,
    borderWidth: 1.5,
    borderColor: Colors.borderDark,
    borderRadius: BorderRadius.lg,
  },
  largeField: { minHeight: 72, paddingRight: Spacing.md, borderWidth: 2, borderColor: Colors.primary },
  sign: { fontSize: FontSizes.xxl, fontWeight: '700', color: Colors.gray400 },
  largeSign: { fontSize: FontSizes.xxxl },
  input: {
    flex: 1,
    minWidth: 0,
    padding: 0,
    fontSize: FontSizes.xxxl,
    fontWeight: '800',
    color: Colors.gray900,
    // The field is the only one of its dialog, so the browser's ring would tell nothing.
    outlineStyle: 'solid',
    outlineWidth: 0,
  },
  largeInput: { fontSize: 40 },
});
