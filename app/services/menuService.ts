import { fetchLocationMenuBundle } from '../data/menu/bundle';
import {
  fetchCategoriesByIds,
  fetchItemsWithRelations,
  fetchMenuByLocationId,
  fetchModifiersByIds,
  fetchSingleItemWithRelations,
} from '../data/menu/tables';
import type { MenuModifier } from '../data/menu/types';
import type { Id } from '../data/types';
import { normalizeItems, normalizeMenuBundle, sortByIds } from './menu/normalize';
import type { NormalizedMenu, NormalizedMenuItem } from './menu/types';

/** @public Named here for other programs. */
export type { NormalizedMenu, NormalizedMenuItem } from './menu/types';

const unique = <Value>(values: Value[]): Value[] => Array.from(new Set(values));

async function getItemsByIds(
  ids: readonly Id[],
  fulfillmentType: string | null = null,
): Promise<NormalizedMenuItem[]> {
  const { items, variationItems, catRows, modRows } = await fetchItemsWithRelations(ids, fulfillmentType);
  const rows = { items, variations: variationItems, categoryLinks: catRows, modifierLinks: modRows };
  return sortByIds(normalizeItems(rows), ids);
}

async function getModifiersForItems(items?: readonly NormalizedMenuItem[] | null): Promise<MenuModifier[]> {
  const sold = (items ?? []).flatMap((item) => [item, ...item.variations]);
  return fetchModifiersByIds(unique(sold.flatMap(({ modifier_ids }) => modifier_ids)));
}

/** For a backend that can't put the menu together itself. */
async function readTableByTable(locationId?: Id | null): Promise<NormalizedMenu> {
  const menu = await fetchMenuByLocationId(locationId);
  const items = await getItemsByIds(menu.itemIds);
  const [categories, modifiers] = await Promise.all([
    fetchCategoriesByIds(unique(items.flatMap(({ category_ids }) => category_ids))),
    getModifiersForItems(items),
  ]);
  return { menu, items, categories, modifiers };
}

/** The menu of a location, with all prices in cents. */
export const menuService = {
  /** @public For other programs; nothing here uses it. */
  getMenuByLocation: fetchMenuByLocationId,
  /** @public For other programs; nothing here uses it. */
  getItemsByIds,
  normalizeMenuBundle,

  async getLocationMenuBundle(locationId?: Id | null): Promise<NormalizedMenu> {
    const bundle = await fetchLocationMenuBundle(locationId);
    return bundle ? normalizeMenuBundle(bundle) : readTableByTable(locationId);
  },

  /** @public For other programs; nothing here uses it. */
  getCategoriesByIds: fetchCategoriesByIds,
  /** @public For other programs; nothing here uses it. */
  getModifiersForItems,

  /** @public For other programs; nothing here uses it. */
  async getItemById(itemId: Id) {
    const { item, catRows, modRows } = await fetchSingleItemWithRelations(itemId);
    return {
      ...item,
      category_ids: catRows.map(({ category_id }) => category_id),
      modifier_ids: modRows.map(({ modifier_id }) => modifier_id),
      image_url: item.imgs?.[0] ?? null,
    };
  },
};
