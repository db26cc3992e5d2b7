import { fetchCustomerOrders } from '../../data/customersRepo';
import { fetchOrderById, fetchOrdersForLocation } from '../../data/orders/reads';
import type { Id, Order } from '../../data/types';
import { getCurrentTenantScope } from '../../utils/authStorage';
import { getBusinessDayBounds } from '../../utils/businessDay';
import { getActiveRestaurantId, getBusinessId } from '../getBusinessId';
import { isDeliveryOrder } from './deliveryPlace';
import { transformOrder } from './transformOrder';
import type { OrderRecord, OrderView } from './types';

export async function getOrderById(orderId: Id): Promise<OrderView | null> {
  return transformOrder(await fetchOrderById(orderId, await getBusinessId()));
}

export async function fetchOrdersByCustomer(customerId: Id | null | undefined): Promise<OrderView[]> {
  const businessId = await getBusinessId();
  if (!businessId || !customerId) return [];
  const orders = await fetchCustomerOrders({ customerId, businessId });
  return orders.map((order) => transformOrder(order));
}

/**
 * The location's open orders and those that were finished in this business day.
 *
 * @public For other programs; nothing here uses it.
 */
export async function fetchAllActiveOrders(): Promise<OrderView[]> {
  const [businessId, locationId] = await Promise.all([getBusinessId(), getActiveRestaurantId()]);
  if (!businessId || !locationId) return [];
  const { startIso, endIso } = getBusinessDayBounds(getCurrentTenantScope().activeRestaurant);
  const orders = await fetchOrdersForLocation({
    businessId,
    locationId,
    closedTodayStartIso: startIso,
    closedTodayEndIso: endIso,
  });
  return orders.map((order) => transformOrder(order));
}

/** @public For other programs; nothing here uses it. */
export const fetchDeliveryOrders = async (): Promise<OrderView[]> =>
  (await fetchAllActiveOrders()).filter(isDeliveryOrder);

/** The order as it stands after a write. The write was done, so a failure to read it again must not look like one. */
export async function readWritten(
  orderId: Id,
  businessId: Id | null,
  written: OrderRecord | null = null,
): Promise<OrderView | null> {
  let order: Order | null = null;
  try {
    order = await fetchOrderById(orderId, businessId);
  } catch (error) {
    console.warn('[OrderService] Failed to read the changed order:', error);
  }
  return transformOrder(order ?? written);
}
