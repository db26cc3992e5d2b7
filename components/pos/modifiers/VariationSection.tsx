import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import type { MenuProduct, MenuVariation } from '../../../app/context/products/types';
import { useI18n } from '../../../app/i18n/I18nContext';
import { getVariationDisplayLabel, getVariationGroupHeading } from '../../../app/shared/variations';
import { BorderRadius, Colors, FontSizes, Spacing } from '../../theme';
import { formatDollars } from '../menu/productPrice';
import { RequiredTag } from './RequiredTag';
import { TileGrid } from './TileGrid';

interface VariationSectionProps {
  product: MenuProduct;
  chosen?: MenuVariation;
  onChoose: (variation: MenuVariation) => void;
}

export function VariationSection({ product, chosen, onChoose }: VariationSectionProps) {
  const { t } = useI18n();
  return (
    <View style={styles.section}>
      <View style={styles.header}>
        <Text style={styles.title}>
          {t('pos.modifiers.chooseVariation', { label: getVariationGroupHeading(product) })}
        </Text>
        <RequiredTag isMet={chosen !== undefined} />
      </View>
      <TileGrid narrowestTile={235}>
        {product.variations.map((variation) => {
          const isChosen = variation === chosen;
          return (
            <Pressable
              key={variation.id}
              accessibilityRole="radio"
              aria-checked={isChosen}
              onPress={() => onChoose(variation)}
              style={({ pressed }) => [styles.tile, isChosen && styles.chosenTile, pressed && styles.pressed]}
            >
              <View style={styles.texts}>
                <Text numberOfLines={2} style={styles.name}>
                  {getVariationDisplayLabel(variation, product.name)}
                </Text>
                <Text style={styles.price}>{formatDollars(variation.price)}</Text>
              </View>
              {isChosen ? <Ionicons name="checkmark-circle" size={26} color={Colors.primary} /> : null}
            </Pressable>
          );
        })}
      </TileGrid>
    </View>
  );
}

const styles = StyleSheet.create({
  section: { gap: Spacing.sm + 2 },
  header: { flexDirection: 'row', alignItems: 'center', gap: Spacing.sm },
  title: { fontSize: FontSizes.md, fontWeight: '700', color: Colors.gray900 },
  tile: {
    minHeight: 68,
    flexDirection: 'row',
    alignItems: 'center',
    paddingVertical: Spacing.sm,
    paddingHorizontal: Spacing.md - 2,
    borderWidth: 1.5,
    borderColor: Colors.borderDark,
    borderRadius: BorderRadius.lg,
    backgroundColor: Colors.white,
  },
  chosenTile: { borderColor: Colors.primary, backgroundColor: '#FEF6F6' },
  pressed: { backgroundColor: Colors.productActive },
  texts: { flex: 1, minWidth: 0 },
  name: { fontSize: FontSizes.md, fontWeight: '700', color: Colors.gray900 },
  price: { marginTop: 2, fontSize: FontSizes.sm, fontWeight: '700', color: Colors.primary },
});
