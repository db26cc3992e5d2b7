import type { DeliveryAssignment, Location } from '../../../app/data/types';
import type { OrderView } from '../../../app/services/orders/types';
import { useFleetStore } from '../../../app/store/drivers/fleet';
import {
  countOrdersByDriver,
  type FindDriver,
  indexDrivers,
  type OrderCounts,
} from '../../../app/store/drivers/orderCounts';
import type { FleetDriver } from '../../../app/store/drivers/types';
import { useOrderStore } from '../../../app/store/useOrderStore';
import { getCurrentTenantScope } from '../../../app/utils/authStorage';
import { belongsOnBoard, type DispatchOrder, toDispatchOrder } from './dispatchOrder';

/** What the dispatcher sees, newest order first. */
export interface DispatchBoard {
  orders: readonly DispatchOrder[];
  ordersById: ReadonlyMap<number, DispatchOrder>;
  drivers: readonly FleetDriver[];
  findDriver: FindDriver;
  counts: ReadonlyMap<string, OrderCounts>;
}

interface Sources {
  deliveryOrders: readonly OrderView[];
  deliveryAssignments: readonly DeliveryAssignment[];
  drivers: readonly FleetDriver[];
  location: Location | null;
}

interface Built {
  delivery: DeliveryAssignment | null;
  driverName: string | undefined;
  order: DispatchOrder;
}

/** An order that stayed the same stays the same record, so that its card isn't drawn again. */
const built = new WeakMap<OrderView, Built>();

function buildOrder(view: OrderView, delivery: DeliveryAssignment | null, findDriver: FindDriver) {
  const { driverProfileId, driverId: driverEmployeeId } = view;
  const driverName = findDriver({ assignment: delivery, driverProfileId, driverEmployeeId })?.name;
  const before = built.get(view);
  if (before?.delivery === delivery && before.driverName === driverName) return before.order;
  const order = toDispatchOrder(view, delivery, driverName);
  built.set(view, { delivery, driverName, order });
  return order;
}

function buildBoard({ deliveryOrders, deliveryAssignments, drivers, location }: Sources): DispatchBoard {
  const findDriver = indexDrivers(drivers);
  // The list has the newest delivery first, and that one counts.
  const deliveries = new Map(deliveryAssignments.toReversed().map((each) => [each.order_id, each]));
  const orders = deliveryOrders
    .map((view) => buildOrder(view, deliveries.get(view.id) ?? null, findDriver))
    .filter(belongsOnBoard);
  return {
    orders,
    ordersById: new Map(orders.map((order) => [order.id, order])),
    drivers,
    findDriver,
    counts: countOrdersByDriver(drivers, orders, location, findDriver),
  };
}

let latest: (Sources & { board: DispatchBoard }) | null = null;

function boardOf(sources: Sources): DispatchBoard {
  const isSame =
    latest?.deliveryOrders === sources.deliveryOrders &&
    latest.deliveryAssignments === sources.deliveryAssignments &&
    latest.drivers === sources.drivers &&
    latest.location === sources.location;
  if (!latest || !isSame) latest = { ...sources, board: buildBoard(sources) };
  return latest.board;
}

/** The board as it stands now, for what staff do on it. */
export const currentBoard = (): DispatchBoard =>
  boardOf({
    deliveryOrders: useOrderStore.getState().deliveryOrders,
    deliveryAssignments: useFleetStore.getState().deliveryAssignments,
    drivers: useFleetStore.getState().drivers,
    location: getCurrentTenantScope().activeRestaurant,
  });

export function useDispatchBoard(): DispatchBoard {
  useOrderStore(({ deliveryOrders }) => deliveryOrders);
  useFleetStore(({ deliveryAssignments }) => deliveryAssignments);
  useFleetStore(({ drivers }) => drivers);
  return currentBoard();
}
