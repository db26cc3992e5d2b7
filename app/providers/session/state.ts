import type { Session } from '@supabase/supabase-js';
import { create } from 'zustand';
import { storage } from '../../../platform/storage';
import type { Id } from '../../data/types';
import { setCurrentTenantScope } from '../../utils/authStorage';

/** The signed-in staff member, as kept on the device. */
export interface UserProfile {
  /** Of the admins or employees row behind the profile, or the auth user's where no row was looked up. */
  id?: Id;
  user_id: string;
  business_id?: number | null;
  location_id?: number | null;
  role?: string | null;
  name?: string | null;
  email?: string | null;
}

export interface SessionState {
  session: Session | null;
  userProfile: UserProfile | null;
  /** The start-up restore has finished, whatever came of it. */
  isReady: boolean;
}

export const useSessionState = create<SessionState>(() => ({
  session: null,
  userProfile: null,
  isReady: false,
}));

export const USER_PROFILE_KEY = 'userProfile';

export async function setUserProfile(userProfile: UserProfile | null): Promise<void> {
  useSessionState.setState({ userProfile });
  if (!userProfile) {
    await storage.removeItem(USER_PROFILE_KEY);
    return;
  }
  await storage.setItem(USER_PROFILE_KEY, JSON.stringify(userProfile));
  if (userProfile.business_id) setCurrentTenantScope({ businessId: userProfile.business_id });
}
