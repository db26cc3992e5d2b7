import type { Id } from '../../data/types';
import { normalizeCartItemsForOrder } from '../orders/lines';
import { isPaid } from '../orders/statusRules';
import { orderService, type OrderView, type RestoredOrderOptions } from '../OrderService';
import { payExistingOrder } from '../PaymentOrchestrator';
import { isNetworkError } from '../supabase/client';
import type { OrderSnapshot } from './flow';
import { feePayersOf, scheduledTimeOf } from './payload';
import type { Sale } from './tenders';

/** Gives the order that was taken back what the cart holds now; `total` in dollars. */
export function rewriteRestoredOrder(
  orderId: Id,
  order: OrderSnapshot,
  total: number,
  options: RestoredOrderOptions,
): Promise<OrderView | null> {
  const { cartItems, subTotal, tax, selectedCustomer } = order;
  const delivery = order.getFulfillmentData();
  return orderService.finalizeRestoredOrderBeforePayment(
    orderId,
    cartItems,
    { subTotal, tax, total },
    order.getLineTotal,
    order.getToppingById,
    delivery.table_number,
    {
      ...options,
      ...feePayersOf(order),
      restaurantFeeCents: 0,
      platformFeeCents: 0,
      fulfillmentType: delivery.fulfillment_type || 'pickup',
      instructions: delivery.instructions,
      deliveryAddress: delivery.delivery_address,
      deliveryFeeCents: delivery.delivery_fee_cents,
      scheduledTime: scheduledTimeOf(delivery),
      customer: selectedCustomer,
      customerId: selectedCustomer?.id ?? null,
    },
  );
}

/** The order as the cart has it now, or, where an earlier try has paid it and only the answer got lost, as it is. */
async function rewriteUnlessPaid(orderId: Id, order: OrderSnapshot, sale: Sale): Promise<OrderView | null> {
  const { customerServiceFeeCents, processingFeeCents, totalCents } = sale;
  try {
    return await rewriteRestoredOrder(orderId, order, totalCents / 100, {
      serviceFee: customerServiceFeeCents / 100,
      customerServiceFeeCents,
      processingFeeCents,
      targetStatus: null,
    });
  } catch (error) {
    const stored = isNetworkError(error) ? null : await orderService.getOrderById(orderId);
    if (stored && isPaid(stored)) return stored;
    throw error;
  }
}

const unanswered = new Set<string>();

/** Whether a payment of the order got no answer yet. Until it has one, no copy of the order may wait in the outbox. */
export const mayBePaid = (orderId: Id | null): boolean => unanswered.has(String(orderId));

/** Changes the order that was taken back and pays it. Repeated under its key, it gets the answer of the first time. */
export async function payRestoredOrder(orderId: Id, order: OrderSnapshot, sale: Sale, key: string) {
  const { payments, cashPayments, tipCents, customerServiceFeeCents, processingFeeCents } = sale;
  const stored = await rewriteUnlessPaid(orderId, order, sale);
  unanswered.add(String(orderId));
  try {
    const result = await payExistingOrder({
      order: stored ?? { id: Number(orderId) },
      items: normalizeCartItemsForOrder(order.cartItems, order.getToppingById),
      payments,
      cashPayments,
      ...(payments.length > 0 && { serviceFeeCents: customerServiceFeeCents, processingFeeCents }),
      ...(tipCents > 0 && { tipCents }),
      businessId: order.activeRestaurant?.business_id,
      locationId: order.getActiveRestaurantId(),
      idempotencyKey: `pay_order_${orderId}_${key}`,
    });
    unanswered.delete(String(orderId));
    return result.order;
  } catch (error) {
    if (!isNetworkError(error)) unanswered.delete(String(orderId));
    throw error;
  }
}
