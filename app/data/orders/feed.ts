import {
  concernsLocation,
  followChanges,
  notFollowing,
  type RowChange,
  type StopFollowing,
} from '../changeFeed';
import type { ScopeArguments } from '../scope';

export type OrderChangeEvent = RowChange & { table: 'orders' | 'delivery_assignments' };

/** Follows the orders of a location, or of a whole business, and their deliveries. */
export function subscribeToOrders({
  businessId,
  locationId,
  onChange,
  readAnew,
}: ScopeArguments & {
  onChange?: (change: OrderChangeEvent) => void;
  /** Runs at the start, after each interruption, during which changes were missed, and each minute. */
  readAnew?: () => void;
}): StopFollowing {
  if (!businessId) return notFollowing;
  const location = locationId ? Number(locationId) : null;
  const filter = location ? `location_id=eq.${location}` : `business_id=eq.${Number(businessId)}`;

  const follow = (table: OrderChangeEvent['table']) => ({
    table,
    filter,
    onChange: (change: RowChange) => {
      if (concernsLocation(change, location)) onChange?.({ ...change, table });
    },
  });
  return followChanges(
    `orders-pos-${Number(businessId)}-${location ?? 'all'}`,
    [follow('orders'), follow('delivery_assignments')],
    readAnew,
  );
}
