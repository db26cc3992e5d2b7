import { replaceOrderItems, updateOrderFields, updateOrderFulfillment } from '../../app/data/orders/writes';
import type { Id } from '../../app/data/types';
import { buildPosOrderPayload, type PosOrderInput } from '../../app/services/checkout/payload';

/** Gives a saved order the content of the cart. Its lines come first: the backend refuses them for a paid order. */
export async function rewriteOrder(orderId: Id, cart: PosOrderInput): Promise<void> {
  const {
    items,
    fulfillment,
    business_id: businessId,
    location_id: locationId,
    ...order
  } = buildPosOrderPayload(cart);
  const { subTotal, salesTax, serviceFee, delivery_fee, discount, tip, total } = order;
  const { fulfillment_type, table_number, customer_id, delivery_address, instructions, scheduled_time } =
    order;
  const lines = items.map((line) => ({ ...line, order_id: Number(orderId) }));
  await replaceOrderItems(orderId, lines);
  await updateOrderFields({
    orderId,
    businessId,
    locationId,
    updates: {
      ...{ subTotal, salesTax, serviceFee, delivery_fee, discount, tip, total },
      ...{ fulfillment_type, table_number, customer_id, delivery_address, instructions, scheduled_time },
    },
  });

  const { method, address, fee, fulfillmentTime, contact } = fulfillment;
  const updates = { method, address, fee, instructions, fulfillmentTime, ...(contact && { contact }) };
  await updateOrderFulfillment({ orderId, updates }).catch(() => {});
}
