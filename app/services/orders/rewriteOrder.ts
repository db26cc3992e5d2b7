import {
  fetchOrderById,
  replaceOrderItems,
  updateOrderFields,
  updateOrderFulfillment,
} from '../../data/ordersRepo';
import type { ScopeArguments } from '../../data/scope';
import type { Id, IsoTime, Order, OrderFulfillment, OrderItem } from '../../data/types';
import { translate } from '../../i18n/translate';
import { toCents } from '../../shared/formatters';
import { type NumberLike, readCents } from '../../shared/numbers';
import type { ToppingLookup } from '../../store/cart/types';
import { getActiveRestaurantId, getBusinessId } from '../getBusinessId';
import { buildOrderItemsRows, type LineTotal, type PricedCartLine } from './lines';
import { transformOrder } from './transformOrder';
import type { OrderView } from './types';

interface OrderContent {
  lines: readonly Partial<OrderItem>[];
  fulfillment?: Partial<OrderFulfillment> | null;
  fields: Partial<Order>;
}

/** Gives an order that was taken back the content of the cart. After a failure it can be repeated as a whole. */
export async function rewriteOrder(
  target: ScopeArguments & { orderId: Id },
  { lines, fulfillment, fields }: OrderContent,
): Promise<void> {
  // First, since the backend refuses them for a paid order.
  await replaceOrderItems(target.orderId, lines);
  // An order must not be paid or parked with a former address or fee.
  if (fulfillment) await updateOrderFulfillment({ orderId: target.orderId, updates: fulfillment });
  // Last, since this is the change that makes other tablets read the order.
  await updateOrderFields({ ...target, updates: fields });
}

/** Dollars. */
export interface RestoredOrderTotals {
  subTotal?: NumberLike;
  tax?: NumberLike;
  total?: NumberLike;
}

/** What is left out stays as the order has it. */
export interface RestoredOrderOptions {
  /** Dollars, unlike the other fees. */
  serviceFee?: NumberLike;
  processingFeeCents?: NumberLike;
  processingFeePayer?: string | null;
  serviceFeePayer?: string | null;
  restaurantFeeCents?: NumberLike;
  customerServiceFeeCents?: NumberLike;
  platformFeeCents?: NumberLike;
  fulfillmentType?: string | null;
  instructions?: string | null;
  customerId?: Id | null;
  customer?: { id?: Id | null; name?: string | null; email?: string | null; phone?: string | null } | null;
  deliveryAddress?: string | null;
  deliveryFeeCents?: NumberLike;
  /** When the customer wants the order; null for as soon as possible. */
  scheduledTime?: IsoTime | null;
  targetStatus?: string | null;
}

// Fields without a value are left out of the request; null is a value.
const centsIfGiven = (value: NumberLike) => (value == null ? undefined : readCents(value));
const textOrNullIfGiven = (text: string | null | undefined) =>
  text === undefined ? undefined : text || null;

function toOrderFields(
  totals: RestoredOrderTotals,
  tableNumber: NumberLike,
  options: RestoredOrderOptions,
): Partial<Order> {
  const customerId = options.customerId ?? options.customer?.id;
  return {
    subTotal: toCents(totals.subTotal),
    salesTax: toCents(totals.tax),
    total: toCents(totals.total),
    serviceFee: options.serviceFee == null ? undefined : toCents(options.serviceFee),
    processing_fee_cents: centsIfGiven(options.processingFeeCents),
    processing_fee_payer: options.processingFeePayer || undefined,
    service_fee_payer: options.serviceFeePayer || undefined,
    restaurant_fee_cents: centsIfGiven(options.restaurantFeeCents),
    customer_service_fee_cents: centsIfGiven(options.customerServiceFeeCents),
    platform_fee_cents: centsIfGiven(options.platformFeeCents),
    fulfillment_type: options.fulfillmentType?.toLowerCase() || undefined,
    instructions: textOrNullIfGiven(options.instructions),
    customer_id: customerId ? Number(customerId) : undefined,
    delivery_address: textOrNullIfGiven(options.deliveryAddress),
    delivery_fee: centsIfGiven(options.deliveryFeeCents),
    scheduled_time: textOrNullIfGiven(options.scheduledTime),
    status: options.targetStatus || undefined,
    closed: options.targetStatus ? false : undefined,
    table_number: tableNumber ? Number.parseInt(String(tableNumber), 10) || null : undefined,
  };
}

function toFulfillmentFields(options: RestoredOrderOptions): Partial<OrderFulfillment> | null {
  const { fulfillmentType, deliveryAddress, customer, scheduledTime } = options;
  if (!fulfillmentType && !customer && deliveryAddress === undefined && scheduledTime === undefined)
    return null;
  return {
    method: fulfillmentType?.toLowerCase() || undefined,
    address: textOrNullIfGiven(deliveryAddress),
    fee: centsIfGiven(options.deliveryFeeCents),
    instructions: textOrNullIfGiven(options.instructions),
    fulfillmentTime: textOrNullIfGiven(scheduledTime),
    contact: customer
      ? { name: customer.name || null, email: customer.email || null, phone: customer.phone || null }
      : undefined,
  };
}

/** Gives a parked order what the cart holds now, before it is paid or its payment is put off. */
export async function finalizeRestoredOrderBeforePayment(
  orderId: Id,
  lines: readonly PricedCartLine[] | null | undefined,
  totals: RestoredOrderTotals,
  lineTotal?: LineTotal | null,
  findOption?: ToppingLookup | null,
  tableNumber: NumberLike = null,
  options: RestoredOrderOptions = {},
): Promise<OrderView | null> {
  if (!lines?.length) throw new Error(translate('common.errors.emptyCartFinalize'));
  const [businessId, locationId] = await Promise.all([getBusinessId(), getActiveRestaurantId()]);
  await rewriteOrder(
    { orderId, businessId, locationId },
    {
      lines: buildOrderItemsRows(orderId, lines, lineTotal, findOption),
      fulfillment: toFulfillmentFields(options),
      fields: toOrderFields(totals, tableNumber, options),
    },
  );
  return transformOrder(await fetchOrderById(orderId, businessId));
}
