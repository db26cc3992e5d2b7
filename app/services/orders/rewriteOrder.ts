import { replaceOrderItems, updateOrderFields, updateOrderFulfillment } from '../../data/ordersRepo';
import type { ScopeArguments } from '../../data/scope';
import type { Id, Order, OrderFulfillment, OrderItem } from '../../data/types';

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
