import { comparable } from './fields';
import { formatCents } from './formatters';
import { type NumberLike, readCents, readNumber } from './numbers';
import { ITEM_TYPES } from './vocab';

/** The fields of a menu item that say how it belongs to others. */
export interface CatalogItem {
  id?: NumberLike;
  type?: string | null;
  /** The variable item of which this one is a variation. */
  parent?: NumberLike;
  isActive?: boolean | null;
  name?: string | null;
  /** A variation's own short label; on a variable item, the heading over its variations. */
  variation_label?: string | null;
  variation_sort_order?: NumberLike;
  price_cents?: NumberLike;
  price?: NumberLike;
}

type List<Entry> = readonly (Entry | null | undefined)[] | null;

export interface VariationPriceRange {
  minCents: number;
  maxCents: number;
  hasRange: boolean;
}

export type GroupedCatalogItem<Item extends CatalogItem> = Item & {
  variations: Item[];
  price_min_cents?: number;
  price_max_cents?: number;
  has_price_range?: boolean;
};

const SEPARATOR = ' - ';

const trimmed = (text: string | null | undefined) => (text ?? '').trim();
const numberOf = (value: NumberLike) => readNumber(value) || 0;

function presentEntries<Entry>(list: List<Entry> | undefined): Entry[] {
  return Array.isArray(list) ? list.filter((entry): entry is Entry => entry != null) : [];
}

const hasType = (item: CatalogItem, type: string) => comparable(item.type) === type;

export function isVariableItem(item: CatalogItem): boolean {
  return hasType(item, ITEM_TYPES.VARIABLE);
}

export function isVariationItem(item: CatalogItem): boolean {
  return item.parent != null || hasType(item, ITEM_TYPES.VARIATION);
}

export function isArchivedVariationItem(item: CatalogItem): boolean {
  return hasType(item, ITEM_TYPES.ARCHIVED_VARIATION);
}

export function getVariationGroupHeading(item: CatalogItem): string {
  return trimmed(item.variation_label) || 'Size';
}

const endsWithLabel = (name: string, label: string) =>
  name.toLowerCase().endsWith((SEPARATOR + label).toLowerCase());

/** "Pizza - Large" */
export function formatVariationFullName(itemName?: string | null, variationLabel?: string | null): string {
  const name = trimmed(itemName);
  const label = trimmed(variationLabel);
  if (!name || !label) return name || label;
  return endsWithLabel(name, label) ? name : name + SEPARATOR + label;
}

export function getVariationDisplayLabel(variation: CatalogItem, parentName?: string | null): string {
  const label = trimmed(variation.variation_label);
  if (label) return label;
  const name = trimmed(variation.name);
  const parent = trimmed(parentName);
  const isPrefixed = parent && name.toLowerCase().startsWith((parent + SEPARATOR).toLowerCase());
  return (isPrefixed && name.slice(parent.length + SEPARATOR.length).trim()) || name;
}

/** @public For other programs; nothing here uses it. */
export function stripVariationSuffix(fullName?: string | null, variationLabel?: string | null): string {
  const name = trimmed(fullName);
  const label = trimmed(variationLabel);
  if (!label || !endsWithLabel(name, label)) return name;
  return name.slice(0, -(SEPARATOR.length + label.length)).trim() || name;
}

/** Over the active variations, or over all when none is active. */
export function getVariablePriceRangeCents(variations: List<CatalogItem> = []): VariationPriceRange {
  const all = presentEntries(variations);
  const active = all.filter((variation) => variation.isActive !== false);
  const prices = (active.length > 0 ? active : all).map(({ price_cents, price }) =>
    readCents(price_cents ?? price),
  );
  if (prices.length === 0) return { minCents: 0, maxCents: 0, hasRange: false };
  const minCents = Math.min(...prices);
  const maxCents = Math.max(...prices);
  return { minCents, maxCents, hasRange: minCents !== maxCents };
}

/** @public For other programs; nothing here uses it. */
export function formatVariablePriceLabel(
  variations: List<CatalogItem> = [],
  formatMoney: (cents: number) => string = formatCents,
): string {
  const { minCents, hasRange } = getVariablePriceRangeCents(variations);
  return (hasRange ? 'From ' : '') + formatMoney(minCents);
}

export function sortVariations<Item extends CatalogItem>(variations: List<Item> = []): Item[] {
  return presentEntries(variations).sort(
    (a, b) =>
      numberOf(a.variation_sort_order) - numberOf(b.variation_sort_order) || numberOf(a.id) - numberOf(b.id),
  );
}

function groupByParent<Item extends CatalogItem>(variations: Item[]): Map<number, Item[]> {
  const groups = new Map<number, Item[]>();
  for (const variation of variations) {
    if (variation.parent == null) continue;
    const parent = readNumber(variation.parent);
    const group = groups.get(parent);
    if (group) group.push(variation);
    else groups.set(parent, [variation]);
  }
  return groups;
}

/**
 * The items that stand in a menu by themselves, each variable one with its variations.
 *
 * @public For other programs; nothing here uses it.
 */
export function groupCatalogItemsWithVariations<Item extends CatalogItem>(
  items: List<Item>,
  variations: List<Item>,
  { activeOnly = true }: { activeOnly?: boolean } = {},
): GroupedCatalogItem<Item>[] {
  const isShown = (item: Item) => !activeOnly || item.isActive !== false;
  const variationsOf = groupByParent(presentEntries(variations).filter(isShown));

  return presentEntries(items).flatMap((item): GroupedCatalogItem<Item>[] => {
    if (isVariationItem(item) || isArchivedVariationItem(item) || !isShown(item)) return [];
    if (!isVariableItem(item)) return [{ ...item, variations: [] }];
    const own = sortVariations(variationsOf.get(readNumber(item.id)));
    if (activeOnly && own.length === 0) return [];
    const { minCents, maxCents, hasRange } = getVariablePriceRangeCents(own);
    return [
      {
        ...item,
        variation_label: getVariationGroupHeading(item),
        variations: own,
        price_min_cents: minCents,
        price_max_cents: maxCents,
        has_price_range: hasRange,
      },
    ];
  });
}

interface NamedItem {
  name?: string | null;
  variation_label?: string | null;
}

interface NamedOrderItem extends NamedItem {
  item_id?: NumberLike;
  items?: NamedItem | null;
  item?: NamedItem | null;
}

/** @public For other programs; nothing here uses it. */
export function resolveOrderItemDisplayName(line: NamedOrderItem): string {
  const item = line.items ?? line.item;
  const name = trimmed(item?.name ?? line.name);
  const label = trimmed(item?.variation_label ?? line.variation_label);
  if (!name) return line.item_id == null ? 'Item' : `Item #${line.item_id}`;
  return name.toLowerCase().includes(label.toLowerCase()) ? name : formatVariationFullName(name, label);
}
