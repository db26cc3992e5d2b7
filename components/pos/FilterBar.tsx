import Ionicons from '@expo/vector-icons/Ionicons';
import { memo } from 'react';
import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import { useI18n } from '../../app/i18n/I18nContext';
import { BorderRadius, Colors, FontSizes, Spacing } from '../theme';
import { MenuSearchInput, type MenuSearchInputProps } from './menu/MenuSearchInput';

/** @public Named here for other programs. */
export { MenuSearchInput };

interface FilterBarProps extends Omit<MenuSearchInputProps, 'style'> {
  selecteddiet?: readonly string[];
  onToggleTag?: (tag: string) => void;
  availablediet?: readonly string[];
  showSearch?: boolean;
}

const USUAL_TAGS = ['halal', 'vegetarian', 'vegan', 'gluten-free', 'spicy'];
const NO_TAGS: string[] = [];

/** Narrows the menu to diets, and to a text when it shows the search. */
function FilterBar({
  searchQuery,
  onSearchChange,
  selecteddiet = NO_TAGS,
  onToggleTag,
  availablediet = USUAL_TAGS,
  showSearch = true,
}: FilterBarProps) {
  if (!showSearch && availablediet.length === 0) return null;
  return (
    <View style={showSearch ? styles.bar : styles.compactBar}>
      {showSearch ? <MenuSearchInput searchQuery={searchQuery} onSearchChange={onSearchChange} /> : null}
      <ScrollView
        horizontal
        showsHorizontalScrollIndicator={false}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={styles.chips}
      >
        {availablediet.map((tag) => (
          <DietChip
            key={tag}
            tag={tag}
            isChosen={selecteddiet.includes(tag)}
            onPress={() => onToggleTag?.(tag)}
          />
        ))}
      </ScrollView>
    </View>
  );
}

export default memo(FilterBar);

function DietChip({ tag, isChosen, onPress }: { tag: string; isChosen: boolean; onPress: () => void }) {
  const { formatDietTag } = useI18n();
  return (
    <Pressable accessibilityRole="button" aria-selected={isChosen} onPress={onPress} style={styles.target}>
      {({ pressed }) => (
        <View style={[styles.chip, pressed && styles.pressed, isChosen && styles.chosen]}>
          {isChosen ? <Ionicons name="checkmark" size={16} color={Colors.white} /> : null}
          <Text style={[styles.label, isChosen && styles.chosenLabel]}>{formatDietTag(tag)}</Text>
        </View>
      )}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  bar: { gap: Spacing.sm, padding: Spacing.sm },
  compactBar: { marginTop: -Spacing.xs },
  chips: { gap: Spacing.sm, paddingHorizontal: Spacing.md - 4 },
  // Higher than the chip in it, for the finger.
  target: { height: 44, justifyContent: 'center' },
  chip: {
    height: 36,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    paddingHorizontal: Spacing.md - 2,
    borderWidth: 1,
    borderColor: Colors.border,
    borderRadius: BorderRadius.full,
    backgroundColor: Colors.white,
  },
  pressed: { backgroundColor: Colors.gray100 },
  chosen: { borderColor: Colors.primary, backgroundColor: Colors.primary },
  label: { fontSize: FontSizes.sm, fontWeight: '600', color: Colors.gray700 },
  chosenLabel: { color: Colors.white },
});
