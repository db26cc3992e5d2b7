import type { TranslationKey } from '../../../locales/types';
import type { OrderSnapshot } from '../checkout/types';
import { isTableNumber } from './orderTypeRules';

interface Obstacle {
  title: TranslationKey;
  text: TranslationKey;
  /** The dialog in which the missing data can be entered. */
  cure?: 'customer' | 'address';
}

/** Why the order can't be charged yet; null when it can. */
export function findObstacle(order: OrderSnapshot): Obstacle | null {
  const { cartItems, orderType, selectedCustomer } = order;
  if (cartItems.length === 0) {
    return { title: 'pos.cart.emptyCartTitle', text: 'pos.cart.emptyCartPayMessage' };
  }
  if (orderType === 'dine-in' && !isTableNumber(order.tableNumber)) {
    return { title: 'pos.cart.tableRequiredTitle', text: 'pos.cart.tableRequiredMessage' };
  }
  if (orderType !== 'delivery') return null;

  const title = 'pos.cart.customerRequiredTitle';
  if (!selectedCustomer) return { title, text: 'pos.cart.customerRequiredMessage' };
  if (!selectedCustomer.phone?.trim()) {
    return { title, text: 'pos.cart.customerPhoneRequiredMessage', cure: 'customer' };
  }
  if (!order.getFulfillmentData().delivery_address) {
    return { title, text: 'pos.cart.deliveryAddressRequiredMessage', cure: 'address' };
  }
  return null;
}
