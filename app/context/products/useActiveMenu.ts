import { useCallback, useEffect, useMemo } from 'react';
import { useSession } from '../../providers/SessionProvider';
import { useTenantScope } from '../../providers/TenantScope';
import { readNumber } from '../../shared/numbers';
import { getCurrentTenantScope, registerResetOnScopeChange } from '../../utils/authStorage';
import { forgetMenu, isTaxedAsOpened, openLocation, startOver, useLocationMenu } from './locationMenu';

/** Follows the active location with its menu. */
export function useActiveMenu() {
  const { activeRestaurant } = useTenantScope();
  const { isAuthenticated } = useSession();
  const menu = useLocationMenu();
  const { currentLocationId } = menu;

  useEffect(() => registerResetOnScopeChange(forgetMenu), []);
  useEffect(() => startOver, []);

  const location = isAuthenticated && activeRestaurant?.id ? activeRestaurant : null;
  useEffect(() => {
    if (!location || (location.id === currentLocationId && isTaxedAsOpened(location))) return;
    // During a switch screens still see the location that is being left; its menu must not come back.
    if (readNumber(location.id) === getCurrentTenantScope().locationId) openLocation(location);
  }, [location, currentLocationId]);

  const refreshData = useCallback(() => {
    if (location && currentLocationId) openLocation(location);
  }, [location, currentLocationId]);

  const loading = location !== null && (menu.loading || location.id !== currentLocationId);
  return useMemo(() => ({ ...menu, loading, refreshData }), [menu, loading, refreshData]);
}
