import { storage } from '../../../platform/storage';
import type { Id } from '../../data/types';
import { isRecord } from '../../shared/fields';
import { scopedStorageKey } from '../../utils/authStorage';
import type { Menu } from './types';

const keyOf = (locationId: Id, businessId?: Id | null) =>
  scopedStorageKey('@pos_menu_cache', businessId, locationId);

export const toText = ({ availablediet: diet, ...menu }: Menu) => JSON.stringify({ ...menu, diet });

/** The copy on the device and its text; null when there is none that can be read. */
export async function readCachedMenu(locationId: Id, businessId?: Id | null) {
  try {
    const text = await storage.getItem(keyOf(locationId, businessId));
    const found: unknown = JSON.parse(text ?? 'null');
    if (!isRecord(found)) return null;
    const listOf = (name: string) => (Array.isArray(found[name]) ? found[name] : []);
    const menu: Menu = {
      products: listOf('products'),
      categories: listOf('categories'),
      modifiers: listOf('modifiers'),
      availablediet: listOf('diet'),
    };
    return { menu, text };
  } catch {
    return null;
  }
}

export async function cacheMenu(text: string, locationId: Id, businessId?: Id | null): Promise<void> {
  try {
    await storage.setItem(keyOf(locationId, businessId), text);
  } catch (error) {
    console.warn('Failed to cache menu', error);
  }
}
