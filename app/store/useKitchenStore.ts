import { create } from 'zustand';
import {
  fetchItemIdsByCategories,
  fetchKitchenMenuSettings,
  fetchVariationIdsByParentIds,
} from '../data/menu/kitchen';
import { getBusinessId } from '../services/getBusinessId';
import { registerResetOnScopeChange } from '../utils/authStorage';
import { keepAsking } from '../utils/keepAsking';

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

/** Without one of the lookups what the others name still counts. */
async function readKitchenIds(): Promise<{ kitchenIds: KitchenIds; isWhole: boolean }> {
  let isWhole = true;
  const orNothing = () => {
    isWhole = false;
    return [];
  };
  const settings = await getBusinessId().then(fetchKitchenMenuSettings).catch(orNothing);
  // Lists that people edited may hold their numbers as texts.
  const itemsOf = (rows: typeof settings) => rows.flatMap(({ items }) => items ?? []).map(Number);
  const isByCategory = ({ base_type: type }: (typeof settings)[number]) => type === 'categories';
  const kitchenIds = new Set([
    ...settings.flatMap((row) => row.dispatch_print ?? []).map(Number),
    ...itemsOf(settings.filter((row) => !isByCategory(row))),
  ]);
  const links = await fetchItemIdsByCategories(itemsOf(settings.filter(isByCategory))).catch(orNothing);
  for (const { item_id: id } of links) kitchenIds.add(id);
  const variations = await fetchVariationIdsByParentIds([...kitchenIds]).catch(orNothing);
  for (const { id } of variations) kitchenIds.add(id);
  return { kitchenIds: kitchenIds.size > 0 ? kitchenIds : null, isWhole };
}

/** Moves when the location is left. */
let resets = 0;

/** What the kitchen has to do with an order; the rest can be handed out at once. */
export const useKitchenStore = create<KitchenState>()((set, get) => ({
  ...UNKNOWN,
  fetchKitchenItems() {
    const { isLoaded, fetchPromise } = get();
    if (isLoaded || fetchPromise) return fetchPromise;
    const before = resets;
    const read = async () => {
      const { kitchenIds, isWhole } = await readKitchenIds();
      if (resets !== before) return true;
      set({ kitchenIds, isLoaded: true, fetchPromise: null });
      return isWhole;
    };
    const load = keepAsking(read).then(() => (resets === before ? get().kitchenIds : null));
    set({ fetchPromise: load });
    return load;
  },
  reset() {
    resets += 1;
    set(UNKNOWN);
  },
}));

registerResetOnScopeChange(() => useKitchenStore.getState().reset());
