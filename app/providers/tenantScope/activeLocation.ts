import { storage } from '../../../platform/storage';
import type { Location } from '../../data/types';
import { messageOf } from '../../shared/fields';
import {
  ACTIVE_RESTAURANT_STORAGE_KEY,
  ACTIVE_SCOPE_STORAGE_KEY,
  getCurrentTenantScope,
  readCachedActiveRestaurantOnce,
  resetCurrentTenantScope,
  resetScopeCaches,
  setCurrentTenantScope,
  type TenantScopeState,
  getScopeVersion,
} from '../../utils/authStorage';
import { awaitBusinessConfig } from './businessConfig';
import { advanceVersion, numberOrNull, showBusinessless, showNothing, useView } from './state';

/** Takes up the location that the device worked for last. It needs no network; the fees come when they come. */
export async function restoreTenantScopeFlow(isMounted: () => boolean): Promise<void> {
  const versionAtStart = getScopeVersion();
  try {
    const location = await readCachedActiveRestaurantOnce();
    if (!isMounted()) return;
    if (location && getScopeVersion() === versionAtStart) takeUp(location);
  } catch (error) {
    console.warn('[TenantScope] Restore error:', messageOf(error) || error);
  }
  if (isMounted()) useView.setState({ isLoading: false });
}

function takeUp(location: Location): void {
  const version = advanceVersion();
  const businessId = numberOrNull(location.business_id);
  const locationId = numberOrNull(location.id);
  setCurrentTenantScope({ businessId, locationId, activeRestaurant: location });
  useView.setState({ activeRestaurant: location });
  void awaitBusinessConfig(businessId, version);
}

export async function setActiveRestaurantFlow(location: Location | null): Promise<void> {
  try {
    await (location ? switchTo(location) : clear());
  } catch (error) {
    console.warn('[TenantScope] setActiveRestaurant error:', messageOf(error) || error);
    throw error;
  }
}

async function clear(): Promise<void> {
  const scopeVersion = advanceVersion();
  resetCurrentTenantScope();
  await storage.multiRemove([ACTIVE_RESTAURANT_STORAGE_KEY, ACTIVE_SCOPE_STORAGE_KEY]);
  await resetScopeCaches({ businessId: null, locationId: null, scopeVersion });
  if (getScopeVersion() === scopeVersion) showNothing();
}

async function switchTo(location: Location): Promise<void> {
  const before = getCurrentTenantScope();
  const businessId = numberOrNull(location.business_id) ?? before.businessId;
  const locationId = numberOrNull(location.id);
  // Nobody reads this one at the next start.
  storage.setItem(ACTIVE_SCOPE_STORAGE_KEY, JSON.stringify({ businessId, locationId })).catch(() => {});
  // On disk first: a full device must not sell for one location and name another.
  await storage.setItem(ACTIVE_RESTAURANT_STORAGE_KEY, JSON.stringify(location));
  if (before.businessId && !getCurrentTenantScope().businessId) {
    // Somebody signed out meanwhile.
    await clear();
    return;
  }

  const businessChanged = Boolean(before.businessId && businessId && before.businessId !== businessId);
  const changed = businessChanged || Boolean(before.locationId && before.locationId !== locationId);
  const scopeVersion =
    changed || !isScopeOf(before, businessId, locationId) ? advanceVersion() : getScopeVersion();

  setCurrentTenantScope({
    businessId,
    locationId,
    activeRestaurant: location,
    ...(changed && { bootstrapContext: null }),
    ...(businessChanged && {
      business: null,
      feeConfig: useView.getInitialState().feeConfig,
      stripeTestMode: false,
    }),
  });
  if (changed) await resetScopeCaches({ businessId, locationId, scopeVersion });
  if (getScopeVersion() !== scopeVersion) return;

  if (businessChanged) showBusinessless();
  useView.setState({ activeRestaurant: location, ...(changed && { bootstrapContext: null }) });
  await awaitBusinessConfig(businessId, scopeVersion);
}

function isScopeOf(scope: TenantScopeState, businessId: number | null, locationId: number | null): boolean {
  return (scope.businessId ?? 0) === (businessId ?? 0) && (scope.locationId ?? 0) === (locationId ?? 0);
}
