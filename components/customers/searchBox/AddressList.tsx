import { Pressable, StyleSheet, Text, View } from 'react-native';
import type { I18nContextValue } from '../../../app/i18n/I18nContext';
import { labelled } from '../../../app/i18n/labelled';
import { BorderRadius, Colors, FontSizes, Spacing } from '../../theme';
import { IconButton } from '../../ui/IconButton';

interface AddressListProps {
  texts: string[];
  selectedIndex: number;
  t: I18nContextValue['t'];
  onSelect: (position: number) => void;
  onEdit: (position: number) => void;
}

export function AddressList({ texts, selectedIndex, t, onSelect, onEdit }: AddressListProps) {
  return (
    <View style={styles.list}>
      {texts.map((text, position) => {
        const isSelected = position === selectedIndex;
        return (
          // An address is known by its place in the list.
          <View key={position} style={[styles.row, isSelected ? styles.selectedRow : null]}>
            <Pressable
              accessibilityRole="button"
              aria-selected={isSelected}
              onPress={() => onSelect(position)}
              style={styles.choice}
            >
              <Text numberOfLines={1} style={[styles.text, isSelected ? styles.selectedText : null]}>
                {text}
              </Text>
            </Pressable>
            <IconButton
              icon="pencil"
              size={16}
              label={labelled(t('pos.customers.editAddressTitle'), text)}
              onPress={() => onEdit(position)}
            />
          </View>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  list: { overflow: 'hidden', borderRadius: BorderRadius.md, backgroundColor: Colors.white },
  row: { flexDirection: 'row', alignItems: 'center', paddingRight: Spacing.xs },
  selectedRow: { backgroundColor: Colors.primaryLight },
  choice: { flex: 1, minHeight: 46, justifyContent: 'center', paddingHorizontal: Spacing.sm + 4 },
  text: { fontSize: FontSizes.sm, color: Colors.gray800 },
  selectedText: { fontWeight: '700', color: Colors.primary },
});
