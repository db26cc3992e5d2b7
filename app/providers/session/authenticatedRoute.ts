import type { Session } from '@supabase/supabase-js';
import { storage } from '../../../platform/storage';
import type { Location } from '../../data/types';
import { messageOf } from '../../shared/fields';
import { readCachedActiveRestaurantOnce, setCurrentTenantScope } from '../../utils/authStorage';
import { numberOrNull } from '../tenantScope/state';
import { countSessionEnds } from './ending';
import { setUserProfile, useSessionState, type UserProfile } from './state';
import { readStoredProfile } from './storedRecords';
import { resolveUserBusinesses, type UserBusiness } from './userBusinesses';

export type AuthenticatedRoute = '/login' | '/enter-business' | '/select-location' | '/(tabs)/pos';

/** The first screen for a session. Never rejects: without a network, what the device remembers decides. */
export async function resolveAuthenticatedRoute(session: Session | null): Promise<AuthenticatedRoute> {
  const userId = session?.user?.id;
  if (!userId) return '/login';
  try {
    const [profile, location] = await Promise.all([readStoredProfile(), readCachedActiveRestaurantOnce()]);
    if (!profile || !location) return await lookUp(userId, profile, location);
    useSessionState.setState({ userProfile: profile });
    takeUpLocation(location, profile.business_id);
    return '/(tabs)/pos';
  } catch (error) {
    console.warn('[SessionProvider] Offline fallback in route resolution:', messageOf(error) || error);
    const location = await readCachedActiveRestaurantOnce().catch(() => null);
    return location ? '/(tabs)/pos' : '/enter-business';
  }
}

export function takeUpLocation(location: Location, businessId?: number | null): void {
  setCurrentTenantScope({
    businessId: numberOrNull(location.business_id || businessId),
    locationId: numberOrNull(location.id),
    activeRestaurant: location,
  });
}

async function lookUp(
  userId: string,
  stored: UserProfile | null,
  location: Location | null,
): Promise<AuthenticatedRoute> {
  const endsBefore = countSessionEnds();
  const { businesses, primaryProfile } = await resolveUserBusinesses(userId);
  if (countSessionEnds() !== endsBefore) return '/login';

  const profile = stored ?? primaryProfile;
  if (profile) await setUserProfile(profile);
  const [only] = businesses;
  if (only && businesses.length === 1) {
    await enterOnlyBusiness(userId, only, profile);
    return numberOrNull(location?.business_id) === only.id ? '/(tabs)/pos' : '/select-location';
  }
  if (businesses.length > 1 && !location?.business_id) return '/enter-business';
  if (!profile?.business_id) return '/enter-business';
  return location ? '/(tabs)/pos' : '/select-location';
}

/** Where a user has a single business, nobody needs to ask for it. */
export async function enterOnlyBusiness(
  userId: string,
  business: UserBusiness,
  profile: UserProfile | null,
): Promise<void> {
  await setUserProfile({
    ...profile,
    user_id: profile?.user_id || userId,
    business_id: business.id,
    role: business.role || profile?.role || 'staff',
  });
  const record = JSON.stringify(business);
  await storage.setItem('business_info', record);
  await storage.setItem('selected_business', record);
}
