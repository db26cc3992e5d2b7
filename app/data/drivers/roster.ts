import { supabase } from '../../services/supabase/client';
import { at, isRecord, listAt } from '../../shared/fields';
import { dataOf, rowsOf } from '../answers';
import { EMPLOYEE_COLUMNS } from '../restaurant/staff';
import { requireBusinessId, resolveScope, type ScopeArguments } from '../scope';
import type { DriverProfile, EmployeeRow, Id, JsonRecord } from '../types';

export interface DriverRoster {
  profiles: DriverProfile[];
  employees: EmployeeRow[];
}

/** A profile without a list of locations drives for every location of its business, a pooled one for everybody. */
export function drivesFor(profile: object, locationId: number): boolean {
  const locations = listAt(profile, 'assigned_location_ids');
  return (
    at(profile, 'driver_pool_type') === 'pooled' ||
    locations.length === 0 ||
    locations.map(Number).includes(locationId)
  );
}

/** A row that came along with another one, alone or as a list. */
const isThere = (embedded: unknown) => (Array.isArray(embedded) ? embedded.length > 0 : embedded != null);

/** The location's drivers with a profile, and the employees who drive and have none yet. */
export async function fetchDriversForScope(scopeArguments: ScopeArguments = {}): Promise<DriverRoster> {
  const { businessId, locationId } = resolveScope(scopeArguments);
  // Whoever has a profile drives by it, also one that is switched off or belongs to another location.
  const withProfile = `${EMPLOYEE_COLUMNS}, profile:driver_profiles(id)`;
  const [profileAnswer, employeeAnswer] = await Promise.all([
    supabase
      .from('driver_profiles')
      .select('*')
      .eq('active', true)
      .or(`driver_pool_type.eq.pooled,assigned_business_id.eq.${businessId}`),
    supabase.from('employees').select(withProfile).eq('role', 'driver').eq('business_id', businessId),
  ]);
  const profiles = rowsOf<DriverProfile>(profileAnswer);
  const employees = rowsOf<EmployeeRow & { profile?: unknown }>(employeeAnswer).flatMap(
    ({ profile, ...employee }) => (isThere(profile) ? [] : employee),
  );
  if (locationId == null) return { profiles, employees };
  return {
    profiles: profiles.filter((profile) => drivesFor(profile, locationId)),
    employees: employees.filter(
      (employee) => employee.location_id == null || employee.location_id === locationId,
    ),
  };
}

export async function fetchDriverProfileById(
  driverProfileId: Id | null | undefined,
): Promise<DriverProfile | null> {
  if (!driverProfileId) return null;
  const query = supabase.from('driver_profiles').select('*').eq('id', Number(driverProfileId));
  return dataOf<DriverProfile | null>(await query.maybeSingle());
}

export async function updateDriverProfileStatus({
  driverProfileId,
  status,
}: {
  driverProfileId: Id;
  status: string;
}): Promise<DriverProfile> {
  const query = supabase.from('driver_profiles').update({ status }).eq('id', Number(driverProfileId));
  return dataOf<DriverProfile>(await query.select().single());
}

/** Lays the patch over the employee's free record; the rest of the record stays. */
export async function updateDriverEmployeeData({
  employeeId,
  businessId,
  patch = {},
}: {
  employeeId: Id;
  businessId?: Id | null;
  patch?: JsonRecord;
}): Promise<EmployeeRow> {
  const business = requireBusinessId(businessId);
  const stored = await supabase
    .from('employees')
    .select('id, data')
    .eq('id', Number(employeeId))
    .eq('business_id', business)
    .single();
  const { data } = dataOf<Pick<EmployeeRow, 'id' | 'data'>>(stored);
  const query = supabase
    .from('employees')
    .update({ data: { ...(isRecord(data) ? data : {}), ...patch } })
    .eq('id', Number(employeeId))
    .eq('business_id', business);
  return dataOf<EmployeeRow>(await query.select(EMPLOYEE_COLUMNS).single());
}
