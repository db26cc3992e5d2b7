import { StyleSheet, Text, View } from 'react-native';
import type { MenuProduct, MenuVariation } from '../../../app/context/products/types';
import { useI18n } from '../../../app/i18n/I18nContext';
import { getVariationDisplayLabel } from '../../../app/shared/variations';
import { BorderRadius, Colors, FontSizes, Spacing } from '../../theme';
import { IconButton } from '../../ui/IconButton';
import { DishPicture, pictureOf } from '../menu/DishPicture';
import { formatDollars, priceText } from '../menu/productPrice';

interface LineHeaderProps {
  product: MenuProduct;
  variation?: MenuVariation;
  onClose: () => void;
}

export function LineHeader({ product, variation, onClose }: LineHeaderProps) {
  const { t } = useI18n();
  const price = variation
    ? `${getVariationDisplayLabel(variation, product.name)} • ${formatDollars(variation.price)}`
    : priceText(product, t);
  return (
    <View style={styles.header}>
      {pictureOf(product) ? <DishPicture product={product} style={styles.picture} /> : null}
      <View style={styles.texts}>
        <Text accessibilityRole="header" numberOfLines={1} style={styles.name}>
          {product.name}
        </Text>
        <Text numberOfLines={1} style={styles.price}>
          {price}
        </Text>
      </View>
      <IconButton icon="close" label={t('common.close')} onPress={onClose} />
    </View>
  );
}

const styles = StyleSheet.create({
  header: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.md - 4,
    paddingVertical: Spacing.sm,
    paddingHorizontal: Spacing.md,
    borderBottomWidth: 1,
    borderBottomColor: Colors.borderLight,
  },
  picture: { width: 72, height: 52, overflow: 'hidden', borderRadius: BorderRadius.md },
  texts: { flex: 1, minWidth: 0 },
  name: { fontSize: FontSizes.xl, fontWeight: '700', color: Colors.gray900 },
  price: { marginTop: 2, fontSize: FontSizes.md, fontWeight: '700', color: Colors.primary },
});
