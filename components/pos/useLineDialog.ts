import { useCallback, useEffect, useState } from 'react';
import { useProducts } from '../../app/context/ProductContext';
import { openDish } from '../../app/context/products/menuChange';
import type { MenuProduct, MenuVariation } from '../../app/context/products/types';
import { useI18n } from '../../app/i18n/I18nContext';
import { readNumber } from '../../app/shared/numbers';
import { useCartStore } from '../../app/store/cart/store';
import type { CartLine, CartProduct } from '../../app/store/cart/types';
import { showToast } from '../../app/store/toasts';
import { useNeedsChoice } from './menu/useNeedsChoice';

/** The guest was told what this line costs, and a note or an option more doesn't change that. */
function atPriceOf({ id, price }: CartProduct, dish: MenuProduct): MenuProduct {
  const keep = <Dish extends MenuProduct | MenuVariation>(each: Dish): Dish =>
    each.id === id ? { ...each, price: readNumber(price) } : each;
  return keep({ ...dish, variations: dish.variations.map(keep) });
}

/** What a tap on a dish or on a line of the cart does: at once, or through the dialog that builds a line. */
export function useLineDialog() {
  const { t } = useI18n();
  const { products, findParentForVariation } = useProducts();
  const needsChoice = useNeedsChoice();
  const addToCart = useCartStore((cart) => cart.addToCart);
  const setEditingCartItemId = useCartStore((cart) => cart.setEditingCartItemId);
  const [product, setProduct] = useState<MenuProduct | null>(null);

  const open = useCallback(
    (opened: MenuProduct | null, lineId: string | null) => {
      setEditingCartItemId(lineId);
      setProduct(opened);
    },
    [setEditingCartItemId],
  );

  const close = useCallback(() => open(null, null), [open]);
  // Behind another tab the menu stays, but no dialog of it.
  useEffect(() => close, [close]);
  useEffect(() => (product ? openDish() : undefined), [product]);

  const tapProduct = useCallback(
    (tapped: MenuProduct) => {
      if (needsChoice(tapped)) open(tapped, null);
      else addToCart(tapped);
    },
    [open, addToCart, needsChoice],
  );

  const editLine = useCallback(
    ({ id: lineId, product: dish }: CartLine) => {
      const { id, parent } = dish;
      const find = (wanted: unknown) => products.find((each) => each.id === readNumber(wanted));
      const variable = (id != null && findParentForVariation(id)) || (parent != null && find(parent));
      const edited = variable || find(id);
      // Also a dish without options can need a note. Only one that has left the menu has nothing to choose from.
      if (edited) open(atPriceOf(dish, edited), lineId);
      else showToast('info', t('pos.screen.noOptionsTitle'), t('pos.screen.noOptionsMessage'));
    },
    [open, products, findParentForVariation, t],
  );

  return { product, tapProduct, editLine, close };
}
