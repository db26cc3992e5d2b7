import { supabase } from '../../services/supabase/client';
import { isRecord } from '../../shared/fields';
import { isMissingProcedure } from '../answers';
import { resolveLocationId } from '../scope';
import type { Id } from '../types';
import type { ItemCategoryLink, ItemModifierLink, MenuCategory, MenuItem, MenuModifier } from './types';

/** The whole menu of a location as the backend's procedure sends it; callers read a missing list as empty. */
export interface MenuBundle {
  menu?: { id: number; name: string } | null;
  /** In menu order. */
  item_ids?: number[] | null;
  items?: MenuItem[] | null;
  variations?: MenuItem[] | null;
  item_categories?: ItemCategoryLink[] | null;
  item_modifiers?: ItemModifierLink[] | null;
  categories?: MenuCategory[] | null;
  modifiers?: MenuModifier[] | null;
}

const PROCEDURE = 'get_pos_location_menu_bundle';

export function requireMenuLocationId(locationId?: Id | null): number {
  const id = resolveLocationId(locationId);
  if (!id) throw new Error('Missing locationId for menu lookup.');
  return id;
}

/** Null when the backend can't put the menu together; it is then read table by table. */
export async function fetchLocationMenuBundle(locationId?: Id | null): Promise<MenuBundle | null> {
  const parameters = { p_location_id: requireMenuLocationId(locationId) };
  const { data, error } = await supabase.rpc(PROCEDURE, parameters);
  if (error && !isMissingProcedure(error, PROCEDURE)) throw error;
  return isRecord(data) ? data : null;
}
