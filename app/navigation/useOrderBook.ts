import { useCallback, useEffect, useRef } from 'react';
import { useForegroundReturn } from '../hooks/useForegroundReturn';
import { useSession } from '../providers/SessionProvider';
import { useTenantScope } from '../providers/TenantScope';
import { useOrderStore } from '../store/useOrderStore';

/** Keeps the live orders of the signed-in user's location, and no others, up to date. */
export function useOrderBook(): void {
  const userId = useSession().user?.id;
  const { activeRestaurant } = useTenantScope();
  const businessId = activeRestaurant?.business_id;
  const locationId = activeRestaurant?.id;
  const isOpen = useRef(false);

  useEffect(() => {
    const book = useOrderStore.getState();
    if (userId && businessId && locationId) {
      isOpen.current = true;
      void book.initialize(businessId, locationId);
    } else if (isOpen.current) {
      isOpen.current = false;
      book.cleanup();
    }
  }, [userId, businessId, locationId]);

  const catchUp = useCallback(() => {
    void useOrderStore.getState().reconcileOnForeground(businessId, locationId);
  }, [businessId, locationId]);
  useForegroundReturn(userId && businessId && locationId ? catchUp : null);
}
