/** A row of the items table. A variation names its variable item in `parent`. */
export interface MenuItem {
  id: number;
  business_id: number;
  parent: number | null;
  name: string;
  description: string | null;
  type: string | null;
  price: number;
  price_cents: number | null;
  tax: number | null;
  imgs: string[] | null;
  diet: string[] | null;
  fulfillment_types: string[] | null;
  variation_label: string | null;
  variation_sort_order: number | null;
  isActive: boolean;
}

export interface MenuCategory {
  id: number;
  business_id: number;
  name: string;
  icon: string | null;
  sort_order: number | null;
}

/** A group of options; `items` holds the options. */
export interface MenuModifier {
  id: number;
  business_id: number;
  name: string;
  type: string | null;
  required: boolean | null;
  min: number | null;
  limit: number | null;
  max_selections: number | null;
  price: number | null;
  items: unknown;
}

export interface ItemCategoryLink {
  item_id: number;
  category_id: number;
}

export interface ItemModifierLink {
  item_id: number;
  modifier_id: number;
  sort_order?: number | null;
}
