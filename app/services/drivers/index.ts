import { DRIVER_STATUSES } from '../../shared/vocab';
import {
  readDeliveries,
  readDrivers,
  readShifts,
  showDrivers,
  useFleetStore,
} from '../../store/drivers/fleet';
import { ensureDriversLoaded } from '../../store/drivers/follower';
import { resolveDriverMatch } from '../../store/drivers/lookup';
import { countOrdersByDriver, type DrivenOrder, withOrderCounts } from '../../store/drivers/orderCounts';
import type { DriverRef } from '../../store/drivers/types';
import { getCurrentTenantScope } from '../../utils/authStorage';
import {
  assignDeliveryDriver,
  completeDeliveryAssignment,
  markDeliveryPickedUp,
  unassignDeliveryDriver,
} from './deliveries';
import {
  recalculateDriverShift,
  recalculateHourlyShifts,
  settleDriverShift,
  updateDriverShiftLedger,
} from './shifts';
import { markDriverReturned, updateDriverStatus } from './status';

function updateDriverOrderCounts(orders: readonly DrivenOrder[] = []): void {
  const { drivers } = useFleetStore.getState();
  const counts = countOrdersByDriver(drivers, orders, getCurrentTenantScope().activeRestaurant);
  showDrivers(withOrderCounts(drivers, counts));
}

const getAvailableDrivers = () =>
  useFleetStore.getState().drivers.filter(({ status }) => status !== DRIVER_STATUSES.OFFLINE);

/** Everything that screens do with the fleet; the same functions for ever. */
export const fleetOperations = {
  ensureDriversLoaded,
  fetchDrivers: async (options?: { silent?: boolean }) => (await readDrivers(options)) ?? [],
  fetchDriverShifts: async () => (await readShifts()) ?? [],
  fetchDeliveryAssignments: async () => (await readDeliveries()) ?? [],
  updateDriverStatus,
  updateDriverOrderCounts,
  assignDeliveryDriver,
  unassignDeliveryDriver,
  markDeliveryPickedUp,
  markDeliveryDelivered: completeDeliveryAssignment,
  completeDeliveryAssignment,
  markDriverReturned,
  settleDriverShift,
  recalculateDriverShift,
  recalculateHourlyShifts,
  updateDriverShiftLedger,
  getDriverById: (driver: DriverRef) => resolveDriverMatch(useFleetStore.getState().drivers, driver),
  getAvailableDrivers,
};
