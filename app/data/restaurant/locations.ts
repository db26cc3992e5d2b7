/*
 * Reads locations and their working hours, and has the backend check a location's admin password.
 * The single reads give null for a missing id without sending a request, and the list holds only
 * active locations of one business, sorted by name.
 */
import { supabase } from '../../services/supabase/client';
import type { WorkingHours } from '../../shared/hours';
import { dataOf, rowsOf } from '../answers';
import { requireBusinessId } from '../scope';
import type { Id, Location } from '../types';

export interface LocationOptions {
  includeWorkingHours?: boolean;
}

/**
 * The working hours come embedded in the location's row, which saves a second query.
 */
const columns = ({ includeWorkingHours }: LocationOptions) =>
  includeWorkingHours ? '*, working_hours(*)' : '*';

export async function fetchLocationById(
  locationId: Id | null | undefined,
  options: LocationOptions = {},
): Promise<Location | null> {
  if (!locationId) return null;
  // The columns are chosen at run time, so the client can't infer the row type from a literal and
  // it is given here.
  const query = supabase
    .from('locations')
    .select<string, Location>(columns(options))
    .eq('id', Number(locationId));
  return dataOf<Location | null>(await query.maybeSingle());
}

export async function fetchLocationsForBusiness(
  businessId?: Id | null,
  options: LocationOptions = {},
): Promise<Location[]> {
  const query = supabase
    .from('locations')
    .select<string, Location>(columns(options))
    .eq('business_id', requireBusinessId(businessId))
    .eq('active', true)
    .order('name', { ascending: true });
  return rowsOf(await query);
}

export async function fetchWorkingHoursById(
  workingHoursId: Id | null | undefined,
): Promise<WorkingHours | null> {
  if (!workingHoursId) return null;
  const query = supabase.from('working_hours').select('*').eq('id', Number(workingHoursId));
  return dataOf<WorkingHours | null>(await query.maybeSingle());
}

/** Only the backend knows the password; anything but its plain yes is a no. */
export async function verifyLocationAdminPassword({
  locationId,
  password,
}: {
  locationId: Id;
  password?: string | null;
}): Promise<boolean> {
  // Spaces around the password are cut off: ' 1234 ' is sent as 1234.
  const parameters = { p_location_id: Number(locationId), p_password: (password ?? '').trim() };
  return dataOf<unknown>(await supabase.rpc('verify_location_admin_password', parameters)) === true;
}
