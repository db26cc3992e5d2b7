import { create } from 'zustand';
import { fetchActiveDeliveryAssignments } from '../../data/drivers/deliveries';
import { fetchDriversForScope } from '../../data/drivers/roster';
import { fetchOpenDriverShifts } from '../../data/drivers/shifts';
import type { DeliveryAssignment, DriverShift } from '../../data/types';
import { failureOf } from '../../services/failure';
import { messageOf } from '../../shared/fields';
import { keepKnown } from '../../shared/sameContent';
import { getScopeVersion } from '../../utils/authStorage';
import { isActiveLocation } from '../orderBook/scope';
import { cacheDrivers, readCachedDrivers } from './cache';
import { toRoster } from './roster';
import type { FleetDriver, FleetState } from './types';

const NO_FLEET = {
  drivers: [],
  driversByKey: new Map(),
  driverShifts: [],
  shiftsState: 'unread',
  deliveryAssignments: [],
  loading: false,
  isRefreshing: false,
  error: null,
  lastFetchTime: null,
} satisfies Partial<FleetState>;

/** The drivers of the active location, their unsettled shifts and their deliveries. */
export const useFleetStore = create<FleetState>(() => ({ ...NO_FLEET, driversActivated: false }));

/** Where the fleet drives, while the device works there; answers that come later are dropped. */
export interface FleetScope {
  businessId: number;
  locationId: number | null;
  isCurrent: () => boolean;
}

let scope: FleetScope | null = null;

/** Null when the device has moved on to another place meanwhile. */
export function enterFleet(businessId: number, locationId: number | null): FleetScope | null {
  leaveFleet();
  if (!isActiveLocation(businessId, locationId)) return null;
  const version = getScopeVersion();
  const entered: FleetScope = {
    businessId,
    locationId,
    isCurrent: () => scope === entered && getScopeVersion() === version,
  };
  scope = entered;
  return entered;
}

export function leaveFleet(): void {
  scope = null;
  useFleetStore.setState(NO_FLEET);
}

export function showDrivers(drivers: readonly FleetDriver[], more: Partial<FleetState> = {}): void {
  const driversByKey = new Map(drivers.map((driver) => [driver.driverKey, driver]));
  useFleetStore.setState({ drivers, driversByKey, ...more });
}

/**
 * Of several reads of a list none shows anything once a later one has. Waiting for the last one, the list would stand still
 * while one change follows the other. Answers null when it failed.
 */
function listReader<Row>(
  fetchRows: (place: FleetScope) => Promise<Row[]>,
  show: (rows: Row[], place: FleetScope) => void,
  fail: (error: unknown) => void,
) {
  let latest = 0;
  let shown = 0;
  return async (): Promise<readonly Row[] | null> => {
    latest += 1;
    const request = latest;
    const place = scope;
    if (!place) return [];
    try {
      const rows = await fetchRows(place);
      if (request < shown || !place.isCurrent()) return [];
      shown = request;
      show(rows, place);
      return rows;
    } catch (error) {
      if (request === latest && place.isCurrent()) fail(error);
      return null;
    }
  };
}

const warnAbout = (operation: string) => (error: unknown) =>
  console.warn(`[DriverContext] ${operation} error:`, messageOf(error) || error);

const idOf = ({ id }: { id: number }) => id;

export const readShifts = listReader<DriverShift>(
  ({ businessId, locationId }) => fetchOpenDriverShifts(businessId, locationId),
  (rows) =>
    useFleetStore.setState(({ driverShifts }) => ({
      driverShifts: keepKnown(rows, driverShifts, idOf),
      shiftsState: 'read',
    })),
  (error) => {
    useFleetStore.setState({ shiftsState: 'failed' });
    warnAbout('fetchDriverShifts')(error);
  },
);

export const readDeliveries = listReader<DeliveryAssignment>(
  ({ businessId, locationId }) => fetchActiveDeliveryAssignments(businessId, locationId),
  (rows) =>
    useFleetStore.setState(({ deliveryAssignments }) => ({
      deliveryAssignments: keepKnown(rows, deliveryAssignments, idOf),
    })),
  warnAbout('fetchDeliveryAssignments'),
);

const DONE = { loading: false, isRefreshing: false, error: null };

const readRoster = listReader<FleetDriver>(
  async (place) => toRoster(await fetchDriversForScope(place)),
  (rows, place) => {
    const drivers = keepKnown(rows, useFleetStore.getState().drivers, ({ driverKey }) => driverKey);
    showDrivers(drivers, { ...DONE, lastFetchTime: Date.now() });
    void cacheDrivers(place, drivers);
  },
  (error) => useFleetStore.setState({ ...DONE, error: failureOf(error) }),
);

export function readDrivers({ silent = false } = {}): Promise<readonly FleetDriver[] | null> {
  if (scope) {
    const isBlocking = !silent && useFleetStore.getState().lastFetchTime === null;
    useFleetStore.setState(({ loading }) => ({
      loading: loading || isBlocking,
      isRefreshing: !isBlocking,
    }));
  }
  return readRoster();
}

/** Shows the device's copy, unless the backend was faster. */
export async function showCachedDrivers(place: FleetScope): Promise<void> {
  const cached = await readCachedDrivers(place);
  if (cached && place.isCurrent() && useFleetStore.getState().lastFetchTime === null) {
    showDrivers(cached.drivers, { lastFetchTime: cached.lastFetchTime, loading: false });
  }
}
