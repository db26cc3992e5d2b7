import type { Id } from '../../app/data/types';
import { buildPosOrderPayload, type PosOrderInput } from '../../app/services/checkout/payload';
import { rewriteOrder } from '../../app/services/orders/rewriteOrder';
import { toCents } from '../../app/shared/formatters';
import type { SavedOrderPayload } from './types';

/** The order that a cart makes, whatever is to become of it. */
export function readPayload(payload: SavedOrderPayload) {
  const { totals } = payload;
  const customer = payload.customer ?? payload.customerData ?? null;
  const type = payload.type || payload.fulfillment_type || payload.fulfillmentType || 'pickup';
  const cents = (name: 'subTotal' | 'tax' | 'serviceFee' | 'discount' | 'tip' | 'total') =>
    toCents(totals?.[name] ?? payload[name] ?? 0);
  return {
    fulfillmentType: type.toLowerCase(),
    items: payload.items ?? [],
    taxRate: payload.taxRate ?? 0,
    subTotalCents: cents('subTotal'),
    salesTaxCents: cents('tax'),
    deliveryFeeCents: toCents(totals?.deliveryFee ?? payload.delivery_fee ?? payload.deliveryFee ?? 0),
    serviceFeeCents: cents('serviceFee'),
    discountCents: cents('discount'),
    tipCents: cents('tip'),
    totalCents: cents('total'),
    tableNumber: payload.table_number ?? payload.tableNumber ?? null,
    instructions: payload.deliveryInstructions || payload.instructions || null,
    deliveryAddress:
      payload.delivery_address ||
      payload.address ||
      customer?.defaultAddress ||
      customer?.addresses?.[0] ||
      null,
    // The cart keeps a chosen time when the customer wants the order at once after all.
    scheduledTime: (payload.orderTiming !== 'asap' && payload.fulfillmentTime) || null,
    customer,
    customerId: payload.customerId ?? customer?.id ?? null,
  } satisfies PosOrderInput;
}

/** Gives a saved order the content of the cart. */
export function rewriteSavedOrder(orderId: Id, cart: PosOrderInput): Promise<void> {
  const { items, fulfillment: sent, ...order } = buildPosOrderPayload(cart);
  const { business_id: businessId, location_id: locationId } = order;
  const { subTotal, salesTax, serviceFee, delivery_fee, discount, tip, total } = order;
  const { fulfillment_type, table_number, customer_id, delivery_address, instructions, scheduled_time } =
    order;
  const { method, address, fee, fulfillmentTime, contact } = sent;
  return rewriteOrder(
    { orderId, businessId, locationId },
    {
      lines: items.map((line) => ({ order_id: Number(orderId), ...line })),
      fulfillment: { method, address, fee, instructions, fulfillmentTime, ...(contact && { contact }) },
      fields: {
        ...{ subTotal, salesTax, serviceFee, delivery_fee, discount, tip, total },
        ...{ fulfillment_type, table_number, customer_id, delivery_address, instructions, scheduled_time },
      },
    },
  );
}
