import type { PosOrderInput } from '../../app/services/checkout/placing/payload';
import { toCents } from '../../app/shared/formatters';
import type { SavedOrderPayload } from './types';

/** An order that is to be saved, whichever names and amounts its program uses. */
export function readPayload(payload: SavedOrderPayload): PosOrderInput {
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
  };
}
