import { NOT_YET_SOLD } from '../../app/data/orders/selects';
import { readNewestFirst } from '../../app/data/pages';
import { EMPLOYEE_COLUMNS } from '../../app/data/restaurant/staff';
import { requireBusinessId, resolveScope, type ScopeArguments } from '../../app/data/scope';
import type { DriverProfile, EmployeeRow, Id, Order } from '../../app/data/types';
import { supabase } from '../../app/services/supabase/client';
import { isRecord } from '../../app/shared/fields';
import { fullOrderSelect } from './fullOrder';
import { selectInPeriod, type Period } from './period';

/**
 * Profiles and employees are numbered apart, so the same number names two people. A driver may have both ids:
 * orders from before the profile carry the employee's.
 */
export interface DriverIds {
  driverProfileId?: Id | null;
  employeeId?: Id | null;
}

interface DriverContact {
  id: number;
  name: string;
  phone: string | null;
  email: string | null;
  status: string;
}
export type DriverIdentity =
  | (DriverContact & { source: 'driver_profiles'; driver_profile_id: number })
  | (DriverContact & { source: 'employees'; employee_id: number });

const textOrNull = (value: unknown) => (typeof value === 'string' && value !== '' ? value : null);

async function findProfile(profileId: number, businessId: number): Promise<DriverIdentity | null> {
  const { data } = await supabase
    .from('driver_profiles')
    .select('*')
    .eq('id', profileId)
    .or(`assigned_business_id.eq.${businessId},driver_pool_type.eq.pooled`)
    .maybeSingle();
  const profile: DriverProfile | null = data;
  if (!profile) return null;
  return {
    id: profile.id,
    driver_profile_id: profile.id,
    name: profile.full_name || profile.name || `Driver #${profile.id}`,
    phone: profile.phone,
    email: profile.email,
    status: profile.status ?? '',
    source: 'driver_profiles',
  };
}

async function findEmployee(employeeId: number, businessId: number): Promise<DriverIdentity | null> {
  const { data: row } = await supabase
    .from('employees')
    .select(EMPLOYEE_COLUMNS)
    .eq('id', employeeId)
    .eq('business_id', businessId)
    .maybeSingle();
  const employee: EmployeeRow | null = row;
  if (!employee) return null;
  const data = isRecord(employee.data) ? employee.data : {};
  return {
    id: employee.id,
    employee_id: employee.id,
    name: textOrNull(data.name) ?? textOrNull(data.full_name) ?? `Driver #${employee.id}`,
    phone: textOrNull(data.phone),
    email: textOrNull(data.email),
    status: textOrNull(data.status) ?? 'available',
    source: 'employees',
  };
}

/** Who a driver report is about. A failed read counts as nobody found: the report then names its driver itself. */
export async function fetchDriverProfileOrEmployee({
  businessId,
  driverProfileId,
  employeeId,
}: DriverIds & { businessId?: Id | null }): Promise<DriverIdentity | null> {
  const business = requireBusinessId(businessId);
  const profile = driverProfileId ? await findProfile(Number(driverProfileId), business) : null;
  if (profile || !employeeId) return profile;
  return findEmployee(Number(employeeId), business);
}

/** An order belongs to the driver of its profile id, and only without one to the employee it names. */
function ordersOfDriver({ driverProfileId, employeeId }: DriverIds): string | null {
  const conditions = [
    driverProfileId && `driver_profile_id.eq.${Number(driverProfileId)}`,
    employeeId && `and(driver_profile_id.is.null,driver_id.eq.${Number(employeeId)})`,
  ].filter(Boolean);
  return conditions.length > 0 ? conditions.join(',') : null;
}

export async function fetchDriverDeliveryOrders({
  businessId,
  locationId,
  driverProfileId,
  employeeId,
  ...period
}: ScopeArguments & DriverIds & Period): Promise<Order[]> {
  const scope = resolveScope({ businessId, locationId });
  const ofDriver = ordersOfDriver({ driverProfileId, employeeId });
  if (!ofDriver) return [];
  return readNewestFirst(() =>
    selectInPeriod<Order>('orders', fullOrderSelect('livemode'), 'created_at', scope, period)
      .eq('fulfillment_type', 'delivery')
      .not('status', 'in', NOT_YET_SOLD)
      .or(ofDriver),
  );
}
