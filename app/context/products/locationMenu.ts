import { create } from 'zustand';
import type { Id, Location } from '../../data/types';
import { type Failure, failureOf } from '../../services/failure';
import { menuService } from '../../services/menuService';
import { useCartStore } from '../../store/cart/store';
import { keepAsking } from '../../utils/keepAsking';
import { cacheMenu, readCachedMenu, toText } from './menuCache';
import { toMenu } from './toMenu';
import type { Menu } from './types';

interface LocationMenu extends Menu {
  loading: boolean;
  error: Failure | null;
  currentLocationId: Id | null;
}

const NO_MENU: Menu = { products: [], categories: [], modifiers: [], availablediet: [] };

/** The menu that was asked for last. */
export const useLocationMenu = create<LocationMenu>(() => ({
  ...NO_MENU,
  loading: true,
  error: null,
  currentLocationId: null,
}));

const show = useLocationMenu.setState;
let lastRequest = 0;

/** First the device's copy, then what the backend has. A request that was overtaken shows nothing any more. */
async function loadMenu({ id, business_id: businessId }: Location): Promise<void> {
  lastRequest += 1;
  const request = lastRequest;
  const isOvertaken = () => request !== lastRequest;
  const hadMenu = useLocationMenu.getState().products.length > 0;
  show({ loading: !hadMenu, error: null, currentLocationId: id });

  const cached = await readCachedMenu(id, businessId);
  if (isOvertaken()) return;
  if (cached) show({ ...cached.menu, loading: false });
  // Else yesterday's prices, or no menu at all, would stay until the next start.
  await keepAsking(async () => {
    try {
      const menu = toMenu(await menuService.getLocationMenuBundle(id));
      if (isOvertaken()) return true;
      const text = toText(menu);
      // An unchanged menu keeps its records, so that nothing is drawn again.
      const isNew = text !== cached?.text;
      show({ ...(isNew && menu), loading: false, error: null });
      if (isNew) await cacheMenu(text, id, businessId);
      return true;
    } catch (error) {
      if (isOvertaken()) return true;
      show({ loading: false, error: cached || hadMenu ? null : failureOf(error) });
      return false;
    }
  });
}

export function openLocation(location: Location): void {
  void loadMenu(location);
  // Also when the menu is loaded again: what had kept it back may have kept back the tax rate too.
  void useCartStore.getState().fetchTaxRate(location);
}

export function forgetMenu(): void {
  lastRequest += 1;
  show({ ...NO_MENU, currentLocationId: null });
}

export function startOver(): void {
  lastRequest += 1;
  show(useLocationMenu.getInitialState());
}
