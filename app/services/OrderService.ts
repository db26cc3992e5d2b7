import type { StopFollowing } from '../data/changeFeed';
import { type OrderChangeEvent, subscribeToOrders } from '../data/orders/feed';
import type { Id } from '../data/types';
import { getCurrentTenantScope, registerResetOnScopeChange } from '../utils/authStorage';
import { assignDriverToOrder, unassignDriverFromOrder } from './drivers/orderDriver';
import { getBusinessId } from './getBusinessId';
import { loadDeliveryOrdersFromCache, removeFromDeliveryCache } from './orders/deliveryCache';
import { buildOrderItemsRows, extractModifierSignature } from './orders/itemRows';
import {
  fetchAllActiveOrders,
  fetchDeliveryOrders,
  fetchOrdersByCustomer,
  getOrderById,
} from './orders/reading';
import { finalizeRestoredOrderBeforePayment } from './orders/rewriteOrder';
import {
  canCancelOrRefund,
  canTransitionTo,
  getAvailableStatuses,
  isTerminalStatus,
  requiresCancellationConfirmation,
} from './orders/statusRules';
import { transformOrder } from './orders/transformOrder';
import {
  closeOrder,
  createOrderItems,
  deleteOrder,
  deleteOrderItems,
  deleteSavedOrderAfterPayment,
  finalizeOrderPayment,
  updateOrderStatus,
} from './orders/writes';

export { centsToDisplay } from './orders/amounts';
export {
  type BusinessDayBounds,
  getBusinessDayBounds,
  resolveBusinessWindowDate,
} from '../utils/businessDay';
export { resolveStoreTimeZoneValue as resolveStoreTimeZone } from '../utils/storeTimeZone';
export {
  DB_TO_UI_STATUS_MAP,
  NON_DISPATCHABLE_STATUSES,
  ORDER_SOURCES,
  ORDER_STATUSES,
  STATUS_COLORS,
  STATUS_LABELS,
  STATUS_TRANSITIONS,
  TERMINAL_STATUSES,
} from './orders/statusRules';
export type { LineTotal, PricedCartLine } from './orders/itemRows';
export type { RestoredOrderOptions, RestoredOrderTotals } from './orders/rewriteOrder';
export type * from './orders/types';

let realtimeUnsubscribe: StopFollowing | null = null;

function unsubscribeFromOrders(): void {
  realtimeUnsubscribe?.();
  realtimeUnsubscribe = null;
}

/** Everything that staff do with an order after it was placed. */
export const orderService = {
  transformOrder,
  isTerminalStatus,
  canTransitionTo,
  getAvailableStatuses,
  canCancelOrRefund,
  requiresCancellationConfirmation,

  getBusinessId,
  getOrderById,
  fetchOrdersByCustomer,
  fetchAllActiveOrders,
  fetchDeliveryOrders,
  loadDeliveryOrdersFromCache,

  updateOrderStatus,
  deleteOrder,
  closeOrder,
  deleteSavedOrderAfterPayment,
  assignDriverToOrder,
  unassignDriverFromOrder,
  removeFromDeliveryCache,

  buildOrderItemsRows,
  createOrderItems,
  deleteOrderItems,
  _extractModifierSignature: extractModifierSignature,
  finalizeRestoredOrderBeforePayment,
  upsertOrderWithItems: finalizeRestoredOrderBeforePayment,
  finalizeOrderPayment,

  /** Follows the orders of the active location until it is left, or until somebody else subscribes. */
  subscribeToOrders(
    businessId: Id | null | undefined,
    onChange: (change: OrderChangeEvent) => void,
  ): StopFollowing {
    unsubscribeFromOrders();
    const scope = getCurrentTenantScope();
    realtimeUnsubscribe = subscribeToOrders({
      businessId: businessId ?? scope.businessId,
      locationId: scope.locationId,
      onChange,
    });
    return realtimeUnsubscribe;
  },
  unsubscribeFromOrders,
};

export default orderService;

registerResetOnScopeChange(unsubscribeFromOrders);
