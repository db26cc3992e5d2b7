import { router } from 'expo-router';
import { supabase } from '../../services/supabase/client';
import { messageOf } from '../../shared/fields';
import { clearAuthKeys, resetScopeCaches } from '../../utils/authStorage';
import { useSessionState } from './state';

let ends = 0;
let lastEnd: Promise<void> = Promise.resolve();

/** Moves with every end of a session. An answer asked for before an end must not bring its user back. */
export const countSessionEnds = (): number => ends;

/** Forgets the user on this device and asks for the next one. */
export function endSession(): Promise<void> {
  ends += 1;
  useSessionState.setState({ session: null, userProfile: null });
  lastEnd = forget();
  return lastEnd;
}

async function forget(): Promise<void> {
  try {
    await clearAuthKeys();
  } catch (error) {
    console.warn('[SessionProvider] Stored session could not be removed:', messageOf(error) || error);
  }
  await resetScopeCaches({ businessId: null, locationId: null });
  router.replace('/login');
}

export async function performSignOutFlow(): Promise<void> {
  const before = ends;
  try {
    const { error } = await supabase.auth.signOut();
    if (error) throw error;
  } catch (error) {
    console.warn('[SessionProvider] Supabase signOut warning:', messageOf(error) || error);
  }
  // The client announces the end of its session, long before it is done when the network is slow.
  await (ends === before ? endSession() : lastEnd);
}
