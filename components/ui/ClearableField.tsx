import { type ComponentProps } from 'react';
import { StyleSheet } from 'react-native';
import { useI18n } from '../../app/i18n/I18nContext';
import { Colors } from '../theme';
import { IconButton } from './IconButton';
import { TextField } from './TextField';

interface ClearableFieldProps extends Omit<ComponentProps<typeof TextField>, 'trailing'> {
  value: string;
  onChangeText: (text: string) => void;
  /** Where emptying the field means more than an empty text. */
  onClear?: () => void;
  clearLabel?: string;
}

/** A field that one tap empties. */
export function ClearableField({ onClear, clearLabel, ...field }: ClearableFieldProps) {
  const { t } = useI18n();
  const { value, editable = true, onChangeText } = field;
  return (
    <TextField
      {...field}
      trailing={
        editable && value ? (
          <IconButton
            icon="close-circle"
            label={clearLabel ?? t('common.clear')}
            color={Colors.gray400}
            size={20}
            onPress={onClear ?? (() => onChangeText(''))}
            style={styles.clear}
          />
        ) : null
      }
    />
  );
}

const styles = StyleSheet.create({ clear: { marginRight: -10 } });
