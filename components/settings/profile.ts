import type { User } from '@supabase/supabase-js';
import { countSessionEnds } from '../../app/providers/session/ending';
import { setUserProfile, useSessionState, type UserProfile } from '../../app/providers/session/state';
import { resolveUserBusinesses } from '../../app/providers/session/userBusinesses';
import { getCurrentTenantScope } from '../../app/utils/authStorage';

/** Has the session know who somebody is today: roles and names change while a tablet stays signed in. */
export async function refreshProfile({ id, email }: User): Promise<void> {
  const endsBefore = countSessionEnds();
  const { businesses, primaryProfile } = await resolveUserBusinesses(id);
  if (countSessionEnds() !== endsBefore) return;

  const { userProfile: known } = useSessionState.getState();
  const businessId = getCurrentTenantScope().businessId ?? known?.business_id;
  const business = businessId ? businesses.find((each) => each.id === businessId) : businesses[0];
  const profile: UserProfile = {
    ...known,
    id: known?.id ?? id,
    user_id: id,
    email: email ?? known?.email,
    business_id: business?.id ?? known?.business_id ?? primaryProfile?.business_id,
    role: (business ?? primaryProfile)?.role || known?.role || 'staff',
    name: primaryProfile?.name || known?.name || email || 'Staff',
  };
  if (JSON.stringify(profile) !== JSON.stringify(known)) await setUserProfile(profile);
}

/** "Ana Maria Lopez" is "AM", and "Prince" is "PR". */
export function getProfileInitials(name: string | null | undefined): string {
  const words = (name ?? '').split(' ').filter(Boolean);
  const letters =
    words.length > 1 ? words.slice(0, 2).map((word) => word[0]) : [words[0]?.slice(0, 2) ?? 'U'];
  return letters.join('').toUpperCase();
}
