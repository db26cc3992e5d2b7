import { supabase } from '../../services/supabase/client';
import { dataOf, rowsOf } from '../answers';
import type { Id } from '../types';
import { requireMenuLocationId } from './bundle';
import type { ItemCategoryLink, ItemModifierLink, MenuCategory, MenuItem, MenuModifier } from './types';

export interface LocationMenu {
  id: number | null;
  name: string;
  itemIds: number[];
}

export interface ItemsWithRelations {
  items: MenuItem[];
  variationItems: MenuItem[];
  catRows: ItemCategoryLink[];
  modRows: ItemModifierLink[];
}

export async function fetchMenuByLocationId(locationId?: Id | null): Promise<LocationMenu> {
  const id = requireMenuLocationId(locationId);
  const location = await supabase.from('locations').select('menu_id').eq('id', id).single();
  const { menu_id: menuId } = dataOf<{ menu_id: number | null }>(location);
  if (!menuId) return { id: null, name: 'No Menu', itemIds: [] };

  const menu = dataOf<{ id: number; name: string }>(
    await supabase.from('menus').select('id, name').eq('id', menuId).single(),
  );
  const links = await supabase
    .from('menu_items')
    .select('item_id')
    .eq('menu_id', menu.id)
    .order('sort_order', { ascending: true });
  return { ...menu, itemIds: rowsOf<{ item_id: number }>(links).map((link) => link.item_id) };
}

async function fetchActiveVariations(parentIds: number[]): Promise<MenuItem[]> {
  if (parentIds.length === 0) return [];
  const query = supabase
    .from('items')
    .select('*')
    .in('parent', parentIds)
    .eq('isActive', true)
    .order('variation_sort_order', { ascending: true })
    .order('id', { ascending: true });
  return rowsOf<MenuItem>(await query);
}

/** The items on sale among the given ones, with their variations, categories and modifier groups. */
export async function fetchItemsWithRelations(
  itemIds: readonly Id[] | null = [],
  fulfillmentType: string | null = null,
): Promise<ItemsWithRelations> {
  const nothing = { items: [], variationItems: [], catRows: [], modRows: [] };
  if (!itemIds?.length) return nothing;

  let query = supabase
    .from('items')
    .select('*')
    .in('id', itemIds)
    .eq('isActive', true)
    .is('parent', null)
    .neq('type', 'archived_variation');
  if (fulfillmentType) query = query.contains('fulfillment_types', [fulfillmentType]);
  const items = rowsOf<MenuItem>(await query);
  if (items.length === 0) return nothing;

  const variable = items.filter((item) => item.type?.toLowerCase() === 'variable');
  const variationItems = await fetchActiveVariations(variable.map((item) => item.id));
  const baseIds = items.map((item) => item.id);
  const [categories, modifiers] = await Promise.all([
    supabase.from('item_categories').select('item_id, category_id').in('item_id', baseIds),
    supabase
      .from('item_modifiers')
      .select('item_id, modifier_id, sort_order')
      .in('item_id', [...baseIds, ...variationItems.map((item) => item.id)])
      .order('sort_order', { ascending: true })
      .order('id', { ascending: true }),
  ]);
  return {
    items,
    variationItems,
    catRows: rowsOf<ItemCategoryLink>(categories),
    modRows: rowsOf<ItemModifierLink>(modifiers),
  };
}

export async function fetchCategoriesByIds(categoryIds: readonly Id[] | null = []): Promise<MenuCategory[]> {
  if (!categoryIds?.length) return [];
  return rowsOf<MenuCategory>(await supabase.from('categories').select('*').in('id', categoryIds));
}

export async function fetchModifiersByIds(modifierIds: readonly Id[] | null = []): Promise<MenuModifier[]> {
  if (!modifierIds?.length) return [];
  return rowsOf<MenuModifier>(await supabase.from('modifiers').select('*').in('id', modifierIds));
}

export async function fetchSingleItemWithRelations(itemId: Id): Promise<{
  item: MenuItem;
  catRows: Pick<ItemCategoryLink, 'category_id'>[];
  modRows: Pick<ItemModifierLink, 'modifier_id'>[];
}> {
  const id = Number(itemId);
  const item = dataOf<MenuItem>(await supabase.from('items').select('*').eq('id', id).single());
  const [categories, modifiers] = await Promise.all([
    supabase.from('item_categories').select('category_id').eq('item_id', id),
    supabase.from('item_modifiers').select('modifier_id').eq('item_id', id),
  ]);
  return {
    item,
    catRows: rowsOf<Pick<ItemCategoryLink, 'category_id'>>(categories),
    modRows: rowsOf<Pick<ItemModifierLink, 'modifier_id'>>(modifiers),
  };
}
