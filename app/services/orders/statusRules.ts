import {
  COLLECTED_ORDER_STATES,
  ORDER_STATUSES,
  PAYMENT_STATUSES,
  TERMINAL_ORDER_STATUSES,
} from '../../shared/vocab';

/** @public Named here for other programs. */
export { ORDER_STATUSES };

/** @public For other programs; nothing here uses it. */
export const ORDER_SOURCES = Object.freeze({ DINE_IN: 'dine-in', DELIVERY: 'delivery', PICKUP: 'Pickup' });

/** @public For other programs; nothing here uses it. */
export const STATUS_LABELS = Object.freeze({
  draft: 'Draft',
  abandoned: 'Abandoned',
  pending: 'Pending',
  preparing: 'Preparing',
  ready: 'Ready',
  completed: 'Completed',
  cancelled: 'Cancelled',
  refunded: 'Refunded',
});

export const STATUS_COLORS = Object.freeze({
  draft: '#9CA3AF',
  abandoned: '#9CA3AF',
  pending: '#F59E0B',
  preparing: '#3B82F6',
  ready: '#10B981',
  completed: '#6B7280',
  cancelled: '#EF4444',
  refunded: '#8B5CF6',
});

export const TERMINAL_STATUSES = TERMINAL_ORDER_STATUSES;

/** No driver can be sent out with such an order, or taken off it. */
export const NON_DISPATCHABLE_STATUSES: readonly string[] = Object.freeze([
  ...TERMINAL_STATUSES,
  ORDER_STATUSES.DRAFT,
]);

/** The backend's statuses are shown as they are. */
export const DB_TO_UI_STATUS_MAP: Readonly<Partial<Record<string, string>>> = Object.freeze(
  Object.fromEntries(Object.values(ORDER_STATUSES).map((status) => [status, status])),
);

/** The next statuses that staff may choose. Refunds have a way of their own. */
export const STATUS_TRANSITIONS: Readonly<Partial<Record<string, readonly string[]>>> = Object.freeze({
  draft: ['pending', 'abandoned', 'cancelled'],
  abandoned: ['pending', 'cancelled'],
  pending: ['in-process', 'ready', 'cancelled'],
  'in-process': ['ready', 'cancelled'],
  ready: ['done', 'cancelled'],
  done: [],
  cancelled: [],
  refunded: [],
});

export const isTerminalStatus = (status: string): boolean => TERMINAL_STATUSES.includes(status);

export const getAvailableStatuses = (status: string): readonly string[] => STATUS_TRANSITIONS[status] ?? [];

/** @public For other programs; nothing here uses it. */
export const canTransitionTo = (from: string, to: string): boolean => getAvailableStatuses(from).includes(to);

export function canCancelOrRefund(order: { status: string } | null | undefined): boolean {
  return order != null && (order.status === ORDER_STATUSES.DONE || !isTerminalStatus(order.status));
}

/**
 * An order that was never placed goes without a question.
 *
 * @public For other programs; nothing here uses it.
 */
export const requiresCancellationConfirmation = (status: string): boolean =>
  status !== ORDER_STATUSES.ABANDONED && status !== ORDER_STATUSES.DRAFT;

/** Drafts and parked carts are no sales, so they never stand among the live orders. */
export const isNotYetSold = (status: unknown): boolean =>
  status === ORDER_STATUSES.DRAFT || status === ORDER_STATUSES.ABANDONED;

const PAID = [...COLLECTED_ORDER_STATES, PAYMENT_STATUSES.REQUIRES_CAPTURE];

/** A held card payment counts: asking for the money again would charge twice. */
export const isPaid = ({ paymentStatus }: { paymentStatus: string }): boolean => PAID.includes(paymentStatus);

/** Its money went back, or will never come. */
export const isCancelled = ({ status }: { status: string }): boolean =>
  status === ORDER_STATUSES.CANCELLED || status === ORDER_STATUSES.REFUNDED;

/**
 * Its money is still to be collected, here and now. That the kitchen is done with it changes nothing about that, nor that
 * it was filed away: paid, it is open again. Only both together complete an order.
 */
export const isPayable = (order: { status: string; closed: boolean; paymentStatus: string }): boolean =>
  !isPaid(order) &&
  !isCancelled(order) &&
  order.status !== ORDER_STATUSES.ABANDONED &&
  !(order.closed && order.status === ORDER_STATUSES.DONE);

/** Before one of these the kitchen hasn't looked at the order, so no driver can take it. */
export const KITCHEN_STARTED_STATUSES: readonly string[] = ['in-process', 'preparing', 'ready'];

export const hasKitchenStarted = (status: string | null | undefined): boolean =>
  KITCHEN_STARTED_STATUSES.includes(status?.toLowerCase() ?? '');
