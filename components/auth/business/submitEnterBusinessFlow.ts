import type { User } from '@supabase/supabase-js';
import { fetchLocationById } from '../../../app/data/restaurant/locations';
import { resolveStaffMembershipForBusiness } from '../../../app/data/restaurant/staff';
import type { I18nContextValue } from '../../../app/i18n/I18nContext';
import type { UserProfile } from '../../../app/providers/session/state';
import type { SessionContextValue } from '../../../app/providers/SessionProvider';
import type { TenantScopeContextValue } from '../../../app/providers/TenantScope';
import { POS_ALLOWED_ROLES } from '../../../app/shared/vocab';
import { showToast } from '../../../app/store/toasts';
import { storage } from '../../../platform/storage';
import { explainStep } from '../signInFailure';
import { startAt } from '../startAt';

interface EnterBusiness extends Pick<I18nContextValue, 't' | 'formatRole'> {
  text: string;
  user: User | null;
  setBusy: (busy: boolean) => void;
  setUserProfile: SessionContextValue['setUserProfile'];
  setActiveRestaurant: TenantScopeContextValue['setActiveRestaurant'];
}

/** Reads "12", "#12" and "BIZ-12"; NaN when there is no number. */
export const parseBusinessId = (text: string): number =>
  Number.parseInt(text.trim().replace(/^(?:BIZ-|#)/i, ''), 10);

/** Lets the user into the business whose id was entered, if the backend says so. */
export async function submitEnterBusinessFlow(entry: EnterBusiness): Promise<void> {
  const { text, user, setBusy, t } = entry;
  if (!text.trim()) {
    showToast('error', t('auth.enterBusiness.requiredTitle'), t('auth.enterBusiness.enterBusinessIdMessage'));
    return;
  }
  if (!user) {
    startAt('/login');
    return;
  }
  const businessId = parseBusinessId(text);
  if (Number.isNaN(businessId)) {
    showToast('error', t('auth.enterBusiness.invalidTitle'), t('auth.enterBusiness.businessIdMustBeNumber'));
    return;
  }
  setBusy(true);
  try {
    await enter(businessId, user, entry);
  } catch (error) {
    console.warn('[EnterBusinessScreen] Business check failed:', error);
    showToast('error', t('common.error'), explainStep(error, t, 'auth.enterBusiness.verifyBusinessFailed'));
  }
  setBusy(false);
}

async function enter(businessId: number, user: User, entry: EnterBusiness): Promise<void> {
  const { t, formatRole, setUserProfile, setActiveRestaurant } = entry;
  const refuse = (reason: string) => showToast('error', t('auth.enterBusiness.accessDeniedTitle'), reason);

  const access = await resolveStaffMembershipForBusiness({ userId: user.id, businessId, verifyAccess: true });
  if (!access.isAuthorized) {
    refuse(t('auth.enterBusiness.notAuthorizedForBusiness'));
    return;
  }
  const role = access.role ?? '';
  if (!POS_ALLOWED_ROLES.includes(role)) {
    refuse(t('auth.enterBusiness.roleNotAuthorized', { role: formatRole(role) || t('common.unknown') }));
    return;
  }

  const profile: UserProfile = {
    id: user.id,
    user_id: user.id,
    email: user.email,
    name: access.employeeData?.name ?? access.matchedAdmin?.name,
    business_id: businessId,
    location_id: access.locationId ?? null,
    role,
  };
  await setUserProfile(profile);
  await storage.setItem('@user', JSON.stringify(profile));
  await storage.setItem('@userRole', role);
  await storage.setItem('business_id', String(businessId));
  // Left by an earlier choice, they would win over this one when the location is chosen.
  await storage.multiRemove(['selected_business', 'business_info']);

  const own = await fetchLocationById(access.locationId, { includeWorkingHours: true });
  const location = own?.active === false ? null : own;
  if (location) {
    await setActiveRestaurant(location);
    await storage.setItem('auth', JSON.stringify({ ...profile, selectedLocation: location }));
  }
  startAt(location ? '/(tabs)/pos' : '/select-location');
}
