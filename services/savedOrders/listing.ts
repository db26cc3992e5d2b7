import type { SavedOrder } from './types';

export interface SavedOrdersFilter {
  /** "All" or a fulfillment type. */
  type?: string | null;
  /** Part of the order's number, the customer's name or phone. */
  search?: string | null;
}

export function filterSavedOrders(
  orders: readonly SavedOrder[],
  { type, search }: SavedOrdersFilter,
): SavedOrder[] {
  const wantedType = type && type !== 'All' ? type.toLowerCase() : null;
  const words = search?.toLowerCase() ?? '';
  return orders.filter(
    (order) =>
      order.status === 'abandoned' &&
      !order.closed &&
      (!wantedType || order.fulfillmentType.toLowerCase() === wantedType) &&
      [order.orderNumber, order.customer?.name, order.customer?.phone].some((value) =>
        String(value ?? '')
          .toLowerCase()
          .includes(words),
      ),
  );
}
