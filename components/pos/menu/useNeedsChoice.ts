import { useCallback } from 'react';
import { useProducts } from '../../../app/context/ProductContext';
import type { MenuProduct } from '../../../app/context/products/types';
import { isSoldInVariations } from './productPrice';

/** Tells which dishes ask something before they are in the cart. */
export function useNeedsChoice() {
  const { getModifiersForProduct } = useProducts();
  return useCallback(
    (product: MenuProduct) => isSoldInVariations(product) || getModifiersForProduct(product).length > 0,
    [getModifiersForProduct],
  );
}
