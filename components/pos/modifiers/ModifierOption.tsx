import { Pressable, StyleSheet, Text, View } from 'react-native';
import type { ModifierGroup, ModifierGroupOption } from '../../../app/context/products/types';
import { BorderRadius, Colors, FontSizes } from '../../theme';
import { CheckMark } from '../../ui/CheckMark';
import { formatDollars } from '../menu/productPrice';

interface ModifierOptionProps {
  item: ModifierGroupOption;
  itemId: string;
  group: ModifierGroup;
  isChecked: boolean;
  onToggle: (itemId: string, group: ModifierGroup) => void;
  /** What an option without a price says in its place. */
  freeLabel: string;
}

export function ModifierOption({ item, itemId, group, isChecked, onToggle, freeLabel }: ModifierOptionProps) {
  const isFree = !(item.price > 0);
  return (
    <Pressable
      accessibilityRole="checkbox"
      aria-checked={isChecked}
      onPress={() => onToggle(itemId, group)}
      style={({ pressed }) => [styles.tile, isChecked && styles.checkedTile, pressed && styles.pressed]}
    >
      <CheckMark checked={isChecked} />
      <View style={styles.texts}>
        <Text numberOfLines={1} style={styles.name}>
          {item.name}
        </Text>
        <Text style={[styles.price, isFree && styles.free]}>
          {isFree ? freeLabel : formatDollars(item.price, '+$')}
        </Text>
      </View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  tile: {
    height: 58,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 10,
    borderWidth: 1.5,
    borderColor: Colors.border,
    borderRadius: BorderRadius.lg,
    backgroundColor: Colors.white,
  },
  checkedTile: { borderColor: Colors.primary, backgroundColor: '#FEF6F6' },
  pressed: { backgroundColor: Colors.productActive },
  texts: { flex: 1, minWidth: 0 },
  name: { fontSize: FontSizes.sm, fontWeight: '600', color: Colors.gray900 },
  price: { marginTop: 1, fontSize: FontSizes.xs, fontWeight: '700', color: Colors.primary },
  free: { fontWeight: '500', color: Colors.gray500 },
});
