import { supabase } from '../../services/supabase/client';
import { isRecord } from '../../shared/fields';
import { readNumber } from '../../shared/numbers';
import { dataOf } from '../answers';
import { requireBusinessId, resolveLocationId } from '../scope';
import type { DriverProfile, Id, JsonRecord } from '../types';

/** An employee who drives, as the fleet shows one or as the backend's row. */
export interface DrivingEmployee {
  id?: Id | null;
  employeeId?: Id | null;
  userId?: string | null;
  user_id?: string | null;
  locationId?: Id | null;
  location_id?: Id | null;
  name?: string | null;
  email?: string | null;
  phone?: string | null;
  /** The row that the record was built from. */
  raw?: unknown;
}

const firstText = (...values: unknown[]): string | null =>
  values.find((value): value is string => typeof value === 'string' && value !== '') ?? null;

/** The fleet shows "N/A" for a driver without a phone. */
const realPhone = (phone: unknown) => (phone === 'N/A' ? null : phone);

function contactOf(employee: DrivingEmployee) {
  const raw: JsonRecord = isRecord(employee.raw) ? employee.raw : { ...employee };
  const data = isRecord(raw.data) ? raw.data : {};
  return {
    name: firstText(employee.name, data.name, data.full_name, raw.name, raw.full_name) ?? 'Driver',
    email: firstText(employee.email, data.email),
    phone: firstText(realPhone(employee.phone), data.phone),
  };
}

async function findProfile(employeeId: number | null, userId: string | null, businessId: number) {
  const profiles = () => supabase.from('driver_profiles').select('*');
  if (employeeId) {
    const query = profiles().eq('employee_id', employeeId);
    const profile = dataOf<DriverProfile | null>(await query.maybeSingle());
    if (profile) return profile;
  }
  if (!userId) return null;
  const query = profiles().eq('user_id', userId).eq('assigned_business_id', businessId);
  return dataOf<DriverProfile | null>(await query.maybeSingle());
}

/** Only drivers with a profile can be given a delivery, so an employee gets one at the first. */
export async function ensureDriverProfileForEmployee({
  employee,
  businessId,
  locationId,
  status = 'available',
}: {
  employee: DrivingEmployee;
  businessId?: Id | null;
  locationId?: Id | null;
  status?: string;
}): Promise<DriverProfile> {
  const business = requireBusinessId(businessId);
  const location = resolveLocationId(locationId ?? employee.locationId ?? employee.location_id);
  const employeeId = readNumber(employee.employeeId ?? employee.id) || null;
  const userId = employee.userId ?? employee.user_id ?? null;

  const existing = await findProfile(employeeId, userId, business);
  if (existing) return existing;

  const profile = {
    employee_id: employeeId,
    user_id: userId,
    assigned_business_id: business,
    assigned_location_ids: location == null ? [] : [location],
    ...contactOf(employee),
    driver_pool_type: 'internal',
    status,
    active: true,
  };
  return dataOf<DriverProfile>(await supabase.from('driver_profiles').insert(profile).select().single());
}
