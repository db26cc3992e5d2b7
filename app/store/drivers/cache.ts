import { storage } from '../../../platform/storage';
import { isRecord } from '../../shared/fields';
import { scopedStorageKey } from '../../utils/authStorage';
import { normalizeDriverKey } from './roster';
import type { FleetDriver } from './types';

interface Place {
  businessId: number;
  locationId: number | null;
}

const keyOf = ({ businessId, locationId }: Place) =>
  scopedStorageKey('drivers_cache', businessId, locationId);

/** The drivers as this device last knew them. */
export async function readCachedDrivers(place: Place) {
  try {
    const found: unknown = JSON.parse((await storage.getItem(keyOf(place))) ?? 'null');
    if (!isRecord(found) || !Array.isArray(found.drivers)) return null;
    const drivers: FleetDriver[] = found.drivers.flatMap((driver) => {
      const driverKey = normalizeDriverKey(driver);
      return driverKey ? { ...driver, driverKey } : [];
    });
    return { drivers, lastFetchTime: Number(found.timestamp) || null };
  } catch {
    return null;
  }
}

/** Without the copy the next start only takes a little longer, so failures don't matter. */
export async function cacheDrivers(place: Place, drivers: readonly FleetDriver[]): Promise<void> {
  await storage.setItem(keyOf(place), JSON.stringify({ drivers, timestamp: Date.now() })).catch(() => {});
}
