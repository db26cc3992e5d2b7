import { keepAddress } from '../../../store/cart/deliveryAddress';
import { toCartOrderType } from '../../../store/cart/orderType';
import type { CartState } from '../../../store/cart/store';
import type { CartCustomer, HandoverFact } from '../../../store/cart/types';
import type { OrderView } from '../../orders/types';

/** Guests of the web shop may have left no more than a name and a phone. */
export function customerOf(order: OrderView): CartCustomer | null {
  const { customerId, isWalkInCustomer, customerName, customerPhone: phone, customerEmail: email } = order;
  if (!customerId && isWalkInCustomer && !phone) return null;
  return {
    ...(customerId && { id: customerId }),
    name: isWalkInCustomer ? null : customerName,
    phone,
    email,
  };
}

/** The given facts of an order as the cart keeps them. */
export function settingsOf(order: OrderView, isWanted: (fact: HandoverFact) => boolean): Partial<CartState> {
  const { fulfillmentTime, deliveryAddress } = order;
  const customer = customerOf(order);
  return {
    ...(isWanted('type') && { orderType: toCartOrderType(order.fulfillmentType) }),
    ...(isWanted('address') && { selectedCustomer: customer && keepAddress(customer, deliveryAddress) }),
    ...(isWanted('table') && { tableNumber: String(order.tableNumber) }),
    ...(isWanted('time') && { orderTiming: fulfillmentTime ? 'later' : 'asap', fulfillmentTime }),
    ...(isWanted('note') && { deliveryInstructions: order.deliveryInstructions ?? '' }),
  };
}
