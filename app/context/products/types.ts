import type { MenuCategory, MenuModifier } from '../../data/menu/types';
import type { Id } from '../../data/types';
import type { Failure } from '../../services/failure';
import type { NormalizedMenuItem, NormalizedVariation } from '../../services/menu/types';

/** A variation with its `price` in dollars. */
export type MenuVariation = NormalizedVariation;

/** A dish as screens show it: `price`, `price_min` and `price_max` are dollars, whatever ends in `_cents` is cents. */
export interface MenuProduct extends NormalizedMenuItem {
  price_min: number;
  price_max: number;
  variations: MenuVariation[];
}

export interface ModifierGroupOption {
  id?: Id | null;
  name?: string | null;
  /** Dollars. */
  price: number;
  [field: string]: unknown;
}

export interface ModifierGroup extends Omit<MenuModifier, 'items' | 'price'> {
  /** Dollars. */
  price: number;
  items: ModifierGroupOption[];
}

/** An option as cart lines look it up by its `ToppingOptionId`. */
export interface ToppingOptionEntry {
  id: string;
  name: string | null;
  /** Dollars. */
  price: number;
  price_cents: number;
  group_id: number;
}

/** What the device keeps of a location's menu. */
export interface Menu {
  products: MenuProduct[];
  categories: MenuCategory[];
  modifiers: ModifierGroup[];
  /** The diet tags that occur on the menu. */
  availablediet: string[];
}

export interface ProductContextValue extends Menu {
  modifiersById: ReadonlyMap<number, ModifierGroup>;
  toppingOptionById: ReadonlyMap<string, ToppingOptionEntry>;
  /** Nothing of the menu can be shown yet. */
  loading: boolean;
  /** Why there is no menu to show. */
  error: Failure | null;
  currentLocationId: Id | null;
  fulfillmentType: string | null;
  setFulfillmentType: (type?: string | null) => void;
  /** Takes a category's id, or "all". Follows `fulfillmentType`. */
  getProductsByCategory: (categoryId: Id) => MenuProduct[];
  getModifiersForProduct: (product?: Pick<MenuVariation, 'modifier_ids'> | null) => ModifierGroup[];
  getToppingById: (optionId: string) => ToppingOptionEntry | null;
  findParentForVariation: (variationId: Id) => MenuProduct | null;
  filterBydiet: (tags?: readonly string[] | null) => MenuProduct[];
  refreshData: () => void;
}
