import type { OrderSnapshot } from '../../../app/services/checkout/flow';
import { isTableNumber } from '../../../app/store/cart/orderType';
import type { TranslationKey } from '../../../locales/types';

/** Where the missing data can be entered. */
export type Cure = 'table' | 'customer' | 'address' | 'time';

export interface Obstacle {
  title: TranslationKey;
  text: TranslationKey;
  cure?: Cure;
}

/** A table that orders can't store. */
export const findTableObstacle = ({ orderType, tableNumber }: OrderSnapshot): Obstacle | null =>
  orderType === 'dine-in' && !isTableNumber(tableNumber)
    ? { title: 'pos.cart.tableRequiredTitle', text: 'pos.cart.tableRequiredMessage', cure: 'table' }
    : null;

/** Why the order can't be charged yet; null when it can. */
export function findObstacle(order: OrderSnapshot): Obstacle | null {
  const { cartItems, orderType, selectedCustomer } = order;
  if (cartItems.length === 0) {
    return { title: 'pos.cart.emptyCartTitle', text: 'pos.cart.emptyCartPayMessage' };
  }
  if (orderType !== 'delivery') return findTableObstacle(order);

  const title = 'pos.cart.customerRequiredTitle';
  if (!selectedCustomer) return { title, text: 'pos.cart.customerRequiredMessage' };
  if (!selectedCustomer.phone?.trim()) {
    return { title, text: 'pos.cart.customerPhoneRequiredMessage', cure: 'customer' };
  }
  const { delivery_address: address, orderTiming, fulfillmentTime } = order.getFulfillmentData();
  if (!address) {
    return { title, text: 'pos.cart.deliveryAddressRequiredMessage', cure: 'address' };
  }
  // The kitchen would begin at once.
  if (orderTiming === 'later' && !fulfillmentTime) {
    return { title: 'pos.fulfillmentTime.title', text: 'cart.timeRequired', cure: 'time' };
  }
  return null;
}
