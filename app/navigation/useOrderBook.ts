import { useCallback, useEffect, useRef } from 'react';
import { useLocationMenu } from '../context/products/locationMenu';
import { useForegroundReturn } from '../hooks/useForegroundReturn';
import { useSession } from '../providers/SessionProvider';
import { useTenantScope } from '../providers/TenantScope';
import { useOrderStore } from '../store/useOrderStore';

/** After this long the menu is on the screen, and its first dish can be tapped. */
const DRAWN_AFTER_MS = 100;

/**
 * Keeps the live orders of the signed-in user's location, and no others, up to date. The menu goes first: reading a
 * busy day's orders would keep staff from it.
 */
export function useOrderBook(isStarting: boolean): void {
  const userId = useSession().user?.id;
  const { activeRestaurant } = useTenantScope();
  const businessId = activeRestaurant?.business_id;
  const locationId = activeRestaurant?.id;
  const isMenuLoading = useLocationMenu((menu) => menu.loading);
  const isOpen = useRef(false);

  useEffect(() => {
    const book = useOrderStore.getState();
    if (!userId || !businessId || !locationId) {
      if (isOpen.current) book.cleanup();
      isOpen.current = false;
      return undefined;
    }
    if (isStarting || isMenuLoading) return undefined;
    const timer = setTimeout(() => {
      isOpen.current = true;
      void book.initialize(businessId, locationId);
    }, DRAWN_AFTER_MS);
    return () => clearTimeout(timer);
  }, [userId, businessId, locationId, isStarting, isMenuLoading]);

  const catchUp = useCallback(() => {
    void useOrderStore.getState().reconcileOnForeground(businessId, locationId);
  }, [businessId, locationId]);
  useForegroundReturn(userId && businessId && locationId ? catchUp : null);
}
