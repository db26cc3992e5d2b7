import Ionicons from '@expo/vector-icons/Ionicons';
import type { Ref } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { toppingOptionId } from '../../../app/context/products/toppingOptions';
import type { ModifierGroup } from '../../../app/context/products/types';
import { useI18n } from '../../../app/i18n/I18nContext';
import { BorderRadius, Colors, FontSizes, Spacing } from '../../theme';
import { shieldLastTap } from '../../ui/TapGuard';
import { ModifierOption } from './ModifierOption';
import { RequiredTag } from './RequiredTag';
import type { Selection } from './selection';
import { TileGrid } from './TileGrid';

interface GroupSectionProps {
  ref?: Ref<View>;
  group: ModifierGroup;
  selection: Selection;
  isExpanded: boolean;
  error?: string;
  onToggleGroup: (group: ModifierGroup) => void;
  onToggleOption: (optionId: string, group: ModifierGroup) => void;
}

export function GroupSection(props: GroupSectionProps) {
  const { ref, group, selection, isExpanded, error, onToggleGroup, onToggleOption } = props;
  const { t } = useI18n();
  const options = group.items.map((option, index) => ({
    option,
    id: toppingOptionId(group, option, index),
  }));
  const count = options.filter(({ id }) => selection.includes(id)).length;
  const max = group.limit || group.max_selections;
  return (
    <View ref={ref} style={[styles.section, error ? styles.faulty : null]}>
      <Pressable
        accessibilityRole="button"
        aria-expanded={isExpanded}
        onPress={() => {
          onToggleGroup(group);
          // The second tap of a double one would undo this.
          shieldLastTap();
        }}
        style={({ pressed }) => [styles.header, pressed && styles.pressed]}
      >
        <Ionicons name={isExpanded ? 'chevron-up' : 'chevron-down'} size={20} color={Colors.gray500} />
        <Text numberOfLines={1} style={styles.name}>
          {group.name}
        </Text>
        {group.required ? <RequiredTag isMet={count > 0} /> : null}
        <View style={styles.space} />
        {count > 0 ? <Text style={styles.count}>{t('pos.modifiers.selectedCount', { count })}</Text> : null}
        {max ? <Text style={styles.max}>{t('pos.modifiers.maxCount', { max })}</Text> : null}
      </Pressable>
      {error ? <Text style={styles.error}>{error}</Text> : null}
      {isExpanded ? (
        <View style={styles.options}>
          <TileGrid narrowestTile={190}>
            {options.map(({ option, id }) => (
              <ModifierOption
                key={id}
                item={option}
                itemId={id}
                group={group}
                isChecked={selection.includes(id)}
                onToggle={onToggleOption}
                freeLabel={t('common.free')}
              />
            ))}
          </TileGrid>
        </View>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  section: {
    overflow: 'hidden',
    borderWidth: 1.5,
    borderColor: Colors.border,
    borderRadius: BorderRadius.lg,
    backgroundColor: Colors.gray50,
  },
  faulty: { borderColor: Colors.error },
  header: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.sm,
    paddingHorizontal: Spacing.md - 4,
  },
  pressed: { backgroundColor: Colors.gray200 },
  name: { flexShrink: 1, fontSize: FontSizes.md, fontWeight: '700', color: Colors.gray900 },
  space: { flex: 1 },
  count: { fontSize: FontSizes.sm, fontWeight: '700', color: Colors.primary },
  max: { fontSize: FontSizes.sm, color: Colors.gray500 },
  error: {
    paddingHorizontal: Spacing.md - 4,
    paddingBottom: Spacing.sm,
    fontSize: FontSizes.sm,
    fontWeight: '600',
    color: Colors.error,
  },
  options: { paddingHorizontal: 10, paddingBottom: 10 },
});
