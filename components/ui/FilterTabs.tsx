import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import { BorderRadius, Colors, FontSizes } from '../theme';

export interface FilterTab<Key> {
  key: Key;
  label: string;
  /** How many it would show; none is not told. */
  count?: number;
}

interface FilterTabsProps<Key> {
  tabs: readonly FilterTab<Key>[];
  chosen: Key;
  onChoose: (key: Key) => void;
}

/** Narrows a list to one kind of its entries. */
export function FilterTabs<Key extends string>({ tabs, chosen, onChoose }: FilterTabsProps<Key>) {
  return (
    <ScrollView
      horizontal
      accessibilityRole="tablist"
      showsHorizontalScrollIndicator={false}
      style={styles.row}
      contentContainerStyle={styles.content}
    >
      {tabs.map(({ key, label, count }) => {
        const isChosen = key === chosen;
        return (
          <Pressable
            key={key}
            accessibilityRole="tab"
            accessibilityLabel={label}
            aria-selected={isChosen}
            onPress={() => onChoose(key)}
            style={({ pressed }) => [styles.tab, pressed && styles.pressed, isChosen && styles.chosen]}
          >
            <Text style={[styles.label, isChosen && styles.chosenLabel]}>{label}</Text>
            {count ? (
              <View style={[styles.badge, isChosen && styles.chosenBadge]}>
                <Text style={[styles.count, isChosen && styles.chosenLabel]}>{count}</Text>
              </View>
            ) : null}
          </Pressable>
        );
      })}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  row: { flexGrow: 0, flexShrink: 1 },
  content: { gap: 6 },
  tab: {
    height: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: 10,
    borderWidth: 1,
    borderColor: Colors.border,
    borderRadius: BorderRadius.lg,
    backgroundColor: Colors.white,
  },
  pressed: { backgroundColor: Colors.gray100 },
  chosen: { borderColor: Colors.primary, backgroundColor: Colors.primary },
  label: { fontSize: FontSizes.sm, fontWeight: '600', color: Colors.gray700 },
  chosenLabel: { color: Colors.white },
  badge: {
    minWidth: 22,
    paddingHorizontal: 6,
    borderRadius: BorderRadius.full,
    backgroundColor: Colors.gray100,
  },
  chosenBadge: { backgroundColor: Colors.primaryDark },
  count: {
    fontSize: FontSizes.xs,
    lineHeight: 20,
    fontWeight: '700',
    color: Colors.gray600,
    textAlign: 'center',
    fontVariant: ['tabular-nums'],
  },
});
