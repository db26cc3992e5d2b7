import { storage } from '../../platform/storage';
import type { ScopedPosBootstrapContext } from '../data/payments/types';
import type { Business, Id, Location } from '../data/types';
import type { BusinessFeeConfig } from '../shared/feeConfig';
import { messageOf } from '../shared/fields';
import { setActiveStoreTimeZone } from './storeTimeZone';

/** The business and location that this device works for. */
export interface TenantScopeState {
  businessId: number | null;
  locationId: number | null;
  activeRestaurant: Location | null;
  business: Business | null;
  feeConfig: BusinessFeeConfig | null;
  stripeTestMode: boolean;
  bootstrapContext?: ScopedPosBootstrapContext | null;
}

export interface ScopeResetInfo {
  businessId?: number | null;
  locationId?: number | null;
  /** Missing when the reset comes from a sign-out. */
  scopeVersion?: number;
}

export type ScopeResetCallback = (info: ScopeResetInfo) => unknown;

export const ACTIVE_RESTAURANT_STORAGE_KEY = 'activeRestaurant';
export const ACTIVE_SCOPE_STORAGE_KEY = '@zorvanik_pos_active_scope';

/** What a sign-out removes from the device. */
export const AUTH_STATIC_KEYS: readonly string[] = [
  'auth',
  'userProfile',
  ACTIVE_RESTAURANT_STORAGE_KEY,
  'selectedLocation',
  'business_info',
  'selected_business',
  ACTIVE_SCOPE_STORAGE_KEY,
];

const CLIENT_SESSION_KEY = /^sb-.*-auth-token|^supabase\.auth\./;

const EMPTY_SCOPE: TenantScopeState = {
  businessId: null,
  locationId: null,
  activeRestaurant: null,
  business: null,
  feeConfig: null,
  stripeTestMode: false,
};

let scope = EMPTY_SCOPE;

export function getCurrentTenantScope(): TenantScopeState {
  return scope;
}

export function setCurrentTenantScope(patch: Partial<TenantScopeState> = {}): TenantScopeState {
  scope = { ...scope, ...patch };
  if ('activeRestaurant' in patch) setActiveStoreTimeZone(scope.activeRestaurant);
  return scope;
}

export function resetCurrentTenantScope(): void {
  scope = EMPTY_SCOPE;
  setActiveStoreTimeZone(null);
}

let locationRead: Promise<Location | null> | null = null;

/** The active location, from memory or from the device; callers at the same time share one read. */
export async function readCachedActiveRestaurantOnce(): Promise<Location | null> {
  if (scope.activeRestaurant?.id) return scope.activeRestaurant;
  locationRead ??= readStoredLocation().finally(() => {
    locationRead = null;
  });
  return locationRead;
}

async function readStoredLocation(): Promise<Location | null> {
  const text = await storage.getItem(ACTIVE_RESTAURANT_STORAGE_KEY);
  try {
    const location: Location | null = JSON.parse(text ?? 'null');
    return location?.id ? location : null;
  } catch {
    return null;
  }
}

/** The key of a cache that belongs to one business and, unless it covers all of them, one location. */
export function scopedStorageKey(base: string, businessId?: Id | null, locationId?: Id | null): string {
  return `${base}:${businessId ?? 'none'}:${locationId ?? 'all'}`;
}

let scopeVersion = 0;

/** Moves with every change of business or location. Who loads something notes it first and drops a late answer. */
export function getScopeVersion(): number {
  return scopeVersion;
}

export function bumpScopeVersion(): number {
  scopeVersion += 1;
  return scopeVersion;
}

const resetCallbacks = new Set<ScopeResetCallback>();

/** Has a cache emptied when the business or location changes and at sign-out; returns the way out. */
export function registerResetOnScopeChange(callback: ScopeResetCallback): () => void {
  if (typeof callback !== 'function') return () => {};
  resetCallbacks.add(callback);
  return () => {
    resetCallbacks.delete(callback);
  };
}

export async function resetScopeCaches(info: ScopeResetInfo = {}): Promise<void> {
  for (const callback of Array.from(resetCallbacks)) {
    try {
      // One after the other: the card reader, for one, has to let go before the next cache is emptied.
      await callback(info);
    } catch (error) {
      console.warn('[TenantScope] Cache reset callback failed:', messageOf(error) || error);
    }
  }
}

/** Forgets who was signed in and for which business; device settings and caches stay. */
export async function clearAuthKeys(): Promise<void> {
  try {
    const keys = await storage.getAllKeys();
    const found = keys.filter((key) => AUTH_STATIC_KEYS.includes(key) || CLIENT_SESSION_KEY.test(key));
    if (found.length) await storage.multiRemove(found);
  } catch (error) {
    console.warn('[authStorage] Failed to clear auth keys via multiRemove:', error);
    await storage.multiRemove(AUTH_STATIC_KEYS);
  } finally {
    resetCurrentTenantScope();
  }
}
