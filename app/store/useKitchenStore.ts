import { create } from 'zustand';
import {
  fetchItemIdsByCategories,
  fetchKitchenMenuSettings,
  fetchVariationIdsByParentIds,
} from '../data/menuRepo';
import { getBusinessId } from '../services/getBusinessId';
import { getScopeVersion, registerResetOnScopeChange } from '../utils/authStorage';

/** The menu items that the kitchen prepares; null when every item counts as one. */
type KitchenIds = ReadonlySet<number> | null;

interface KitchenState {
  kitchenIds: KitchenIds;
  isLoaded: boolean;
  fetchPromise: Promise<KitchenIds> | null;
  fetchKitchenItems: () => Promise<KitchenIds> | null;
  reset: () => void;
}

const UNKNOWN = { kitchenIds: null, isLoaded: false, fetchPromise: null };

async function readKitchenIds(): Promise<KitchenIds> {
  const settings = await fetchKitchenMenuSettings(await getBusinessId());
  // Lists that people edited may hold their numbers as texts.
  const itemsOf = (rows: typeof settings) => rows.flatMap(({ items }) => items ?? []).map(Number);
  const isByCategory = ({ base_type: type }: (typeof settings)[number]) => type === 'categories';
  const kitchenIds = new Set([
    ...settings.flatMap((row) => row.dispatch_print ?? []).map(Number),
    ...itemsOf(settings.filter((row) => !isByCategory(row))),
  ]);
  // Without one of these lookups the items named in the settings still count.
  const links = await fetchItemIdsByCategories(itemsOf(settings.filter(isByCategory))).catch(() => []);
  for (const { item_id: id } of links) kitchenIds.add(id);
  const variations = await fetchVariationIdsByParentIds([...kitchenIds]).catch(() => []);
  for (const { id } of variations) kitchenIds.add(id);
  return kitchenIds.size > 0 ? kitchenIds : null;
}

/** What the kitchen has to do with an order; the rest can be handed out at once. */
export const useKitchenStore = create<KitchenState>()((set, get) => ({
  ...UNKNOWN,
  fetchKitchenItems() {
    const { isLoaded, fetchPromise } = get();
    if (isLoaded || fetchPromise) return fetchPromise;
    const version = getScopeVersion();
    const load: Promise<KitchenIds> = readKitchenIds()
      .catch(() => null)
      .then((kitchenIds) => {
        if (get().fetchPromise !== load) return null;
        const isCurrent = getScopeVersion() === version;
        set(isCurrent ? { kitchenIds, isLoaded: true, fetchPromise: null } : UNKNOWN);
        return isCurrent ? kitchenIds : null;
      });
    set({ fetchPromise: load });
    return load;
  },
  reset: () => set(UNKNOWN),
}));

registerResetOnScopeChange(() => useKitchenStore.getState().reset());
