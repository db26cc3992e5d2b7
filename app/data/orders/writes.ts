import { supabase } from '../../services/supabase/client';
import { dataOf, rowsOf } from '../answers';
import { resolveScope, type ScopeArguments } from '../scope';
import type { Id, Order, OrderFulfillment, OrderItem } from '../types';
import { ORDER_FULL_SELECT } from './selects';

/** The created order itself, or a record that holds it. */
export type CreatedOrderAnswer = Partial<Order> & {
  order?: Partial<Order> | null;
  /** Which try of its cart the order has taken last. */
  taken_try?: number | null;
  /** Whether others have given it lines that the cart has neither sent nor seen. */
  has_other_lines?: boolean;
};

/**
 * Creates the order of a cart; under a key that has created one, it changes that order to the new content. An order that
 * is paid or cancelled by then comes back as it is.
 */
export async function createOrderIdempotent(
  payload: object,
  idempotencyKey: string,
): Promise<CreatedOrderAnswer> {
  const parameters = { p_payload: payload, p_idempotency_key: idempotencyKey };
  return dataOf<CreatedOrderAnswer>(await supabase.rpc('create_pos_order_idempotent', parameters));
}

/**
 * Gives an order that was taken back into the cart the content of the cart. One that is paid or cancelled by then comes back
 * as it is when the cart counts its tries, and is refused otherwise.
 */
export async function rewriteOrder(
  orderId: Id,
  payload: object,
  idempotencyKey: string,
): Promise<CreatedOrderAnswer> {
  const parameters = { p_order_id: Number(orderId), p_payload: payload, p_idempotency_key: idempotencyKey };
  return dataOf<CreatedOrderAnswer>(await supabase.rpc('rewrite_pos_order', parameters));
}

type OrderTarget = ScopeArguments & { orderId: Id };

function updateOrder({ orderId, businessId, locationId }: OrderTarget, updates: Partial<Order>) {
  const scope = resolveScope({ businessId, locationId });
  const query = supabase
    .from('orders')
    .update(updates)
    .eq('id', Number(orderId))
    .eq('business_id', scope.businessId);
  return scope.locationId ? query.eq('location_id', scope.locationId) : query;
}

export async function updateOrderFields({
  updates,
  ...target
}: OrderTarget & { updates: Partial<Order> }): Promise<Order> {
  return dataOf<Order>(await updateOrder(target, updates).select().single());
}

/** Moves an order on from the status that staff saw. Null when it has another one by now; then nothing is written. */
export async function moveOrder({
  from,
  updates,
  ...target
}: OrderTarget & { from: string; updates: Partial<Order> }): Promise<Order | null> {
  const query = updateOrder(target, updates).eq('status', from);
  return dataOf<Order | null>(await query.select(ORDER_FULL_SELECT).maybeSingle());
}

/**
 * Parks the draft of a failed checkout among the saved orders. Anything but a draft stays as it is: when only the
 * answer of a checkout got lost, the order is paid.
 */
export async function abandonOrder(target: OrderTarget): Promise<Order> {
  const query = updateOrder(target, { status: 'abandoned', closed: false }).eq('status', 'draft');
  return dataOf<Order>(await query.select().single());
}

/** @public For other programs; nothing here uses it. */
export async function updateOrderFulfillment({
  fulfillmentId,
  orderId,
  updates,
}: {
  fulfillmentId?: Id | null;
  orderId?: Id | null;
  updates: Partial<OrderFulfillment>;
}): Promise<OrderFulfillment | null> {
  if (!fulfillmentId && !orderId) throw new Error('Missing fulfillmentId or orderId');
  const query = supabase.from('orderFulfillment').update(updates);
  const row = fulfillmentId ? query.eq('id', Number(fulfillmentId)) : query.eq('order_id', Number(orderId));
  return dataOf<OrderFulfillment | null>(await row.select().maybeSingle());
}

/** Replaces all lines or none, so that a failure can't leave an order empty. */
export async function replaceOrderItems(
  orderId: Id,
  items: readonly Partial<OrderItem>[] | null = [],
): Promise<OrderItem[]> {
  const parameters = { p_order_id: Number(orderId), p_items: items ?? [] };
  return rowsOf<OrderItem>(await supabase.rpc('replace_order_items', parameters));
}

/** @public For other programs; nothing here uses it. */
export async function updateOrderItemDone({
  orderItemId,
  done,
}: {
  orderItemId: Id;
  done: unknown;
}): Promise<OrderItem> {
  const query = supabase
    .from('orderItems')
    .update({ done: Boolean(done) })
    .eq('id', Number(orderItemId));
  return dataOf<OrderItem>(await query.select().single());
}

/** @public For other programs; nothing here uses it. */
export async function updateAllOrderItemsDone({
  orderId,
  done,
}: {
  orderId: Id;
  done: unknown;
}): Promise<OrderItem[]> {
  const query = supabase
    .from('orderItems')
    .update({ done: Boolean(done) })
    .eq('order_id', Number(orderId));
  return rowsOf<OrderItem>(await query.select());
}
