import Ionicons from '@expo/vector-icons/Ionicons';
import { useState, type ReactNode, type Ref } from 'react';
import {
  Platform,
  StyleSheet,
  Text,
  TextInput,
  View,
  type StyleProp,
  type TextInputProps,
  type TextStyle,
  type ViewStyle,
} from 'react-native';
import { BorderRadius, Colors, FontSizes, Spacing } from '../theme';
import type { IconName } from './Button';

// A browser offers to keep what a password field holds, and then fills it in for everybody.
const dots: TextStyle & { WebkitTextSecurity: 'disc' } = { WebkitTextSecurity: 'disc' };

interface TextFieldProps extends Omit<TextInputProps, 'style'> {
  label?: string;
  /** Marks the label. */
  required?: boolean;
  /** True only colours the frame. */
  error?: string | boolean | null;
  /** Keeps the line of the error free, so that nothing moves when there is one. */
  hasErrorLine?: boolean;
  icon?: IconName;
  /** For a page whose only matter is this field. */
  large?: boolean;
  /** Stands at the right end of the field, such as a clear button. */
  trailing?: ReactNode;
  style?: StyleProp<ViewStyle>;
  ref?: Ref<TextInput>;
}

export function TextField({
  label,
  required = false,
  error,
  hasErrorLine = false,
  icon,
  large = false,
  trailing,
  style,
  secureTextEntry,
  onFocus,
  onBlur,
  ...input
}: TextFieldProps) {
  const [focused, setFocused] = useState(false);
  const onlyShowsDots = secureTextEntry && Platform.OS === 'web';
  const errorText = typeof error === 'string' ? error : '';
  return (
    <View style={style}>
      {label ? (
        <Text style={styles.label}>
          {label}
          {required ? <Text style={styles.required}> *</Text> : null}
        </Text>
      ) : null}
      <View
        style={[
          styles.box,
          large ? styles.largeBox : null,
          input.multiline ? styles.multiline : null,
          focused ? styles.focused : null,
          error ? styles.invalid : null,
          input.editable === false ? styles.locked : null,
        ]}
      >
        {icon ? <Ionicons name={icon} size={20} color={Colors.gray400} /> : null}
        <TextInput
          placeholderTextColor={Colors.gray400}
          accessibilityLabel={label ?? input.placeholder}
          {...input}
          {...(onlyShowsDots ? { autoCorrect: false } : { secureTextEntry })}
          style={[styles.input, large ? styles.largeInput : null, onlyShowsDots ? dots : null]}
          onFocus={(event) => {
            setFocused(true);
            onFocus?.(event);
          }}
          onBlur={(event) => {
            setFocused(false);
            onBlur?.(event);
          }}
        />
        {trailing}
      </View>
      {errorText || hasErrorLine ? <Text style={styles.error}>{errorText}</Text> : null}
    </View>
  );
}

const styles = StyleSheet.create({
  label: { marginBottom: 6, fontSize: FontSizes.sm, fontWeight: '600', color: Colors.gray700 },
  required: { color: Colors.error },
  box: {
    minHeight: 50,
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.sm,
    paddingHorizontal: Spacing.md - 2,
    borderWidth: 1.5,
    borderColor: Colors.border,
    borderRadius: BorderRadius.lg,
    backgroundColor: Colors.white,
  },
  largeBox: { minHeight: 58 },
  largeInput: { fontSize: FontSizes.lg },
  multiline: { alignItems: 'flex-start', paddingVertical: Spacing.sm },
  focused: { borderColor: Colors.primary },
  invalid: { borderColor: Colors.error },
  locked: { backgroundColor: Colors.gray100 },
  input: {
    flex: 1,
    minWidth: 0,
    paddingVertical: Spacing.sm + 2,
    fontSize: FontSizes.md,
    color: Colors.gray900,
    // The frame shows the focus; the browser's own ring would double it.
    outlineStyle: 'solid',
    outlineWidth: 0,
  },
  error: { minHeight: 20, marginTop: 4, fontSize: FontSizes.sm, lineHeight: 20, color: Colors.error },
});
