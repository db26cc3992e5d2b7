import { useEffect, useRef } from 'react';
import { AppState } from 'react-native';
import { useSession } from '../providers/SessionProvider';
import { useTenantScope } from '../providers/TenantScope';
import { useOrderStore } from '../store/useOrderStore';

const RECONCILE_PAUSE_MS = 1500;

/** Keeps the live orders of the signed-in user's location, and no others, up to date. */
export function useOrderBook(): void {
  const userId = useSession().user?.id;
  const { activeRestaurant } = useTenantScope();
  const businessId = activeRestaurant?.business_id;
  const locationId = activeRestaurant?.id;
  const isOpen = useRef(false);
  const lastAppState = useRef(AppState.currentState ?? 'active');
  const lastReconcileAt = useRef(0);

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

  useEffect(() => {
    if (!userId || !businessId || !locationId) return undefined;
    const subscription = AppState.addEventListener('change', (state) => {
      const returned = state === 'active' && lastAppState.current !== 'active';
      lastAppState.current = state;
      if (!returned || Date.now() - lastReconcileAt.current < RECONCILE_PAUSE_MS) return;
      lastReconcileAt.current = Date.now();
      void useOrderStore.getState().reconcileOnForeground(businessId, locationId);
    });
    return () => subscription.remove();
  }, [userId, businessId, locationId]);
}
