import Ionicons from '@expo/vector-icons/Ionicons';
import { memo } from 'react';
import { Animated, Pressable, StyleSheet, Text, View } from 'react-native';
import type { Id } from '../../app/data/types';
import { useI18n } from '../../app/i18n/I18nContext';
import { labelled } from '../../app/i18n/labelled';
import { BorderRadius, Colors, FontSizes, Spacing } from '../theme';
import { type CategoryCounts, type CategoryRecord, toCategoryOptions } from './menu/categoryOptions';
import { CategoryPopover } from './menu/CategoryPopover';
import { usePopover } from './menu/usePopover';

interface CategoryTabsProps {
  categories?: readonly CategoryRecord[];
  selectedCategory?: Id;
  onSelectCategory?: (id: Id) => void;
  categoryCounts?: CategoryCounts;
  /** Stands in a row of its host instead of in a bar of its own. */
  inline?: boolean;
}

const NO_CATEGORIES: CategoryRecord[] = [];

/** Chooses the category that the menu shows. */
function CategoryTabs({
  categories = NO_CATEGORIES,
  selectedCategory = 'all',
  onSelectCategory,
  categoryCounts,
  inline = false,
}: CategoryTabsProps) {
  const { t } = useI18n();
  const { anchor, progress, placement, open, close } = usePopover();
  const isOpen = placement !== null;
  const options = toCategoryOptions(categories, t('common.all'), categoryCounts);
  const chosen = options.find(({ id }) => String(id) === String(selectedCategory)) ?? options[0];
  const name = chosen.name || t('common.all');
  const rotate = progress.interpolate({ inputRange: [0, 1], outputRange: ['0deg', '180deg'] });

  return (
    <View style={inline ? styles.inline : styles.bar}>
      <Pressable
        ref={anchor}
        accessibilityRole="button"
        accessibilityLabel={labelled(t('pos.categories.title'), name)}
        aria-expanded={isOpen}
        onPress={() => (isOpen ? close() : open())}
        style={({ pressed }) => [styles.trigger, pressed && styles.pressed, isOpen && styles.open]}
      >
        <View style={styles.icon}>
          <Ionicons name={chosen.icon ?? 'grid-outline'} size={18} color={Colors.primary} />
        </View>
        <Text numberOfLines={1} style={styles.name}>
          {name}
        </Text>
        {chosen.count === undefined ? null : (
          <View style={styles.count}>
            <Text style={styles.countText}>{chosen.count}</Text>
          </View>
        )}
        <Animated.View style={{ transform: [{ rotate }] }}>
          <Ionicons name="chevron-down" size={18} color={Colors.gray500} />
        </Animated.View>
      </Pressable>
      {placement ? (
        <CategoryPopover
          options={options}
          chosen={chosen}
          placement={placement}
          progress={progress}
          onChoose={({ id }) => close(() => onSelectCategory?.(id))}
          onClose={() => close()}
        />
      ) : null}
    </View>
  );
}

export default memo(CategoryTabs);

const styles = StyleSheet.create({
  inline: { flexShrink: 1, minWidth: 0 },
  bar: {
    padding: Spacing.sm,
    borderBottomWidth: 1,
    borderBottomColor: Colors.border,
    backgroundColor: Colors.white,
  },
  trigger: {
    height: 50,
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.sm,
    paddingHorizontal: Spacing.sm + 2,
    borderWidth: 1.5,
    borderColor: Colors.border,
    borderRadius: BorderRadius.lg,
    backgroundColor: Colors.white,
  },
  pressed: { backgroundColor: Colors.gray50 },
  open: { borderColor: Colors.primary },
  icon: {
    width: 30,
    height: 30,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: BorderRadius.md,
    backgroundColor: Colors.primaryLight,
  },
  name: { flex: 1, fontSize: FontSizes.md, fontWeight: '700', color: Colors.gray900 },
  count: {
    paddingHorizontal: 8,
    paddingVertical: 2,
    borderRadius: BorderRadius.full,
    backgroundColor: Colors.gray100,
  },
  countText: { fontSize: FontSizes.xs, fontWeight: '700', color: Colors.gray600 },
});
