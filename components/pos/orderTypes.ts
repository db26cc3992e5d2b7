import type { I18nContextValue } from '../../app/i18n/I18nContext';
import { comparable } from '../../app/shared/fields';
import type { CartOrderType } from '../../app/store/cart/orderType';
import type { IconName } from '../ui/Button';

export interface OrderTypeEntry {
  /** As the cart keeps it. */
  type: CartOrderType;
  icon: IconName;
  label: string;
}

const ENTRIES = new Map<string, Omit<OrderTypeEntry, 'label'>>([
  ['dine-in', { type: 'dine-in', icon: 'people' }],
  ['pickup', { type: 'Pickup', icon: 'bag-handle' }],
  ['delivery', { type: 'delivery', icon: 'car' }],
]);

/** The order types of a location, in its order; one that names none takes pickups. */
export function getOrderTypes(
  fulfillmentTypes: readonly unknown[] | null | undefined,
  formatFulfillmentType: I18nContextValue['formatFulfillmentType'],
): OrderTypeEntry[] {
  const names = (fulfillmentTypes ?? ['pickup']).map(comparable);
  return [...new Set(names)].flatMap((name) => {
    const entry = ENTRIES.get(name);
    return entry ? [{ ...entry, label: formatFulfillmentType(entry.type) }] : [];
  });
}
