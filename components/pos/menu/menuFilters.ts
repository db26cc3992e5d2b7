import { createStore } from 'zustand';
import { meetsDiets } from '../../../app/context/products/diet';
import type { MenuProduct } from '../../../app/context/products/types';
import type { Id } from '../../../app/data/types';
import { searchable } from '../../../app/shared/fields';

export interface MenuFilters {
  /** "all" or a category's id. */
  category: Id;
  search: string;
  diet: string[];
}

/** What the cashier looks for. Held apart from the screen, so that typing draws nothing but the menu. */
export const createMenuFilters = () =>
  createStore<MenuFilters>(() => ({ category: 'all', search: '', diet: [] }));

export type MenuFilterStore = ReturnType<typeof createMenuFilters>;

export function filterProducts(
  products: MenuProduct[],
  { search, diet }: Pick<MenuFilters, 'search' | 'diet'>,
): MenuProduct[] {
  const text = search.trim() ? searchable(search) : '';
  if (!text && diet.length === 0) return products;
  return products.filter((product) => searchable(product.name).includes(text) && meetsDiets(product, diet));
}

export function countByCategory(products: readonly MenuProduct[]): Record<string, number> {
  const counts: Record<string, number> = { all: products.length };
  for (const id of products.flatMap((product) => product.category_ids ?? [])) {
    if (id != null) counts[id] = (counts[id] ?? 0) + 1;
  }
  return counts;
}

export const toggleTag = (tags: string[], tag: string) =>
  tags.includes(tag) ? tags.filter((other) => other !== tag) : [...tags, tag];
