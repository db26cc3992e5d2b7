import type { Id } from '../../data/types';
import { toCents } from '../../shared/formatters';
import { type NumberLike, readNumber, readQuantity, readWhole } from '../../shared/numbers';
import type { OrderItemLine, OrderLineModifier } from './types';

interface ChosenOption {
  id?: Id | null;
  name?: string | null;
  option_name?: string | null;
  price?: NumberLike;
  price_cents?: NumberLike;
  quantity?: NumberLike;
  group_id?: Id | null;
  modifier_id?: Id | null;
}

type Chosen = ChosenOption | string | number | null | undefined;

/** A line of the cart, of a parked order or of an order that was placed. */
export interface OrderableLine {
  product?: { id?: Id | null; name?: string | null; price?: NumberLike } | null;
  item_id?: Id | null;
  productId?: Id | null;
  name?: string | null;
  productName?: string | null;
  price?: NumberLike;
  basePrice?: NumberLike;
  quantity?: NumberLike;
  toppings?: readonly Chosen[] | null;
  modifiers?: readonly Chosen[] | null;
  specialInstructions?: string | null;
  instructions?: string | null;
  /** Only lines of orders that were placed or parked have these. */
  subTotal?: NumberLike;
  total?: NumberLike;
  _amountsInCents?: boolean;
}

function toModifier(chosen: Chosen): OrderLineModifier {
  if (typeof chosen !== 'object' || chosen === null) return toNamedModifier(String(chosen ?? ''));
  const cents = chosen.price_cents == null ? toCents(chosen.price ?? 0) : readWhole(chosen.price_cents);
  return {
    id: chosen.id ?? null,
    name: chosen.name || chosen.option_name || 'Modifier',
    price: cents,
    price_cents: cents,
    quantity: readQuantity(chosen.quantity),
    group_id: chosen.group_id ?? chosen.modifier_id ?? null,
  };
}

/** From an option's id, "group_name". */
function toNamedModifier(text: string): OrderLineModifier {
  const end = text.indexOf('_');
  return {
    id: text || null,
    name: text.slice(end > 0 ? end + 1 : 0) || text || 'Modifier',
    price: 0,
    price_cents: 0,
    quantity: 1,
    ...(end > 0 && { group_id: text.slice(0, end) }),
  };
}

function unitCents(line: OrderableLine, modifiers: readonly OrderLineModifier[]): number {
  // An order that was placed keeps cents that include the options.
  if (line.total != null || line.subTotal != null) return readWhole(line.price);
  const { product, price, basePrice, _amountsInCents: isInCents } = line;
  const base =
    isInCents && price != null ? readWhole(price) : toCents(product?.price ?? price ?? basePrice ?? 0);
  return modifiers.reduce((sum, modifier) => sum + modifier.price * modifier.quantity, base);
}

function toOrderLine(line: OrderableLine, taxRate: number): OrderItemLine {
  const { product } = line;
  const modifiers = (line.toppings ?? line.modifiers ?? []).map(toModifier);
  const quantity = readQuantity(line.quantity);
  const price = unitCents(line, modifiers);
  const subTotal = price * quantity;
  const salesTax = Math.round(subTotal * taxRate);
  return {
    item_id: readNumber(product?.id ?? line.item_id ?? line.productId) || null,
    name: product?.name || line.name || line.productName || 'Item',
    quantity,
    price,
    subTotal,
    discount: 0,
    salesTax,
    total: subTotal + salesTax,
    modifiers,
    instructions: line.specialInstructions || line.instructions || null,
    done: false,
    status: 'pending',
  };
}

/** The lines of an order in cents; the tax rate is a fraction. */
export const serializeOrderItemsCents = (
  lines: readonly OrderableLine[] = [],
  taxRate: NumberLike = 0,
): OrderItemLine[] => lines.map((line) => toOrderLine(line, readNumber(taxRate) || 0));
