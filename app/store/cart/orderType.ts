import type { JsonRecord, Location } from '../../data/types';
import { comparable } from '../../shared/fields';
import { type NumberLike, readCents } from '../../shared/numbers';

export type CartOrderType = 'dine-in' | 'Pickup' | 'delivery';

/** The order types of the cart, however an order that was taken back spells them. */
export function toCartOrderType(type: string | null | undefined): CartOrderType {
  const name = comparable(type);
  if (name === 'dine-in' || name === 'dinein') return 'dine-in';
  return name === 'delivery' ? 'delivery' : 'Pickup';
}

export function deliveryFeeCentsOf(location: Location | null, orderType: string): number {
  if (orderType !== 'delivery') return 0;
  const fees: JsonRecord & { [name: string]: unknown } = location?.delivery ?? {};
  return readCents(fees.fee ?? fees.base_delivery_fee_cents ?? fees.fee_cents);
}

/** Orders store the table as a number; any other text would be lost. */
export const isTableNumber = (text: NumberLike): boolean => /^\d{1,9}$/.test(String(text ?? '').trim());
