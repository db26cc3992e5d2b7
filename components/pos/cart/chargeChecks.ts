import type { CartOrder } from '../../../app/services/checkout/placing/cartOrder';
import { isTableNumber } from '../../../app/store/cart/orderType';
import { useOrderStore } from '../../../app/store/useOrderStore';
import type { TranslationKey } from '../../../locales/types';

/** Where the missing data can be entered. */
export type Cure = 'table' | 'customer' | 'address' | 'time';

export interface Obstacle {
  title: TranslationKey;
  text: TranslationKey;
  cure?: Cure;
}

/** A table that orders can't store. */
export const findTableObstacle = ({ fulfillmentType, tableNumber }: CartOrder): Obstacle | null =>
  fulfillmentType === 'dine-in' && !isTableNumber(tableNumber)
    ? { title: 'pos.cart.tableRequiredTitle', text: 'pos.cart.tableRequiredMessage', cure: 'table' }
    : null;

function findTimeObstacle({ orderTiming, fulfillmentTime, restoredOrderId }: CartOrder): Obstacle | null {
  if (orderTiming !== 'later') return null;
  const obstacle = { title: 'pos.fulfillmentTime.title', cure: 'time' } as const;
  // The kitchen would begin at once.
  if (!fulfillmentTime) return { ...obstacle, text: 'cart.timeRequired' };
  // A cart may be left for days. What the kitchen has got already may be paid after its time.
  const isSent = useOrderStore.getState().ordersById.has(Number(restoredOrderId));
  return Date.parse(fulfillmentTime) < Date.now() && !isSent ? { ...obstacle, text: 'cart.timeOver' } : null;
}

/** Why the order can't be charged yet; null when it can. */
export function findObstacle(order: CartOrder): Obstacle | null {
  const { customer } = order;
  if (order.items.length === 0) {
    return { title: 'pos.cart.emptyCartTitle', text: 'pos.cart.emptyCartPayMessage' };
  }
  if (order.fulfillmentType !== 'delivery') return findTableObstacle(order);

  const title = 'pos.cart.customerRequiredTitle';
  if (!customer) return { title, text: 'pos.cart.customerRequiredMessage' };
  if (!customer.phone?.trim()) {
    return { title, text: 'pos.cart.customerPhoneRequiredMessage', cure: 'customer' };
  }
  if (!order.address) {
    return { title, text: 'pos.cart.deliveryAddressRequiredMessage', cure: 'address' };
  }
  return findTimeObstacle(order);
}
