import type { LocationMenu } from '../../data/menu/tables';
import type { MenuCategory, MenuItem, MenuModifier } from '../../data/menu/types';

export interface NormalizedVariation extends MenuItem {
  modifier_ids: number[];
  image_url: string | null;
}

/** An item as it is sold. A variable one has the price of its cheapest variation. */
export interface NormalizedMenuItem extends MenuItem {
  price_min_cents: number;
  price_max_cents: number;
  has_price_range: boolean;
  variations: NormalizedVariation[];
  category_ids: number[];
  modifier_ids: number[];
  image_url: string | null;
}

/** The menu of a location. Prices are cents. */
export interface NormalizedMenu {
  menu: LocationMenu;
  items: NormalizedMenuItem[];
  categories: MenuCategory[];
  modifiers: MenuModifier[];
}
