import { createContext, type ReactNode, useCallback, useContext, useMemo, useState } from 'react';
import { readNumber } from '../shared/numbers';
import { meetsDiets } from './products/diet';
import { indexToppingOptions } from './products/toppingOptions';
import type { MenuProduct, ModifierGroup, ProductContextValue } from './products/types';
import { useActiveMenu } from './products/useActiveMenu';

export type { MenuProduct, ModifierGroup, ProductContextValue } from './products/types';

const ProductContext = createContext<ProductContextValue | null>(null);

function modifierLookups(modifiers: ModifierGroup[]) {
  const modifiersById = new Map(modifiers.map((group) => [readNumber(group.id), group]));
  const toppingOptionById = indexToppingOptions(modifiers);
  return {
    modifiersById,
    toppingOptionById,
    getToppingById: (optionId) => toppingOptionById.get(optionId) ?? null,
    getModifiersForProduct: (product) =>
      (product?.modifier_ids ?? []).flatMap((id) => modifiersById.get(readNumber(id)) ?? []),
  } satisfies Partial<ProductContextValue>;
}

function productLookups(products: MenuProduct[]) {
  return {
    findParentForVariation(variationId) {
      const id = readNumber(variationId);
      const isVariation = (variation: { id: number }) => readNumber(variation.id) === id;
      return products.find(({ variations }) => variations.some(isVariation)) ?? null;
    },
    filterBydiet: (tags) => products.filter((product) => meetsDiets(product, tags ?? [])),
  } satisfies Partial<ProductContextValue>;
}

function categoryLookup(products: MenuProduct[], type: string | null) {
  const offered = type ? products.filter((item) => item.fulfillment_types?.includes(type)) : products;
  const getProductsByCategory: ProductContextValue['getProductsByCategory'] = (categoryId) =>
    categoryId === 'all'
      ? offered
      : offered.filter(({ category_ids: ids }) => ids?.some((id) => String(id) === String(categoryId)));
  return { getProductsByCategory };
}

/** The menu of the active location, in the form that screens use. */
export function ProductProvider({ children }: { children: ReactNode }) {
  const menu = useActiveMenu();
  const { products, modifiers } = menu;
  const [fulfillmentType, setType] = useState<string | null>(null);
  const setFulfillmentType = useCallback((type?: string | null) => setType(type ?? null), []);
  const ofModifiers = useMemo(() => modifierLookups(modifiers), [modifiers]);
  const ofProducts = useMemo(() => productLookups(products), [products]);
  const ofCategories = useMemo(() => categoryLookup(products, fulfillmentType), [products, fulfillmentType]);
  const value = useMemo(
    () => ({ ...menu, fulfillmentType, setFulfillmentType, ...ofModifiers, ...ofProducts, ...ofCategories }),
    [menu, fulfillmentType, setFulfillmentType, ofModifiers, ofProducts, ofCategories],
  );
  return <ProductContext.Provider value={value}>{children}</ProductContext.Provider>;
}

export function useProducts(): ProductContextValue {
  const value = useContext(ProductContext);
  if (!value) throw new Error('useProducts must be used within ProductProvider');
  return value;
}
