import type { Order, OrderFulfillment, OrderItem } from '../../app/data/types';
import { readStoredModifiers } from '../../app/shared/orderOptions';
import { toTopping } from '../../app/store/cart/reorder';
import type { SavedOrder, SavedOrderItem } from './types';

const toDollars = (cents: number | null | undefined): number => (cents ?? 0) / 100;

function toItem(line: OrderItem): SavedOrderItem {
  const { item, item_id: productId } = line;
  const name = line.name || item?.name || 'Menu Item';
  const price = line.price ?? 0;
  const instructions = line.instructions ?? '';
  const options = readStoredModifiers(line.modifiers);
  const optionCents = options.reduce((sum, option) => sum + option.price_cents * option.quantity, 0);
  return {
    id: line.id,
    item_id: productId,
    productId,
    name,
    productName: name,
    quantity: line.quantity || 1,
    price,
    unitPrice: toDollars(price),
    _amountsInCents: true,
    subTotal: line.subTotal ?? 0,
    total: line.total ?? 0,
    modifiers: line.modifiers ?? [],
    toppings: options.map(toTopping),
    instructions,
    specialInstructions: instructions,
    item: item ?? null,
    product: {
      id: productId,
      name,
      // The cart adds the options again.
      price: toDollars(item?.price ?? Math.max(0, price - optionCents)),
      image_url: item?.imgs?.[0] ?? null,
    },
  };
}

/** A saved order as its list and the cart read it. */
export function transformOrder(order: Order): SavedOrder;
export function transformOrder(order: Order | null | undefined): SavedOrder | null;
export function transformOrder(order: Order | null | undefined): SavedOrder | null {
  if (!order) return null;
  const fulfillment: Partial<OrderFulfillment> = [order.orderFulfillment ?? {}].flat()[0] ?? {};
  const type = order.fulfillment_type || fulfillment.method || 'pickup';
  const tableNumber = order.table_number ?? '';
  return {
    id: order.id,
    orderNumber: order.number ?? order.id,
    businessId: order.business_id,
    locationId: order.location_id,
    status: order.status,
    closed: order.closed,
    type,
    fulfillmentType: type,
    fulfillment_type: type,
    tableNumber,
    table_number: tableNumber,
    customer: order.customer ?? null,
    customerId: order.customer_id,
    deliveryAddress: fulfillment.address || order.delivery_address || null,
    deliveryInstructions: order.instructions || fulfillment.instructions || '',
    fulfillmentTime: fulfillment.fulfillmentTime ?? null,
    items: (order.orderItems ?? []).map(toItem),
    totals: {
      subTotal: toDollars(order.subTotal),
      tax: toDollars(order.salesTax),
      deliveryFee: toDollars(fulfillment.fee),
      serviceFee: toDollars(order.serviceFee),
      tip: toDollars(order.tip),
      total: toDollars(order.total),
    },
    createdAt: order.created_at,
    updatedAt: order.updated_at,
  };
}
