import type { Id } from '../../app/data/types';
import { buildPosOrderPayload, type PosOrderInput } from '../../app/services/checkout/payload';
import { rewriteOrder } from '../../app/services/orders/rewriteOrder';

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
