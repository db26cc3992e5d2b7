/*
 * Reads the release with the highest build number for one app and channel, or null if there is
 * none; called without arguments, it uses the defaults.
 */
import { supabase } from '../../services/supabase/client';
import { dataOf } from '../answers';
import type { AppRelease } from '../types';

export async function fetchLatestAppRelease({
  appName = 'pos',
  channel = 'production',
} = {}): Promise<AppRelease | null> {
  const query = supabase
    .from('app_releases')
    .select('*')
    .eq('app_name', appName)
    .eq('channel', channel)
    .order('build_number', { ascending: false })
    .limit(1);
  return dataOf<AppRelease | null>(await query.maybeSingle());
}
