import { fetchOrderById } from '../../data/orders/reads';
import { rewriteOrder } from '../../data/orders/writes';
import type { Id, IsoTime } from '../../data/types';
import { translate } from '../../i18n/translate';
import { toCents } from '../../shared/formatters';
import { type NumberLike, readCents } from '../../shared/numbers';
import type { ToppingLookup } from '../../store/cart/types';
import { generateIdempotencyKey } from '../checkout/keys';
import { type OrderFees, toContact } from '../checkout/placing/payload';
import { getActiveRestaurantId, getBusinessId } from '../getBusinessId';
import { buildOrderItemsRows, type LineTotal, type PricedCartLine } from './itemRows';
import { transformOrder } from './transformOrder';
import type { OrderView } from './types';

/** Dollars. */
export interface RestoredOrderTotals {
  subTotal?: NumberLike;
  tax?: NumberLike;
  /** Not read: the backend adds up what the order comes to. */
  total?: NumberLike;
}

/** What is left out stays as the order has it. */
export interface RestoredOrderOptions extends OrderFees {
  /** Dollars, unlike the other fees. */
  serviceFee?: NumberLike;
  fulfillmentType?: string | null;
  instructions?: string | null;
  customerId?: Id | null;
  customer?: { id?: Id | null; name?: string | null; email?: string | null; phone?: string | null } | null;
  deliveryAddress?: string | null;
  /** When the customer wants the order; null for as soon as possible. */
  scheduledTime?: IsoTime | null;
  targetStatus?: string | null;
}

// Fields without a value are left out of the request; null is a value.
const centsIfGiven = (value: NumberLike) => (value == null ? undefined : readCents(value));
const textOrNullIfGiven = (text: string | null | undefined) =>
  text === undefined ? undefined : text || null;

function toTable(text: NumberLike): number | null {
  const table = Number.parseInt(String(text), 10);
  return Number.isNaN(table) ? null : table;
}

function toContent(totals: RestoredOrderTotals, tableNumber: NumberLike, options: RestoredOrderOptions) {
  const { customer } = options;
  const customerId = options.customerId ?? customer?.id;
  return {
    salesTax: toCents(totals.tax),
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
    customer: toContact(customer) ?? undefined,
    delivery_address: textOrNullIfGiven(options.deliveryAddress),
    delivery_fee: centsIfGiven(options.deliveryFeeCents),
    scheduled_time: textOrNullIfGiven(options.scheduledTime),
    status: options.targetStatus || undefined,
    table_number: tableNumber ? toTable(tableNumber) : undefined,
  };
}

/**
 * Gives a parked order what the cart holds now, before it is paid or its payment is put off.
 *
 * @public For other programs; nothing here uses it.
 */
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
  const content = {
    business_id: businessId,
    location_id: locationId,
    ...toContent(totals, tableNumber, options),
    items: buildOrderItemsRows(orderId, lines, lineTotal, findOption),
  };
  await rewriteOrder(orderId, content, generateIdempotencyKey('rewrite'));
  return transformOrder(await fetchOrderById(orderId, businessId));
}
