import type { MenuProduct, MenuVariation } from '../../../app/context/products/types';
import { readNumber } from '../../../app/shared/numbers';
import { formatVariationFullName, getVariationDisplayLabel } from '../../../app/shared/variations';
import { pictureOf } from '../menu/DishPicture';

/** What stands in the cart for a variation: complete by itself, and known as one of its item. */
export function toLineProduct(item: MenuProduct, variation: MenuVariation) {
  const label = getVariationDisplayLabel(variation, item.name);
  return {
    ...variation,
    parent: item.id,
    variation_label: label,
    name: formatVariationFullName(item.name, label),
    price: readNumber(variation.price) || 0,
    image_url: variation.image_url || pictureOf(item) || null,
  };
}
