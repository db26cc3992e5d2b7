import type { Id, IsoTime } from '../../data/types';
import { DELIVERIES_UNDER_WAY } from '../../shared/vocab';
import { getBusinessDayBounds } from '../../utils/businessDay';
import type { ZoneSource } from '../../utils/storeTimeZone';
import type { FleetDriver } from './types';

/** An order of the dispatch board, or an order's row. */
export interface DrivenOrder {
  driverProfileId?: Id | null;
  driver_profile_id?: Id | null;
  /** The employee, or what stands for one where the profile is known too. */
  driverId?: Id | null;
  driver_id?: Id | null;
  driverEmployeeId?: Id | null;
  deliveryStatus?: string | null;
  dispatchStatus?: string | null;
  status?: string | null;
  closed?: boolean | null;
  createdAt?: IsoTime | null;
  created_at?: IsoTime | null;
  assignment?: { driver_id?: Id | null; delivered_at?: IsoTime | null } | null;
}

export interface OrderCounts {
  activeOrders: number;
  completedToday: number;
}

export type FindDriver = (order: DrivenOrder) => FleetDriver | undefined;

/** Finds who brings an order. Profiles and employees have numbers of their own, which may be equal. */
export function indexDrivers(drivers: readonly FleetDriver[]): FindDriver {
  const byProfile = new Map(drivers.map((driver) => [driver.driverProfileId, driver]));
  const byEmployee = new Map(drivers.map((driver) => [driver.employeeId, driver]));
  return (order) => {
    const profileId = order.assignment?.driver_id ?? order.driverProfileId ?? order.driver_profile_id;
    const employeeId = order.driverEmployeeId ?? (profileId ? null : (order.driverId ?? order.driver_id));
    return (
      (profileId ? byProfile.get(Number(profileId)) : undefined) ??
      (employeeId ? byEmployee.get(Number(employeeId)) : undefined)
    );
  };
}

/** An order whose delivery isn't known has the kitchen's status only. */
const UNDER_WAY: readonly unknown[] = [...DELIVERIES_UNDER_WAY, 'in-process', 'ready'];

const isDelivered = ({ status, deliveryStatus, dispatchStatus }: DrivenOrder) =>
  status === 'done' || [status, deliveryStatus, dispatchStatus].includes('delivered');

/** What each driver carries, and what was brought on this business day. */
export function countOrdersByDriver(
  drivers: readonly FleetDriver[],
  orders: readonly DrivenOrder[],
  store: ZoneSource,
  findDriver = indexDrivers(drivers),
): ReadonlyMap<string, OrderCounts> {
  const { startDate, endDate } = getBusinessDayBounds(store);
  const counts = new Map(drivers.map(({ driverKey }) => [driverKey, { activeOrders: 0, completedToday: 0 }]));
  for (const order of orders) {
    const count = counts.get(findDriver(order)?.driverKey ?? '');
    if (!count) continue;
    if (isDelivered(order)) {
      const time = new Date(
        order.assignment?.delivered_at ?? order.createdAt ?? order.created_at ?? Number.NaN,
      );
      if (time >= startDate && time < endDate) count.completedToday += 1;
    } else if (
      !order.closed &&
      UNDER_WAY.includes(order.deliveryStatus ?? order.dispatchStatus ?? order.status)
    ) {
      count.activeOrders += 1;
    }
  }
  return counts;
}

/** Drivers whose counts are the same stay the same records. */
export function withOrderCounts(
  drivers: readonly FleetDriver[],
  counts: ReadonlyMap<string, OrderCounts>,
): readonly FleetDriver[] {
  const counted = drivers.map((driver) => {
    const { activeOrders, completedToday } = counts.get(driver.driverKey) ?? driver;
    const isSame = driver.activeOrders === activeOrders && driver.completedToday === completedToday;
    return isSame ? driver : { ...driver, activeOrders, completedToday };
  });
  return counted.every((driver, place) => driver === drivers[place]) ? drivers : counted;
}
