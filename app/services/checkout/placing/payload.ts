import type { Id, IsoTime } from '../../../data/types';
import { type NumberLike, readNumber, readWhole } from '../../../shared/numbers';
import { handoverOf } from '../../../store/cart/handover';
import { isTableNumber } from '../../../store/cart/orderType';
import type { Handover } from '../../../store/cart/types';
import { getCurrentTenantScope } from '../../../utils/authStorage';
import { type OrderableLine, serializeOrderItemsCents } from '../../orders/lines';
import type { OrderAddress, OrderContact, PosOrderPayload } from '../types';
import type { CartOrder } from './cartOrder';

/** What is charged for besides the dishes, in cents, and who bears it. */
export interface OrderFees {
  processingFeeCents?: NumberLike;
  processingFeePayer?: string | null;
  serviceFeePayer?: string | null;
  restaurantFeeCents?: NumberLike;
  /** The service fee without this one. */
  customerServiceFeeCents?: NumberLike;
  platformFeeCents?: NumberLike;
  deliveryFeeCents?: NumberLike;
}

/** What a new order is made of; amounts in cents. */
export interface PosOrderInput extends OrderFees {
  businessId?: Id | null;
  locationId?: Id | null;
  status?: string | null;
  fulfillmentType?: string | null;
  paymentMethod?: string | null;
  items?: readonly OrderableLine[] | null;
  /** A fraction. */
  taxRate?: NumberLike;
  subTotalCents?: NumberLike;
  salesTaxCents?: NumberLike;
  serviceFeeCents?: NumberLike;
  discountCents?: NumberLike;
  tipCents?: NumberLike;
  totalCents?: NumberLike;
  tableNumber?: NumberLike;
  instructions?: string | null;
  deliveryAddress?: OrderAddress;
  scheduledTime?: IsoTime | null;
  customer?: (Partial<OrderContact> & { id?: Id | null }) | null;
  customerId?: Id | null;
  coupon?: unknown;
}

export const toContact = (customer: PosOrderInput['customer']): OrderContact | null =>
  customer
    ? { name: customer.name || null, email: customer.email || null, phone: customer.phone || null }
    : null;

export function buildPosOrderPayload(input: PosOrderInput): PosOrderPayload {
  const scope = getCurrentTenantScope();
  const businessId = Number(input.businessId ?? scope.businessId);
  const locationId = Number(input.locationId ?? scope.locationId);
  if (!businessId || !locationId) {
    throw new Error('Active business_id and location_id are required to create an order.');
  }
  const fulfillmentType = input.fulfillmentType || 'pickup';
  const deliveryFee = readWhole(input.deliveryFeeCents);
  const tip = readWhole(input.tipCents);
  const contact = toContact(input.customer);
  const address = input.deliveryAddress || null;
  const instructions = input.instructions || null;
  const time = input.scheduledTime || null;
  return {
    business_id: businessId,
    location_id: locationId,
    status: input.status || 'draft',
    source: 'pos',
    fulfillment_type: fulfillmentType,
    payment_method: input.paymentMethod || 'cash',
    subTotal: readWhole(input.subTotalCents),
    salesTax: readWhole(input.salesTaxCents),
    serviceFee: readWhole(input.serviceFeeCents),
    processing_fee_cents: readWhole(input.processingFeeCents),
    processing_fee_payer: input.processingFeePayer || 'merchant',
    service_fee_payer: input.serviceFeePayer || 'customer',
    restaurant_fee_cents: readWhole(input.restaurantFeeCents),
    customer_service_fee_cents: readWhole(input.customerServiceFeeCents ?? input.serviceFeeCents),
    platform_fee_cents: readWhole(input.platformFeeCents),
    delivery_fee: deliveryFee,
    discount: readWhole(input.discountCents),
    tip,
    total: readWhole(input.totalCents),
    // The backend refuses an order with any other table, and by then it may be long paid.
    table_number: isTableNumber(input.tableNumber) ? Number(input.tableNumber) : null,
    instructions,
    delivery_address: address,
    scheduled_time: time,
    customer_id: readNumber(input.customerId ?? input.customer?.id) || null,
    customer: contact,
    coupon: input.coupon ?? null,
    items: serializeOrderItemsCents(input.items ?? [], input.taxRate),
    fulfillment: {
      method: fulfillmentType,
      address,
      contact,
      instructions,
      fee: deliveryFee,
      tip,
      status: 'pending',
      settings: {},
      fulfillmentTime: time,
    },
  };
}

/** What is sent of the way to the guest. */
export const sentHandover = (order: Omit<PosOrderPayload, 'status'>): Handover =>
  handoverOf({
    fulfillmentType: order.fulfillment_type,
    customerId: order.customer_id,
    deliveryAddress: order.delivery_address,
    tableNumber: order.table_number,
    fulfillmentTime: order.scheduled_time,
    deliveryInstructions: order.instructions,
  });

/** The order that a cart makes, as the backend takes it; that of the active location unless told otherwise. */
export const toOrderPayload = (
  { customer, ...order }: CartOrder,
  status: 'abandoned' | 'pending' | 'draft',
  more: PosOrderInput = {},
) =>
  buildPosOrderPayload({
    ...order,
    fulfillmentType: order.fulfillmentType.toLowerCase(),
    instructions: order.deliveryInstructions,
    deliveryAddress: order.address || customer?.defaultAddress || customer?.addresses?.[0],
    // The cart keeps a chosen time when the customer wants the order at once after all.
    scheduledTime: order.orderTiming === 'asap' ? null : order.fulfillmentTime,
    customer,
    status,
    ...more,
  });
