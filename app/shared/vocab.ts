import { comparable } from './fields';
export * from './formatters';
export * from './weekdays';

export const ORDER_STATUSES = Object.freeze({
  DRAFT: 'draft',
  PENDING: 'pending',
  IN_PROCESS: 'in-process',
  READY: 'ready',
  DONE: 'done',
  CANCELLED: 'cancelled',
  REFUNDED: 'refunded',
  ABANDONED: 'abandoned',
});
export type OrderStatus = (typeof ORDER_STATUSES)[keyof typeof ORDER_STATUSES];
export const ORDER_STATUS_LIST = Object.freeze(Object.values(ORDER_STATUSES));

const OLDER_ORDER_STATUSES = new Map<string, OrderStatus>([
  ['canceled', ORDER_STATUSES.CANCELLED],
  ['preparing', ORDER_STATUSES.IN_PROCESS],
]);

/**
 * An order status as rows and older clients write it; an unknown one counts as pending.
 *
 * @public For other programs; nothing here uses it.
 */
export function normalizeOrderStatus(status: unknown): OrderStatus {
  const text = comparable(status);
  const known = ORDER_STATUS_LIST.find((each) => each === text);
  return known ?? OLDER_ORDER_STATUSES.get(text) ?? ORDER_STATUSES.PENDING;
}

// Lists that rows are tested against hold plain texts: a row's status or role can be anything.
export const ACTIVE_KDS_ORDER_STATUSES: readonly string[] = Object.freeze([
  ORDER_STATUSES.PENDING,
  ORDER_STATUSES.IN_PROCESS,
  ORDER_STATUSES.READY,
]);
export const FINISHED_ORDER_STATUSES: readonly string[] = Object.freeze([
  ORDER_STATUSES.DONE,
  ORDER_STATUSES.CANCELLED,
  ORDER_STATUSES.REFUNDED,
]);
/** A saved cart never goes on as it is, but it isn't finished either. */
export const TERMINAL_ORDER_STATUSES: readonly string[] = Object.freeze([
  ...FINISHED_ORDER_STATUSES,
  ORDER_STATUSES.ABANDONED,
]);

export const PAYMENT_METHODS = Object.freeze({
  CARD: 'card',
  CARD_PRESENT: 'card-present',
  KEYED_IN: 'keyed-in',
  CASH: 'cash',
});
/** @public For other programs; nothing here uses it. */
export const PAYMENT_METHOD_LIST = Object.freeze(Object.values(PAYMENT_METHODS));

/** The card processor spells "canceled" with one l; orders have two. */
export const PAYMENT_STATUSES = Object.freeze({
  DRAFT: 'draft',
  PENDING: 'pending',
  REQUIRES_CAPTURE: 'requires_capture',
  SUCCEEDED: 'succeeded',
  DONE: 'done',
  FAILED: 'failed',
  CANCELED: 'canceled',
  PARTIALLY_REFUNDED: 'partially-refunded',
  REFUNDED: 'refunded',
});
/** @public For other programs; nothing here uses it. */
export const PAYMENT_STATUS_LIST = Object.freeze(Object.values(PAYMENT_STATUSES));

/** Payments that still pay their order, or a part of it, as the backend's `private.standing_charges` lists them. */
export const STANDING_PAYMENT_STATUSES: readonly (string | null)[] = Object.freeze([
  PAYMENT_STATUSES.REQUIRES_CAPTURE,
  PAYMENT_STATUSES.SUCCEEDED,
  'captured',
  PAYMENT_STATUSES.DONE,
  PAYMENT_STATUSES.PARTIALLY_REFUNDED,
  'partially_refunded',
]);

/** What an order says of its payment once the money is here; that of a card which is only held has yet to be taken. */
export const COLLECTED_ORDER_STATES: readonly string[] = Object.freeze([
  'paid',
  PAYMENT_STATUSES.SUCCEEDED,
  PAYMENT_STATUSES.PARTIALLY_REFUNDED,
]);

export const FULFILLMENT_TYPES = Object.freeze({
  DINE_IN: 'dine-in',
  PICKUP: 'pickup',
  TAKEOUT: 'takeout',
  DELIVERY: 'delivery',
});
/** @public For other programs; nothing here uses it. */
export const FULFILLMENT_TYPE_LIST = Object.freeze(Object.values(FULFILLMENT_TYPES));

export const STAFF_ROLES = Object.freeze({
  SUPER_ADMIN: 'super_admin',
  OWNER: 'owner',
  ADMIN: 'admin',
  MANAGER: 'manager',
  CASHIER: 'cashier',
  KITCHEN: 'kitchen',
  CHEF: 'chef',
  COOK: 'cook',
  DRIVER: 'driver',
  STAFF: 'staff',
});

const MANAGING_ROLES = [STAFF_ROLES.SUPER_ADMIN, STAFF_ROLES.OWNER, STAFF_ROLES.ADMIN, STAFF_ROLES.MANAGER];
/** @public For other programs; nothing here uses it. */
export const KDS_ALLOWED_ROLES: readonly string[] = Object.freeze([
  ...MANAGING_ROLES,
  STAFF_ROLES.KITCHEN,
  STAFF_ROLES.CHEF,
  STAFF_ROLES.COOK,
]);
export const POS_ALLOWED_ROLES: readonly string[] = Object.freeze([
  ...MANAGING_ROLES,
  STAFF_ROLES.CASHIER,
  STAFF_ROLES.STAFF,
]);
/** @public For other programs; nothing here uses it. */
export const DRIVER_ALLOWED_ROLES: readonly string[] = Object.freeze([...MANAGING_ROLES, STAFF_ROLES.DRIVER]);

/** @public For other programs; nothing here uses it. */
export const STATION_TYPES = Object.freeze({
  KITCHEN: 'kitchen',
  EXPO: 'expo',
  BAR: 'bar',
  PREP: 'prep',
  PACKAGING: 'packaging',
  LABEL_PRINT: 'label_print',
  DISPATCH_PRINT: 'dispatch_print',
});

export const DRIVER_POOL_TYPES = Object.freeze({ INTERNAL: 'internal', POOLED: 'pooled' });

/** @public For other programs; nothing here uses it. */
export const LOCATION_DRIVER_MODES = Object.freeze({
  INTERNAL_ONLY: 'internal_only',
  POOLED_ONLY: 'pooled_only',
  HYBRID_INTERNAL_FIRST: 'hybrid_internal_first',
});

export const DRIVER_COMPENSATION_TYPES = Object.freeze({
  PER_MILE: 'per_mile',
  FIXED_FEE: 'fixed_fee',
  PERCENTAGE_COMMISSION: 'percentage_commission',
  HYBRID: 'hybrid',
});

export const DRIVER_STATUSES = Object.freeze({
  OFFLINE: 'offline',
  AVAILABLE: 'available',
  ON_DELIVERY: 'on_delivery',
  ON_BREAK: 'on_break',
});

export const DELIVERY_ASSIGNMENT_STATUSES = Object.freeze({
  OFFERED: 'offered',
  ASSIGNED: 'assigned',
  ACCEPTED: 'accepted',
  PICKED_UP: 'picked_up',
  EN_ROUTE: 'en_route',
  DELIVERED: 'delivered',
  CANCELLED: 'cancelled',
});
/** A driver has them, and has not brought them yet. */
export const DELIVERIES_UNDER_WAY: readonly string[] = Object.freeze([
  DELIVERY_ASSIGNMENT_STATUSES.ASSIGNED,
  DELIVERY_ASSIGNMENT_STATUSES.ACCEPTED,
  DELIVERY_ASSIGNMENT_STATUSES.PICKED_UP,
  DELIVERY_ASSIGNMENT_STATUSES.EN_ROUTE,
  'in_transit',
]);

export const DRIVER_SHIFT_STATUSES = Object.freeze({
  OPEN: 'open',
  PENDING_SETTLEMENT: 'pending_settlement',
  SETTLED: 'settled',
});
export const UNSETTLED_SHIFT_STATUSES: readonly string[] = Object.freeze([
  DRIVER_SHIFT_STATUSES.OPEN,
  DRIVER_SHIFT_STATUSES.PENDING_SETTLEMENT,
]);

export const ITEM_TYPES = Object.freeze({
  SINGLE: 'single',
  VARIABLE: 'variable',
  VARIATION: 'variation',
  ARCHIVED_VARIATION: 'archived_variation',
});

/** @public For other programs; nothing here uses it. */
export const ADDON_KEYS = Object.freeze({
  EMAIL_BLASTS: 'email_blasts',
  LOYALTY_REWARDS: 'loyalty_rewards',
  E_REPUTATION: 'e_reputation',
  PAID_ADS: 'paid_ads',
  SOCIAL_MEDIA: 'social_media',
});
