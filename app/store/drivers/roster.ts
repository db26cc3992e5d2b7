import type { DriverRoster } from '../../data/drivers/roster';
import type { DriverProfile, EmployeeRow } from '../../data/types';
import { at, firstText } from '../../shared/fields';
import { DRIVER_COMPENSATION_TYPES, DRIVER_POOL_TYPES, DRIVER_STATUSES } from '../../shared/vocab';
import type { FleetDriver } from './types';

const USUAL_PAY = {
  compensationType: DRIVER_COMPENSATION_TYPES.HYBRID as string,
  ratePerMileCents: 150,
  fixedDeliveryFeeCents: 400,
  commissionBps: 1000,
  baseHourlyCents: 0,
  rating: 5,
};

const NO_PHONE = 'N/A';
const USUAL_VEHICLE = 'car';

export const transformDriverProfile = (row: DriverProfile): FleetDriver => ({
  id: row.id,
  driverKey: `profile:${row.id}`,
  driverProfileId: row.id,
  employeeId: row.employee_id,
  userId: row.user_id,
  businessId: row.assigned_business_id,
  name: row.name || 'Unnamed Driver',
  phone: row.phone || NO_PHONE,
  email: row.email || null,
  vehicleType: row.vehicle_type || USUAL_VEHICLE,
  licensePlate: row.license_plate || null,
  driverPoolType: row.driver_pool_type || DRIVER_POOL_TYPES.INTERNAL,
  status: row.status || DRIVER_STATUSES.AVAILABLE,
  compensationType: row.compensation_type || USUAL_PAY.compensationType,
  ratePerMileCents: row.rate_per_mile_cents ?? USUAL_PAY.ratePerMileCents,
  fixedDeliveryFeeCents: row.fixed_delivery_fee_cents ?? USUAL_PAY.fixedDeliveryFeeCents,
  commissionBps: row.commission_bps ?? USUAL_PAY.commissionBps,
  baseHourlyCents: row.base_hourly_cents ?? USUAL_PAY.baseHourlyCents,
  rating: row.rating ?? USUAL_PAY.rating,
  completedToday: row.completed_deliveries_count || 0,
  activeOrders: 0,
  createdAt: row.created_at,
  raw: row,
});

export function transformEmployeeDriver(row: EmployeeRow): FleetDriver {
  const known = (name: string) => firstText(at(row, name), at(row.data, name));
  return {
    ...USUAL_PAY,
    id: row.id,
    driverKey: `emp:${row.id}`,
    driverProfileId: null,
    employeeId: row.id,
    userId: row.user_id,
    businessId: row.business_id,
    name: firstText(at(row, 'name'), at(row, 'full_name'), at(row.data, 'name')) || 'Employee Driver',
    phone: known('phone') || NO_PHONE,
    email: known('email') || null,
    vehicleType: USUAL_VEHICLE,
    licensePlate: null,
    driverPoolType: DRIVER_POOL_TYPES.INTERNAL,
    status: known('status') || DRIVER_STATUSES.AVAILABLE,
    completedToday: 0,
    activeOrders: 0,
    createdAt: null,
    raw: row,
  };
}

/** By name, so that nobody moves on the screen when the backend sends the rows in another order. */
export const toRoster = ({ profiles, employees }: DriverRoster): FleetDriver[] =>
  [...profiles.map(transformDriverProfile), ...employees.map(transformEmployeeDriver)].toSorted(
    (a, b) => a.name.localeCompare(b.name) || a.id - b.id,
  );

export function normalizeDriverKey(driver: Partial<FleetDriver>): string | null {
  const { driverKey, driverProfileId, employeeId, id } = driver;
  if (driverKey) return driverKey;
  if (driverProfileId) return `profile:${driverProfileId}`;
  if (employeeId) return `emp:${employeeId}`;
  return id ? `profile:${id}` : null;
}
