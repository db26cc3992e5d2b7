import type { MenuModifier } from '../../data/menu/types';
import type { NormalizedMenu, NormalizedMenuItem } from '../../services/menu/types';
import { isRecord } from '../../shared/fields';
import { type NumberLike, readNumber } from '../../shared/numbers';
import type { Menu, MenuProduct, ModifierGroup } from './types';

const toDollars = (cents: NumberLike) => (readNumber(cents) || 0) / 100;

const priced = <Row extends { price?: NumberLike }>(row: Row) => ({ ...row, price: toDollars(row.price) });

const toProduct = (item: NormalizedMenuItem): MenuProduct => ({
  ...priced(item),
  price_min: toDollars(item.price_min_cents ?? item.price),
  price_max: toDollars(item.price_max_cents ?? item.price),
  variations: item.variations.map(priced),
});

const toGroup = (row: MenuModifier): ModifierGroup => ({
  ...priced(row),
  items: Array.isArray(row.items) ? row.items.filter(isRecord).map(priced) : [],
});

/** The menu as screens show it. */
export const toMenu = ({ items, categories, modifiers }: NormalizedMenu): Menu => ({
  products: items.map(toProduct),
  categories,
  modifiers: modifiers.map(toGroup),
  availablediet: Array.from(new Set(items.flatMap(({ diet }) => diet ?? []))),
});
