import type { Location } from '../../../app/data/types';
import type { UserProfile } from '../../../app/providers/session/state';
import type { SessionContextValue } from '../../../app/providers/SessionProvider';
import type { TenantScopeContextValue } from '../../../app/providers/TenantScope';
import { useCartStore } from '../../../app/store/cart/store';
import { storage } from '../../../platform/storage';
import { startAt } from '../startAt';

interface SelectLocation {
  location: Location;
  profile: UserProfile;
  setUserProfile: SessionContextValue['setUserProfile'];
  setActiveRestaurant: TenantScopeContextValue['setActiveRestaurant'];
}

/** Makes a location the place of work. Rejects when that failed, and then everything is as it was. */
export async function switchLocation(choice: SelectLocation): Promise<void> {
  const { location, setUserProfile, setActiveRestaurant } = choice;
  await setActiveRestaurant(location);
  // Its lines belong to the menu of the location before.
  useCartStore.getState().clearCart();
  const profile = {
    ...choice.profile,
    business_id: location.business_id || choice.profile.business_id,
    location_id: location.id,
  };
  // Helpful at the next start, which does without them.
  await Promise.allSettled([
    setUserProfile(profile),
    storage.setItem('auth', JSON.stringify({ ...profile, selectedLocation: location })),
  ]);
}

export async function selectLocationFlow(choice: SelectLocation): Promise<void> {
  await switchLocation(choice);
  startAt('/(tabs)/pos');
}
