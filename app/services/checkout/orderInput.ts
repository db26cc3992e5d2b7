import type { SavedOrderPayload } from '../../../services/SavedService';
import { toCents } from '../../shared/formatters';
import type { PosOrderInput } from '../PaymentOrchestrator';
import { normalizeCartItemsForOrder, serializeSavedItems } from './cartLines';
import type { FulfillmentData, OrderSnapshot } from './flow';

/** A chosen time counts only while the guest wants the order later. */
export const scheduledTimeOf = ({ orderTiming, fulfillmentTime }: FulfillmentData) =>
  (orderTiming === 'later' && fulfillmentTime) || null;

export const feePayersOf = ({ feeConfig }: OrderSnapshot) => ({
  processingFeePayer: feeConfig?.processing_fee_payer || 'merchant',
  serviceFeePayer: feeConfig?.service_fee_payer || 'customer',
});

/** The order as the backend creates it. */
export function toOrderInput(order: OrderSnapshot) {
  const delivery = order.getFulfillmentData();
  const serviceFeeCents = toCents(order.serviceFee);
  return {
    businessId: order.activeRestaurant?.business_id,
    locationId: order.getActiveRestaurantId(),
    fulfillmentType: delivery.fulfillment_type || 'pickup',
    paymentMethod: 'cash',
    items: normalizeCartItemsForOrder(order.cartItems, order.getToppingById),
    subTotalCents: toCents(order.subTotal),
    salesTaxCents: toCents(order.tax),
    deliveryFeeCents: toCents(delivery.delivery_fee),
    serviceFeeCents,
    customerServiceFeeCents: serviceFeeCents,
    ...feePayersOf(order),
    restaurantFeeCents: 0,
    platformFeeCents: 0,
    totalCents: toCents(order.total),
    tableNumber: delivery.table_number,
    instructions: delivery.instructions,
    deliveryAddress: delivery.delivery_address,
    scheduledTime: scheduledTimeOf(delivery),
    customer: order.selectedCustomer,
    customerId: order.selectedCustomer?.id,
    taxRate: order.taxRate,
  } satisfies PosOrderInput;
}

/** The order as the saved-orders service takes it; amounts in dollars. */
export function toSavedOrder(order: OrderSnapshot, status: 'abandoned' | 'pending') {
  const delivery = order.getFulfillmentData();
  const { subTotal, tax, serviceFee, total } = order;
  return {
    locationId: order.getActiveRestaurantId(),
    customerId: order.selectedCustomer?.id ?? null,
    customer: order.selectedCustomer,
    ...delivery,
    items: serializeSavedItems(order.cartItems, order.getToppingById, order.getLineTotal),
    totals: { subTotal, tax, deliveryFee: delivery.delivery_fee, serviceFee, discount: 0, total },
    status,
    ...(status === 'pending' && { payLater: true }),
    taxRate: order.taxRate,
  } satisfies SavedOrderPayload & { [field: string]: unknown };
}
