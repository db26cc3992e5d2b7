import Ionicons from '@expo/vector-icons/Ionicons';
import { memo } from 'react';
import { PixelRatio, Pressable, StyleSheet, Text, View } from 'react-native';
import type { MenuProduct } from '../../app/context/products/types';
import { getCurrentLanguage } from '../../app/i18n/activeLanguage';
import { useI18n } from '../../app/i18n/I18nContext';
import { getVariationGroupHeading } from '../../app/shared/variations';
import { useCartStore } from '../../app/store/cart/store';
import { BorderRadius, Colors, FontSizes } from '../theme';
import { DishPicture } from './menu/DishPicture';
import { isSoldInVariations, priceText } from './menu/productPrice';

interface ProductCardProps {
  product: MenuProduct;
  /** A tap asks for options or a size before the dish is in the cart. */
  needsChoice?: boolean;
  onPress?: (product: MenuProduct) => void;
}

export const CARD_HEIGHT = 150;

const RIPPLE = { color: Colors.primaryLight };
// The browser would else wait to see whether the finger scrolls, and the card would answer late.
const AT_ONCE = { delayPressIn: 0 };

function variationLabel(product: MenuProduct): string {
  const { length } = product.variations;
  const heading = getVariationGroupHeading(product);
  // The heading comes from the menu, and only English words all have their plural from an "s".
  if (getCurrentLanguage() !== 'en') return `${heading} (${length})`;
  return `${length} ${heading.toLowerCase()}${length === 1 ? '' : 's'}`;
}

/** A dish on the menu. The whole card is the button. */
function ProductCard({ product, needsChoice, onPress }: ProductCardProps) {
  const { t } = useI18n();
  const quantity = useCartStore((state) => state.cartQtyByProductId[product.id] ?? 0);
  const isVariable = isSoldInVariations(product);
  const isInCart = quantity > 0;
  const price = priceText(product, t);
  return (
    <Pressable
      {...AT_ONCE}
      testID={`product-${product.id}`}
      accessibilityRole="button"
      accessibilityLabel={`${product.name}, ${price}`}
      android_ripple={RIPPLE}
      onPress={() => onPress?.(product)}
      style={({ pressed }) => [styles.card, isInCart && styles.inCart, pressed && styles.pressed]}
    >
      <DishPicture product={product} style={styles.picture} />
      {isVariable ? (
        <View style={styles.variations}>
          <Text style={styles.variationsText}>{variationLabel(product)}</Text>
        </View>
      ) : null}
      {isInCart ? (
        <View style={styles.badge}>
          <Text style={styles.badgeText}>{quantity}</Text>
        </View>
      ) : null}
      <View style={styles.texts}>
        <Text numberOfLines={2} style={styles.name}>
          {product.name}
        </Text>
        <Text numberOfLines={2} style={styles.description}>
          {product.description || ' '}
        </Text>
      </View>
      <View style={styles.foot}>
        <Text numberOfLines={1} style={styles.price}>
          {price}
        </Text>
        <CardAction needsChoice={needsChoice ?? isVariable} isInCart={isInCart} />
      </View>
    </Pressable>
  );
}

export default memo(ProductCard);

function CardAction({ needsChoice, isInCart }: { needsChoice: boolean; isInCart: boolean }) {
  const { t } = useI18n();
  const icon = needsChoice ? 'options-outline' : isInCart ? 'checkmark' : 'add';
  const key = needsChoice ? 'pos.product.choose' : isInCart ? 'pos.product.added' : 'pos.product.add';
  const color = isInCart && !needsChoice ? Colors.primary : Colors.gray500;
  const label = t(key);
  const width = label.length * ACTION_LETTER;
  return (
    <View style={[styles.action, { flexBasis: width, minWidth: Math.min(width, LEAST_ACTION) }]}>
      <Text numberOfLines={1} style={[styles.actionText, { color }]}>
        {label}
      </Text>
      <Ionicons name={icon} size={14} color={color} />
    </View>
  );
}

const NAME_LINE = 17;
const DESCRIPTION_LINE = 15;
const ACTION_LINE = 16;
/** Its label needs more room in some languages. */
const ACTION_LETTER = 8.7;
/** As wide as "CHOOSE": tablets wrap it by this alone. Larger letters need that line for the dish's name. */
const LEAST_ACTION = PixelRatio.getFontScale() > 1 ? 0 : 48;

const styles = StyleSheet.create({
  card: {
    height: CARD_HEIGHT,
    overflow: 'hidden',
    borderWidth: 1,
    borderColor: Colors.productBorder,
    borderRadius: BorderRadius.lg,
    backgroundColor: Colors.white,
  },
  // The thicker border grows outwards, so that nothing inside moves.
  inCart: {
    height: CARD_HEIGHT + 2,
    margin: -1,
    borderWidth: 2,
    borderColor: Colors.primary,
    backgroundColor: '#FEF6F6',
  },
  pressed: { backgroundColor: Colors.productActive, transform: [{ scale: 0.97 }] },
  picture: { height: 66 },
  variations: {
    position: 'absolute',
    top: 44,
    left: 6,
    paddingHorizontal: 6,
    paddingVertical: 1,
    borderRadius: BorderRadius.full,
    backgroundColor: 'rgba(17, 24, 39, 0.72)',
  },
  variationsText: { fontSize: FontSizes.xs, fontWeight: '600', color: Colors.white },
  badge: {
    position: 'absolute',
    top: 5,
    right: 5,
    minWidth: 24,
    height: 24,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 6,
    borderRadius: BorderRadius.full,
    backgroundColor: Colors.primary,
  },
  badgeText: { fontSize: FontSizes.sm, fontWeight: '800', color: Colors.white },
  // Room for three lines: two of the name and one of the description, or one and two.
  texts: {
    flexShrink: 1,
    height: NAME_LINE * 2 + DESCRIPTION_LINE,
    overflow: 'hidden',
    marginTop: 5,
    marginHorizontal: 8,
  },
  // Safari would squeeze the lines into a lower text instead of hiding the last one.
  name: {
    flexShrink: 0,
    fontSize: FontSizes.sm,
    lineHeight: NAME_LINE,
    fontWeight: '700',
    color: Colors.gray900,
  },
  description: { flexShrink: 0, fontSize: FontSizes.xs, lineHeight: DESCRIPTION_LINE, color: Colors.gray500 },
  foot: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    columnGap: 4,
    // What is left above is a number of whole lines, with the action beside the price as well as below it.
    paddingTop: 5,
    paddingBottom: 6,
    marginTop: 'auto',
    marginHorizontal: 8,
  },
  price: {
    flexShrink: 0,
    fontSize: FontSizes.sm,
    lineHeight: NAME_LINE,
    fontWeight: '800',
    color: Colors.primary,
  },
  // On a narrow card the symbol wraps out of sight first, then all of it goes below a long price.
  action: {
    flexGrow: 1,
    flexShrink: 1,
    flexDirection: 'row-reverse',
    flexWrap: 'wrap',
    height: ACTION_LINE,
    columnGap: 2,
    overflow: 'hidden',
  },
  actionText: { fontSize: FontSizes.xs, lineHeight: ACTION_LINE, fontWeight: '700' },
});
