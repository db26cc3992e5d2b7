import type { DeliveryAssignment, DriverShift, Location } from '../../../app/data/types';
import type { OrderView } from '../../../app/services/orders/types';
import {
  DELIVERIES_UNDER_WAY,
  DELIVERY_ASSIGNMENT_STATUSES,
  PAYMENT_STATUSES,
} from '../../../app/shared/vocab';
import { useFleetStore } from '../../../app/store/drivers/fleet';
import type { FleetDriver } from '../../../app/store/drivers/types';
import { useOrderStore } from '../../../app/store/useOrderStore';
import { statusOf } from './dispatchOrder';

type Deliveries = readonly DeliveryAssignment[];

const isActive = (delivery: DeliveryAssignment) => DELIVERIES_UNDER_WAY.includes(statusOf(delivery));

export const activeDeliveriesOfDriver = (
  { driverProfileId }: FleetDriver,
  deliveries: Deliveries = useFleetStore.getState().deliveryAssignments,
): Deliveries =>
  driverProfileId ? deliveries.filter((each) => each.driver_id === driverProfileId && isActive(each)) : [];

/** A delivery without a shift counts towards its driver's. */
export const activeDeliveriesOfShift = (
  shift: DriverShift,
  deliveries: Deliveries = useFleetStore.getState().deliveryAssignments,
): Deliveries =>
  deliveries.filter(
    (each) =>
      isActive(each) &&
      (each.shift_id
        ? each.shift_id === shift.id
        : each.driver_id != null && each.driver_id === shift.driver_id),
  );

/** Brought by now, but their card is only held. */
export function heldOrdersOfShift({ id }: DriverShift): readonly OrderView[] {
  const { ordersById } = useOrderStore.getState();
  return useFleetStore
    .getState()
    .deliveryAssignments.filter(
      (each) => each.shift_id === id && statusOf(each) === DELIVERY_ASSIGNMENT_STATUSES.DELIVERED,
    )
    .flatMap((each) => ordersById.get(each.order_id) ?? [])
    .filter(({ paymentStatus }) => paymentStatus === PAYMENT_STATUSES.REQUIRES_CAPTURE);
}

const MINUTE_MS = 60_000;
const LONGEST_MINUTES = 180;

/** From the pick-up, else from the assignment; a time that can't be right doesn't count. */
function minutesOf({ delivered_at: end, picked_up_at: pickedUp, assigned_at: assigned }: DeliveryAssignment) {
  return [pickedUp, assigned]
    .map((start) => (Date.parse(end ?? '') - Date.parse(start ?? '')) / MINUTE_MS)
    .find((minutes) => minutes >= 1 && minutes <= LONGEST_MINUTES);
}

const isElsewhere = (id: number | null, place: number | null | undefined) =>
  id != null && place != null && id !== place;

/** Null while nothing was delivered yet. */
export function averageDeliveryMinutes(deliveries: Deliveries, location: Location | null): number | null {
  const minutes = deliveries
    .filter(
      (each) =>
        statusOf(each) === DELIVERY_ASSIGNMENT_STATUSES.DELIVERED &&
        !isElsewhere(each.business_id, location?.business_id) &&
        !isElsewhere(each.location_id, location?.id),
    )
    .flatMap((each) => minutesOf(each) ?? []);
  return minutes.length > 0
    ? Math.round(minutes.reduce((sum, each) => sum + each, 0) / minutes.length)
    : null;
}
