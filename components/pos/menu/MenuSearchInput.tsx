import type { StyleProp, ViewStyle } from 'react-native';
import { useI18n } from '../../../app/i18n/I18nContext';
import { Colors } from '../../theme';
import { IconButton } from '../../ui/IconButton';
import { TextField } from '../../ui/TextField';

export interface MenuSearchInputProps {
  searchQuery?: string;
  onSearchChange?: (text: string) => void;
  style?: StyleProp<ViewStyle>;
}

export function MenuSearchInput({ searchQuery = '', onSearchChange, style }: MenuSearchInputProps) {
  const { t } = useI18n();
  return (
    <TextField
      icon="search"
      value={searchQuery}
      onChangeText={onSearchChange}
      placeholder={t('pos.filter.searchPlaceholder')}
      autoCapitalize="none"
      autoCorrect={false}
      returnKeyType="search"
      // The next dish is looked for under another name.
      selectTextOnFocus
      style={style}
      trailing={
        searchQuery ? (
          <IconButton
            icon="close-circle"
            size={20}
            color={Colors.gray400}
            label={t('common.clear')}
            onPress={() => onSearchChange?.('')}
          />
        ) : null
      }
    />
  );
}
