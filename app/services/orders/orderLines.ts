import type { OrderItem, OrderModifier } from '../../data/types';
import { isRecord, textOf } from '../../shared/fields';
import { toCents } from '../../shared/formatters';
import { type NumberLike, readQuantity, readWhole } from '../../shared/numbers';
import type { CartLine, ToppingLookup, ToppingOption } from '../../store/cart/types';
import { splitOptionId } from './storedModifiers';
import type { OrderViewModifier } from './types';

/** A line of the cart; one from an order brings its price in cents. */
export type PricedCartLine = CartLine & { price?: NumberLike; _amountsInCents?: boolean };
/** Dollars. */
export type LineTotal = (line: PricedCartLine) => number;

/** Options of parked orders and of older versions name some fields differently. */
type Topping =
  | string
  | (ToppingOption & { option_name?: string | null; modifier_id?: ToppingOption['group_id'] })
  | null;

const modifier = (
  id: OrderViewModifier['id'],
  name: string,
  cents: number,
  groupId?: ToppingOption['group_id'],
  quantity = 1,
): OrderViewModifier => ({
  id,
  name,
  price: cents,
  price_cents: cents,
  quantity,
  ...(groupId && { group_id: groupId }),
});

function toModifier(topping: Topping, findOption?: ToppingLookup | null): OrderViewModifier {
  if (typeof topping !== 'object' || !topping) {
    const text = textOf(topping);
    // "2* Olives" was typed by hand, so no menu knows its price.
    if (text.includes('*')) return modifier(null, text.replace(/^\d*\*/, '').trim(), 0);
    const option = findOption?.(text);
    const { groupId, name } = splitOptionId(text);
    return modifier(text, option?.name || name || text, toCents(option?.price ?? 0), groupId);
  }
  const { id, name, price, price_cents: cents, quantity, group_id: groupId } = topping;
  return modifier(
    id ?? null,
    name || topping.option_name || 'Modifier',
    cents == null ? toCents(price ?? 0) : readWhole(cents),
    groupId ?? topping.modifier_id,
    readQuantity(quantity),
  );
}

const baseCents = ({ product, price, _amountsInCents: isInCents }: PricedCartLine): number =>
  isInCents && price != null ? readWhole(price) : toCents(product.price ?? 0);

/** The cart's lines as rows of an order. */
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
    const modifiers = line.toppings?.length
      ? line.toppings.map((each) => toModifier(each, findOption))
      : null;
    const price = (modifiers ?? []).reduce(
      (cents, each) => cents + each.price_cents * each.quantity,
      baseCents(line),
    );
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
      modifiers,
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

/** Equal for lines with the same options in any order. */
export const extractModifierSignature = (
  modifiers: readonly (OrderModifier | string | null)[] | null | undefined,
): string => (modifiers ?? []).flatMap(namesOf).filter(Boolean).toSorted().join('|');
