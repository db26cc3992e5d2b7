import type { MenuBundle } from '../../data/menu/bundle';
import type { ItemCategoryLink, ItemModifierLink, MenuItem } from '../../data/menu/types';
import { readNumber } from '../../shared/numbers';
import {
  getVariablePriceRangeCents,
  getVariationGroupHeading,
  isVariableItem,
  sortVariations,
} from '../../shared/variations';
import type { NormalizedMenu, NormalizedMenuItem, NormalizedVariation } from './types';

/** The rows of a menu, whichever way they were read. */
export interface MenuRows {
  items: MenuItem[];
  variations: MenuItem[];
  categoryLinks: Pick<ItemCategoryLink, 'item_id' | 'category_id'>[];
  modifierLinks: Pick<ItemModifierLink, 'item_id' | 'modifier_id'>[];
}

/** By the text of the key, since ids may come as texts or as numbers. */
function groupBy<Entry, Value>(
  entries: Entry[],
  keyOf: (entry: Entry) => unknown,
  valueOf: (entry: Entry) => Value,
) {
  const groups = new Map<string, Value[]>();
  for (const entry of entries) {
    const key = String(keyOf(entry));
    const group = groups.get(key);
    if (group) group.push(valueOf(entry));
    else groups.set(key, [valueOf(entry)]);
  }
  return (key: unknown): Value[] => groups.get(String(key)) ?? [];
}

const firstImage = (item: MenuItem): string | null => item.imgs?.[0] ?? null;

/** The items on sale, complete. One that is sold in variations but has none can't be sold. */
export function normalizeItems(rows: MenuRows): NormalizedMenuItem[] {
  const categoriesOf = groupBy(
    rows.categoryLinks,
    ({ item_id }) => item_id,
    ({ category_id }) => category_id,
  );
  const modifiersOf = groupBy(
    rows.modifierLinks,
    ({ item_id }) => item_id,
    ({ modifier_id }) => modifier_id,
  );
  const variationsOf = groupBy(
    rows.variations.filter(({ parent }) => parent != null),
    ({ parent }) => readNumber(parent),
    (variation): NormalizedVariation => ({
      ...variation,
      modifier_ids: modifiersOf(variation.id),
      image_url: firstImage(variation),
    }),
  );

  return rows.items.flatMap((item): NormalizedMenuItem[] => {
    const image_url = firstImage(item);
    const links = { category_ids: categoriesOf(item.id), modifier_ids: modifiersOf(item.id), image_url };
    if (!isVariableItem(item)) {
      const { price } = item;
      const variation_label = item.variation_label || null;
      const range = { price_min_cents: price, price_max_cents: price, has_price_range: false };
      return [{ ...item, ...links, ...range, variation_label, variations: [] }];
    }
    const variations = sortVariations(variationsOf(readNumber(item.id)));
    if (variations.length === 0) return [];
    const { minCents, maxCents, hasRange } = getVariablePriceRangeCents(variations);
    return [
      {
        ...item,
        ...links,
        price: minCents,
        price_min_cents: minCents,
        price_max_cents: maxCents,
        has_price_range: hasRange,
        variation_label: getVariationGroupHeading(item),
        variations: variations.map((variation) => ({
          ...variation,
          image_url: variation.image_url ?? image_url,
        })),
      },
    ];
  });
}

/** Items that the list of ids lacks come last, in the order they had. */
export function sortByIds<Item extends { id: number }>(items: Item[], ids: readonly unknown[]): Item[] {
  const places = new Map(ids.map((id, place) => [readNumber(id), place]));
  const placeOf = ({ id }: Item) => places.get(readNumber(id)) ?? ids.length;
  return items.toSorted((a, b) => placeOf(a) - placeOf(b));
}

const listOf = <Entry>(value: Entry[] | null | undefined): Entry[] => (Array.isArray(value) ? value : []);

export function normalizeMenuBundle(bundle?: MenuBundle | null): NormalizedMenu {
  if (!bundle || typeof bundle !== 'object') {
    return { menu: { id: null, name: 'No Menu', itemIds: [] }, items: [], categories: [], modifiers: [] };
  }
  const itemIds = listOf(bundle.item_ids);
  const items = normalizeItems({
    items: listOf(bundle.items),
    variations: listOf(bundle.variations),
    categoryLinks: listOf(bundle.item_categories),
    modifierLinks: listOf(bundle.item_modifiers),
  });
  return {
    menu: { id: bundle.menu?.id ?? null, name: bundle.menu?.name || 'Menu', itemIds },
    items: sortByIds(items, itemIds),
    categories: listOf(bundle.categories),
    modifiers: listOf(bundle.modifiers),
  };
}
