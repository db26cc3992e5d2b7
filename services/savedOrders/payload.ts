import { buildPosOrderPayload, type PosOrderInput } from '../../app/services/checkout/payload';
import { toCents } from '../../app/shared/formatters';
import type { SavedOrderPayload } from './types';

function readPayload(payload: SavedOrderPayload) {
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

/** The order that a cart makes, as the backend takes it; that of the active location unless told otherwise. */
export const toOrderPayload = (
  payload: SavedOrderPayload,
  status: 'abandoned' | 'pending' | 'draft',
  more: PosOrderInput = {},
) =>
  buildPosOrderPayload({
    ...readPayload(payload),
    paymentMethod: (status === 'abandoned' && payload.paymentMethod) || 'cash',
    status,
    ...more,
  });
