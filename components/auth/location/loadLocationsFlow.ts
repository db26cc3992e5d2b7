import { fetchLocationsForBusiness } from '../../../app/data/restaurant/locations';
import { resolveStaffMembershipForBusiness } from '../../../app/data/restaurant/staff';
import type { Location } from '../../../app/data/types';
import type { I18nContextValue } from '../../../app/i18n/I18nContext';
import type { UserProfile } from '../../../app/providers/session/state';
import { readStoredProfile, readStoredRecord } from '../../../app/providers/session/storedRecords';
import type { SessionContextValue } from '../../../app/providers/SessionProvider';
import { POS_ALLOWED_ROLES } from '../../../app/shared/vocab';
import { storage } from '../../../platform/storage';
import { explainStep } from '../signInFailure';

interface LoadLocations extends Pick<I18nContextValue, 't' | 'formatRole'> {
  userId: string;
  userProfile: UserProfile | null;
  setUserProfile: SessionContextValue['setUserProfile'];
  resolveUserBusinesses: SessionContextValue['resolveUserBusinesses'];
}

export type LocationsAnswer =
  | { kind: 'locations'; locations: Location[]; profile: UserProfile }
  /** The business itself has to be chosen first. */
  | { kind: 'business' }
  | { kind: 'problem'; title: string; message: string };

/** The locations at which the user may work today. */
export async function loadLocationsFlow(entry: LoadLocations): Promise<LocationsAnswer> {
  const { t } = entry;
  try {
    return await load(entry);
  } catch (error) {
    console.warn('[SelectLocationScreen] Loading failed:', error);
    return {
      kind: 'problem',
      title: t('common.error'),
      message: explainStep(error, t, 'auth.selectLocation.loadLocationsFailed'),
    };
  }
}

async function load(entry: LoadLocations): Promise<LocationsAnswer> {
  const { userId, setUserProfile, formatRole, t } = entry;
  const businessId = await findBusinessId(entry);
  if (!businessId) return { kind: 'business' };

  const { matchedAdmin, employeeData, role } = await resolveStaffMembershipForBusiness({
    userId,
    businessId,
  });
  const row = matchedAdmin ?? employeeData;
  if (!row || !role) return { kind: 'business' };
  if (!matchedAdmin && !POS_ALLOWED_ROLES.includes(role)) {
    const shown = formatRole(role) || t('common.unknown');
    return {
      kind: 'problem',
      title: t('auth.selectLocation.accessDeniedTitle'),
      message: t('auth.selectLocation.roleNotAuthorizedPos', { role: shown }),
    };
  }
  await storage.setItem('@userRole', role);
  const { id, name, email, location_id } = row;
  const profile = { id, user_id: userId, name, email, location_id, business_id: businessId, role };
  await setUserProfile(profile);

  const locations = await fetchLocationsForBusiness(businessId, { includeWorkingHours: true }).catch(
    () => null,
  );
  if (!locations) {
    return {
      kind: 'problem',
      title: t('common.error'),
      message: t('auth.selectLocation.loadLocationsError'),
    };
  }
  if (locations.length > 0) return { kind: 'locations', locations, profile };
  return {
    kind: 'problem',
    title: t('auth.selectLocation.noLocationsTitle'),
    message: t('auth.selectLocation.noAssignedLocations'),
  };
}

async function findBusinessId({ userId, userProfile, resolveUserBusinesses }: LoadLocations) {
  const chosen = (await readStoredRecord('selected_business')) ?? (await readStoredRecord('business_info'));
  const profile = (await readStoredProfile()) ?? userProfile;
  const known = Number(chosen?.id) || profile?.business_id;
  if (known) return known;
  const { businesses } = await resolveUserBusinesses(userId);
  return businesses.length === 1 ? businesses[0]?.id : undefined;
}
