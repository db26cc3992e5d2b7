import type { DeliveryAssignment } from '../../../app/data/types';
import { formatCustomerAddressDisplay } from '../../../app/services/googlePlaces/addressText';
import { hasKitchenStarted, NON_DISPATCHABLE_STATUSES } from '../../../app/services/orders/statusRules';
import type { OrderView } from '../../../app/services/orders/types';
import { ORDER_STATUSES } from '../../../app/shared/vocab';
import { Colors } from '../../theme';

export const DISPATCH_STATUSES = ['pending', 'assigned', 'in_transit', 'delivered'] as const;
export type DispatchStatus = (typeof DISPATCH_STATUSES)[number];

const COLORS: Record<DispatchStatus, string> = {
  pending: Colors.warning,
  assigned: Colors.info,
  in_transit: Colors.success,
  delivered: Colors.gray500,
};

export const getDispatchStatusColor = (status: DispatchStatus): string => COLORS[status];

/** White letters can't be read on orange and green. */
export const getDispatchStatusTextColor = (status: DispatchStatus): string =>
  status === 'pending' || status === 'in_transit' ? Colors.gray900 : Colors.white;

/** A delivery order with the delivery that brings it. */
export interface DispatchOrder extends Omit<OrderView, 'status'> {
  assignment: DeliveryAssignment | null;
  /** What the order's own status says. */
  kitchenStatus: string;
  dispatchStatus: DispatchStatus;
  /** The same, for readers of any order. */
  status: DispatchStatus;
  /** `driverId` is the profile where there is one, and this is always the employee. */
  driverEmployeeId: number | null;
}

export const statusOf = (record: { status: string } | null | undefined): string =>
  record?.status.toLowerCase() ?? '';

const ON_THE_WAY = ['picked_up', 'en_route', 'in_transit'];

function dispatchStatusOf(order: OrderView, delivery: DeliveryAssignment | null): DispatchStatus {
  const [kitchen, progress] = [statusOf(order), statusOf(delivery)];
  if (progress === 'delivered' || kitchen === ORDER_STATUSES.DONE || kitchen === 'delivered')
    return 'delivered';
  if (ON_THE_WAY.includes(progress)) return 'in_transit';
  if (progress === 'cancelled') return 'pending';
  const hasDriver = delivery?.driver_id || order.driverId || order.driverProfileId;
  return hasDriver || progress === 'assigned' || progress === 'accepted' ? 'assigned' : 'pending';
}

export function toDispatchOrder(
  order: OrderView,
  newestDelivery: DeliveryAssignment | null,
  fleetDriverName: string | undefined,
): DispatchOrder {
  const dispatchStatus = dispatchStatusOf(order, newestDelivery);
  const isCancelled = statusOf(newestDelivery) === 'cancelled';
  const assignment = isCancelled ? null : newestDelivery;
  const driverProfileId = isCancelled ? null : (assignment?.driver_id ?? order.driverProfileId);
  const driverEmployeeId = isCancelled ? null : order.driverId;
  return {
    ...order,
    assignment,
    kitchenStatus: order.status,
    dispatchStatus,
    status: dispatchStatus,
    driverProfileId,
    driverEmployeeId,
    driverId: driverProfileId ?? driverEmployeeId,
    driverName: assignment?.driver?.name || fleetDriverName || order.driverName || null,
    deliveryAddress:
      order.deliveryAddress ||
      formatCustomerAddressDisplay(assignment?.dropoff_address) ||
      formatCustomerAddressDisplay(assignment?.delivery_address) ||
      null,
  };
}

const OFF_THE_BOARD: readonly string[] = NON_DISPATCHABLE_STATUSES.filter(
  (status) => status !== ORDER_STATUSES.DONE,
);

/** Orders that are waiting for the kitchen come later, and cancelled ones don't come at all. */
export const belongsOnBoard = ({ kitchenStatus, dispatchStatus }: DispatchOrder): boolean =>
  !OFF_THE_BOARD.includes(kitchenStatus) &&
  (dispatchStatus !== 'pending' || hasKitchenStarted(kitchenStatus));

export const hasDriver = ({ driverId }: DispatchOrder): boolean => driverId !== null;

/** May a driver be sent out with this order now, or taken off it? */
export function isOrderDispatchable(order: DispatchOrder | null | undefined): order is DispatchOrder {
  if (!order || NON_DISPATCHABLE_STATUSES.includes(order.kitchenStatus.toLowerCase())) return false;
  if (order.dispatchStatus === 'delivered') return false;
  return order.dispatchStatus !== 'pending' || hasKitchenStarted(order.kitchenStatus);
}
