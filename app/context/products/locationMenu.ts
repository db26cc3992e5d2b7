import { create } from 'zustand';
import type { Id, Location } from '../../data/types';
import { type Failure, failureOf } from '../../services/failure';
import { menuService } from '../../services/menuService';
import { isSameContent } from '../../shared/sameContent';
import { useCartStore } from '../../store/cart/store';
import { keepAsking } from '../../utils/keepAsking';
import { cacheMenu, readCachedMenu, toText } from './menuCache';
import { prepareCart } from './menuChange';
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
/** The menu on the screen as the device keeps it. */
let shownText: string | null = null;
let opened: Location | null = null;

/** First the device's copy, then what the backend has. A request that was overtaken shows nothing any more. */
async function loadMenu({ id, business_id: businessId }: Location): Promise<void> {
  lastRequest += 1;
  const request = lastRequest;
  const isOvertaken = () => request !== lastRequest;

  // Read again in the middle of an order, a menu stays as it is drawn until another one has come.
  if (shownText === null) {
    show({ loading: true, error: null, currentLocationId: id });
    const cached = await readCachedMenu(id, businessId);
    if (isOvertaken()) return;
    if (cached) {
      shownText = cached.text;
      show({ ...cached.menu, loading: false });
    }
  }
  // Else yesterday's prices, or no menu at all, would stay until the next start.
  await keepAsking(async () => {
    try {
      const menu = toMenu(await menuService.getLocationMenuBundle(id));
      if (isOvertaken()) return true;
      const text = toText(menu);
      if (text === shownText) return true;
      if (shownText !== null) await prepareCart(useLocationMenu.getState(), menu);
      if (isOvertaken()) return true;
      shownText = text;
      show({ ...menu, loading: false, error: null });
      await cacheMenu(text, id, businessId);
      return true;
    } catch (error) {
      if (isOvertaken()) return true;
      if (shownText === null) show({ loading: false, error: failureOf(error) });
      return false;
    }
  });
}

/** Loads a location's menu and finds its tax rate, each time from the beginning. */
export function openLocation(location: Location): void {
  opened = location;
  void loadMenu(location);
  void useCartStore.getState().fetchTaxRate(location);
}

/** Whether the location is taxed as it was when it was opened. */
export const isTaxedAsOpened = ({ tax_rate, address }: Location): boolean =>
  isSameContent([opened?.tax_rate, opened?.address], [tax_rate, address]);

function forget(state: Partial<LocationMenu>): void {
  lastRequest += 1;
  shownText = null;
  opened = null;
  show(state);
}

export const forgetMenu = (): void => forget({ ...NO_MENU, currentLocationId: null });

export const startOver = (): void => forget(useLocationMenu.getInitialState());
