import {
  changedRow,
  concernsLocation,
  followChanges,
  notFollowing,
  type RowChange,
  type StopFollowing,
} from '../changeFeed';
import type { Id } from '../types';
import { drivesFor } from './roster';

export type FleetTable = 'driver_profiles' | 'driver_shifts' | 'delivery_assignments';

function profileConcernsLocation(change: RowChange, locationId: number | null): boolean {
  if (locationId == null) return true;
  const profile = changedRow(change);
  if (!profile) return change.eventType === 'DELETE';
  return drivesFor(profile, locationId);
}

/** Follows drivers, their shifts and their deliveries for a location, or for a whole business. */
export function subscribeDriverFleet({
  businessId,
  locationId = null,
  onChange,
  readAnew,
}: {
  businessId?: Id | null;
  locationId?: Id | null;
  onChange: (table: FleetTable, change: RowChange) => void;
  /** Runs at the start, after each interruption, during which changes were missed, and each minute. */
  readAnew?: () => void;
}): StopFollowing {
  if (!businessId) return notFollowing;
  const business = Number(businessId);
  const location = locationId == null ? null : Number(locationId);
  const ofPlace = location == null ? `business_id=eq.${business}` : `location_id=eq.${location}`;

  const follow = (table: FleetTable, filter: string, concerns: typeof concernsLocation) => ({
    table,
    filter,
    onChange: (change: RowChange) => {
      if (concerns(change, location)) onChange(table, change);
    },
  });
  return followChanges(
    `driver-fleet-${business}-${location ?? 'all'}`,
    [
      follow('driver_profiles', `assigned_business_id=eq.${business}`, profileConcernsLocation),
      follow('driver_profiles', 'driver_pool_type=eq.pooled', () => true),
      follow('driver_shifts', ofPlace, concernsLocation),
      follow('delivery_assignments', ofPlace, concernsLocation),
    ],
    readAnew,
  );
}
