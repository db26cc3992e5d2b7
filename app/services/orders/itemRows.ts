import type { OrderItem, OrderModifier } from '../../data/types';
import { isRecord, textOf } from '../../shared/fields';
import { toCents } from '../../shared/formatters';
import { type NumberLike, readQuantity } from '../../shared/numbers';
import type { OrderOption } from '../../shared/orderOptions';
import type { CartLine, ToppingLookup, ToppingSelection } from '../../store/cart/types';
import { toOrderOption, unitCentsOf } from './lines';

/** A line of the cart; one from an order brings its price in cents. */
export type PricedCartLine = CartLine & { price?: NumberLike; _amountsInCents?: boolean };
/** Dollars. */
export type LineTotal = (line: PricedCartLine) => number;

function toRowOption(chosen: ToppingSelection, findOption?: ToppingLookup | null): OrderOption {
  if (typeof chosen === 'string' && chosen.includes('*')) {
    // "2* Olives" was typed by hand, so no menu knows its price.
    const name = chosen.replace(/^\d*\*/, '').trim();
    return { id: null, name, price: 0, price_cents: 0, quantity: 1 };
  }
  const { group_id: groupId, ...option } = toOrderOption(chosen, findOption);
  return { ...option, ...(groupId && { group_id: groupId }) };
}

/** The cart's lines as rows of an order that stands already. */
export function buildOrderItemsRows(
  orderId: number | string,
  lines: readonly PricedCartLine[],
  lineTotal?: LineTotal | null,
  findOption?: ToppingLookup | null,
): Partial<OrderItem>[] {
  if (!orderId) throw new Error('orderId is required');
  const isList: boolean = Array.isArray(lines);
  if (!isList) throw new Error('cartItems must be an array');
  return lines.map((line) => {
    const quantity = readQuantity(line.quantity);
    const options = (line.toppings ?? []).map((chosen) => toRowOption(chosen, findOption));
    const price = unitCentsOf(line, options);
    const subTotal = lineTotal ? toCents(lineTotal(line)) : price * quantity;
    return {
      order_id: Number(orderId),
      item_id: Number(line.product.id) || null,
      // The menu may have lost the dish since the order was parked.
      name: line.product.name ?? null,
      quantity,
      price,
      subTotal,
      discount: 0,
      salesTax: 0,
      total: subTotal,
      done: false,
      modifiers: options.length > 0 ? options : null,
      instructions: line.instructions || line.specialInstructions || null,
    };
  });
}

function namesOf(entry: OrderModifier | string | null): string[] {
  if (!isRecord(entry)) return [textOf(entry)];
  if (!Array.isArray(entry.items)) return [textOf(entry.name)];
  return entry.items.map((option) =>
    isRecord(option) ? textOf(option.name) || textOf(option.id) : textOf(option),
  );
}

/**
 * Equal for lines with the same options in any order.
 *
 * @public For other programs; nothing here uses it.
 */
export const extractModifierSignature = (
  modifiers: readonly (OrderModifier | string | null)[] | null | undefined,
): string => (modifiers ?? []).flatMap(namesOf).filter(Boolean).toSorted().join('|');
