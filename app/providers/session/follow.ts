import type { AuthChangeEvent, Session } from '@supabase/supabase-js';
import { AppState } from 'react-native';
import { supabase } from '../../services/supabase/client';
import { messageOf } from '../../shared/fields';
import { readCachedActiveRestaurantOnce } from '../../utils/authStorage';
import { takeUpLocation } from './authenticatedRoute';
import { countSessionEnds, endSession } from './ending';
import { useSessionState } from './state';
import { readStoredProfile } from './storedRecords';

/** Restores the session of the last run and follows it from then on, until the returned function is called. */
export function followSession(): () => void {
  let isMounted = true;
  const isWanted = () => isMounted;
  void bootstrapSessionFlow(isWanted);
  const { data } = supabase.auth.onAuthStateChange((event, session) => {
    if (isMounted) takeAuthEvent(event, session);
  });
  const appState = AppState.addEventListener('change', (state) => {
    if (state === 'active') void syncForegroundSessionFlow(isWanted);
  });
  return () => {
    isMounted = false;
    data.subscription.unsubscribe();
    appState.remove();
  };
}

export async function bootstrapSessionFlow(isMounted: () => boolean): Promise<void> {
  try {
    const [userProfile, location] = await Promise.all([
      readStoredProfile(),
      readCachedActiveRestaurantOnce(),
    ]);
    if (!isMounted()) return;
    if (userProfile) useSessionState.setState({ userProfile });
    if (location) takeUpLocation(location);
    const { data } = await supabase.auth.getSession();
    if (isMounted()) useSessionState.setState({ session: data.session });
  } catch (error) {
    console.warn('[SessionProvider] Bootstrap error:', messageOf(error) || error);
  }
  if (isMounted()) useSessionState.setState({ isReady: true });
}

function takeAuthEvent(event: AuthChangeEvent, session: Session | null): void {
  // Not waited for: the client holds back its other work until its listeners are done.
  if (event === 'SIGNED_OUT') void endSession();
  else if (event === 'SIGNED_IN') useSessionState.setState({ session });
  else if (session && ['TOKEN_REFRESHED', 'USER_UPDATED', 'INITIAL_SESSION'].includes(event)) {
    useSessionState.setState({ session });
  }
}

/** While the app was in the background its session may have been renewed. */
export async function syncForegroundSessionFlow(isMounted: () => boolean): Promise<void> {
  const endsBefore = countSessionEnds();
  const answer = await supabase.auth.getSession().catch(() => null);
  const session = answer?.data.session;
  if (!session || !isMounted() || countSessionEnds() !== endsBefore) return;
  // The same session again would only have every screen drawn anew.
  if (session.access_token !== useSessionState.getState().session?.access_token) {
    useSessionState.setState({ session });
  }
}
