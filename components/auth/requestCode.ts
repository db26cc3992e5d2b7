import { supabase } from '../../app/services/supabase/client';

/** Has a one-time code sent to a known address; accounts are made elsewhere. */
export const requestCode = (email: string) =>
  supabase.auth.signInWithOtp({ email, options: { shouldCreateUser: false } });
