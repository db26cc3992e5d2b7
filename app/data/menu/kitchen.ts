import { supabase } from '../../services/supabase/client';
import { rowsOf } from '../answers';
import type { Id } from '../types';

/** What goes to the kitchen. `items` holds categories when `base_type` is "categories", else items. */
export interface KitchenMenuSettings {
  base_type: string | null;
  items: Id[] | null;
  dispatch_print: Id[] | null;
}

export async function fetchKitchenMenuSettings(
  businessId: Id | null | undefined,
): Promise<KitchenMenuSettings[]> {
  if (!businessId) return [];
  const query = supabase
    .from('menu_settings')
    .select('base_type, items, dispatch_print')
    .eq('business_id', Number(businessId));
  return rowsOf<KitchenMenuSettings>(await query);
}

export async function fetchItemIdsByCategories(
  categoryIds: readonly Id[] | null = [],
): Promise<{ item_id: number }[]> {
  if (!categoryIds?.length) return [];
  return rowsOf<{ item_id: number }>(
    await supabase.from('item_categories').select('item_id').in('category_id', categoryIds),
  );
}

/** Inactive variations too: an order may still hold one that was taken off the menu. */
export async function fetchVariationIdsByParentIds(
  itemIds: readonly Id[] | null = [],
): Promise<{ id: number; parent: number }[]> {
  if (!itemIds?.length) return [];
  return rowsOf<{ id: number; parent: number }>(
    await supabase.from('items').select('id, parent').in('parent', itemIds),
  );
}
