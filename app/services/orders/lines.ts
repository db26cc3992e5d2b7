import type { Id } from '../../data/types';
import { textOf } from '../../shared/fields';
import { toCents } from '../../shared/formatters';
import { type NumberLike, readNumber, readQuantity, readWhole } from '../../shared/numbers';
import { type OrderOption, splitOptionId } from '../../shared/orderOptions';
import { toTopping } from '../../store/cart/reorder';
import type { CartLine, ToppingLookup, ToppingOption } from '../../store/cart/types';
import type { OrderItemLine } from '../checkout/types';

/** An option of the counter, in dollars: the id that the menu gives it, or a record. Old orders name its parts otherwise. */
export type ChosenOption =
  | (ToppingOption & { option_name?: string | null; modifier_id?: Id | null })
  | string
  | number
  | null
  | undefined;

const UNNAMED = 'Modifier';

function readOptionId(id: string, findOption?: ToppingLookup | null): OrderOption {
  const { groupId, name } = splitOptionId(id);
  const option = findOption?.(id);
  const cents = toCents(option?.price);
  return {
    id: id || null,
    name: option?.name || name || id || UNNAMED,
    price: cents,
    price_cents: cents,
    quantity: 1,
    ...(groupId && { group_id: groupId }),
  };
}

/** The option as an order keeps it. */
export function toOrderOption(chosen: ChosenOption, findOption?: ToppingLookup | null): OrderOption {
  if (typeof chosen !== 'object' || !chosen) return readOptionId(textOf(chosen), findOption);
  const cents = chosen.price_cents == null ? toCents(chosen.price) : readWhole(chosen.price_cents);
  return {
    id: chosen.id || null,
    name: chosen.name || chosen.option_name || UNNAMED,
    price: cents,
    price_cents: cents,
    quantity: readQuantity(chosen.quantity),
    group_id: chosen.group_id ?? chosen.modifier_id ?? null,
  };
}

/** The cart's lines with everything that an order needs to know of their options. */
export const normalizeCartItemsForOrder = (lines: readonly CartLine[], findOption?: ToppingLookup | null) =>
  lines.map((line) => ({
    ...line,
    toppings: line.toppings.map((chosen) => toTopping(toOrderOption(chosen, findOption))),
  }));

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
  toppings?: readonly ChosenOption[] | null;
  modifiers?: readonly ChosenOption[] | null;
  specialInstructions?: string | null;
  instructions?: string | null;
  /** Only lines of orders that were placed or parked have these. */
  subTotal?: NumberLike;
  total?: NumberLike;
  _amountsInCents?: boolean;
}

/** Cents of one unit without its options. */
const baseCentsOf = ({ product, price, basePrice, _amountsInCents: isInCents }: OrderableLine): number =>
  isInCents && price != null ? readWhole(price) : toCents(product?.price ?? price ?? basePrice);

export const unitCentsOf = (line: OrderableLine, options: readonly OrderOption[]): number =>
  options.reduce((cents, option) => cents + option.price_cents * option.quantity, baseCentsOf(line));

function toOrderLine(line: OrderableLine, taxRate: number): OrderItemLine {
  const { product } = line;
  const modifiers = (line.toppings ?? line.modifiers ?? []).map((chosen) => toOrderOption(chosen));
  const quantity = readQuantity(line.quantity);
  // An order that was placed keeps cents that include the options.
  const wasPlaced = line.total != null || line.subTotal != null;
  const price = wasPlaced ? readWhole(line.price) : unitCentsOf(line, modifiers);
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

/** The lines of a new order in cents; the tax rate is a fraction. */
export const serializeOrderItemsCents = (
  lines: readonly OrderableLine[] = [],
  taxRate: NumberLike = 0,
): OrderItemLine[] => lines.map((line) => toOrderLine(line, readNumber(taxRate) || 0));
