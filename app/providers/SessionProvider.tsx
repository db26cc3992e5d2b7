import type { Session, User } from '@supabase/supabase-js';
import { createContext, useContext, useEffect, useMemo, type ReactNode } from 'react';
import { resolveAuthenticatedRoute } from './session/authenticatedRoute';
import { performSignOutFlow } from './session/ending';
import { followSession } from './session/follow';
import { setUserProfile, useSessionState, type UserProfile } from './session/state';
import { resolveUserBusinesses } from './session/userBusinesses';

export type { UserProfile } from './session/state';
/** @public Named here for other programs. */
export { resolveUserBusinesses, type UserBusinesses } from './session/userBusinesses';

export interface SessionContextValue {
  session: Session | null;
  user: User | null;
  userProfile: UserProfile | null;
  setUserProfile: typeof setUserProfile;
  isReady: boolean;
  isAuthenticated: boolean;
  resolveAuthenticatedRoute: typeof resolveAuthenticatedRoute;
  resolveUserBusinesses: typeof resolveUserBusinesses;
  signOut: () => Promise<void>;
}

const SessionContext = createContext<SessionContextValue | null>(null);
export default SessionContext;

const OPERATIONS = {
  setUserProfile,
  resolveAuthenticatedRoute,
  resolveUserBusinesses,
  signOut: performSignOutFlow,
};

/** Who is signed in, for the whole app. */
export function SessionProvider({ children }: { children: ReactNode }) {
  const state = useSessionState();
  useEffect(followSession, []);

  const value = useMemo(() => {
    const user = state.session?.user ?? null;
    return { ...state, ...OPERATIONS, user, isAuthenticated: user !== null };
  }, [state]);
  return <SessionContext.Provider value={value}>{children}</SessionContext.Provider>;
}

export function useSession(): SessionContextValue {
  const value = useContext(SessionContext);
  if (!value) throw new Error('useSession must be used within SessionProvider');
  return value;
}
