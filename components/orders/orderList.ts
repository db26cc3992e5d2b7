import type { OrderView } from '../../app/services/orders/types';
import { searchable } from '../../app/shared/fields';
import { formatOrderCode } from '../../app/shared/formatters';
import { matchesPhone } from '../../app/shared/phoneSearch';
import { ORDER_STATUSES } from '../../app/shared/vocab';

export type SortKey = 'id' | 'status' | 'totalAmount' | 'createdAt';
export interface SortConfig {
  key: SortKey;
  direction: 'asc' | 'desc';
}

/** Each has a tab, beside the one for all. */
export const LISTED_STATUSES = ['pending', 'in-process', 'ready', 'done', 'refunded', 'cancelled'] as const;
export type StatusFilter = 'all' | (typeof LISTED_STATUSES)[number];

const { CANCELLED, REFUNDED, ABANDONED } = ORDER_STATUSES;
const NO_REVENUE: readonly string[] = [CANCELLED, REFUNDED, ABANDONED];

export function countByStatus(orders: readonly OrderView[]): Partial<Record<string, number>> {
  const counts: Partial<Record<string, number>> = {};
  for (const { status } of orders) counts[status] = (counts[status] ?? 0) + 1;
  return counts;
}

export const sumRevenueCents = (orders: readonly OrderView[]): number =>
  orders.reduce(
    (sum, { transactionId, payLater, status, totalAmount }) =>
      transactionId && !payLater && !NO_REVENUE.includes(status) ? sum + totalAmount : sum,
    0,
  );

interface FoundByText {
  orderNumber: number;
  customerName?: string | null;
  customerPhone?: string | null;
}

/** Whoever types the number of a receipt wants that order, not each one whose phone has the same digits. */
export function searchOrders<Order extends FoundByText>(orders: readonly Order[], search: string) {
  if (!search.trim()) return orders;
  const code = formatOrderCode(search);
  const named = orders.filter((order) => formatOrderCode(order) === code);
  if (named.length > 0) return named;
  const text = searchable(search);
  return orders.filter(
    (order) =>
      formatOrderCode(order).includes(text) ||
      searchable(order.customerName ?? '').includes(text) ||
      matchesPhone(order.customerPhone, search),
  );
}

const sortValueOf = (order: OrderView, key: SortKey) => (key === 'id' ? order.orderNumber : order[key]) ?? '';

export function sortOrders(orders: readonly OrderView[], { key, direction }: SortConfig): OrderView[] {
  const up = direction === 'asc' ? 1 : -1;
  return orders.toSorted((a, b) => {
    const [first, second] = [sortValueOf(a, key), sortValueOf(b, key)];
    if (first === second) return 0;
    return first > second ? up : -up;
  });
}

/** A tap on another column sorts by that one, a tap on the same turns it round. */
export const sortedBy = (key: SortKey, { key: current, direction }: SortConfig): SortConfig => ({
  key,
  direction: key === current && direction === 'asc' ? 'desc' : 'asc',
});
