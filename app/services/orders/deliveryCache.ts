import { storage } from '../../../platform/storage';
import type { Id } from '../../data/types';
import { getCurrentTenantScope, scopedStorageKey } from '../../utils/authStorage';
import type { OrderView } from './types';

async function readList(): Promise<{ key: string; orders: OrderView[] | null }> {
  const { businessId, locationId } = getCurrentTenantScope();
  const key = scopedStorageKey('deliveryOrders', businessId, locationId);
  if (!businessId || !locationId) return { key, orders: null };
  try {
    const stored: unknown = JSON.parse((await storage.getItem(key)) ?? 'null');
    return { key, orders: Array.isArray(stored) ? stored : null };
  } catch {
    return { key, orders: null };
  }
}

/** @public For other programs; nothing here uses it. */
export const loadDeliveryOrdersFromCache = async (): Promise<OrderView[]> => (await readList()).orders ?? [];

/** Changes a list that is there; the backend has the orders, so failures don't matter. */
async function changeList(change: (orders: OrderView[]) => OrderView[]): Promise<void> {
  const { key, orders } = await readList();
  if (orders) await storage.setItem(key, JSON.stringify(change(orders))).catch(() => {});
}

export const updateDeliveryOrderInCache = (view: OrderView): Promise<void> =>
  changeList((orders) => orders.map((order) => (order.id === view.id ? view : order)));

/** @public For other programs; nothing here uses it. */
export const removeFromDeliveryCache = (orderId: Id): Promise<void> =>
  changeList((orders) => orders.filter(({ id }) => id !== Number(orderId)));
