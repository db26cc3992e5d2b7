import type { Id, OrderItem, OrderModifier } from '../../data/types';
import { translate } from '../../i18n/translate';
import { isRecord, textOf } from '../../shared/fields';
import { toCents } from '../../shared/formatters';
import { type NumberLike, readNumber, readQuantity, readWhole } from '../../shared/numbers';
import type { CartLine, ToppingLookup, ToppingOption } from '../../store/cart/types';
import type { OrderItemLine, OrderLineModifier } from '../checkout/types';
import type { OrderViewModifier } from './types';

// The counter holds options in dollars: as the id that the menu gives them, or as records. Orders hold them in cents,
// in the form of whatever wrote them: this app, older ones or the web shop. Each form has one reader here.

/** An option of a cart, of a parked order or of an order that was placed. */
type Chosen =
  | (ToppingOption & { option_name?: string | null; modifier_id?: Id | null })
  | string
  | number
  | null
  | undefined;

const UNNAMED = 'Modifier';

/** "12_Large" is an option of the group 12; a text that starts with the separator names no group. */
function splitOptionId(text: string): { groupId?: string; name: string } {
  const separator = text.indexOf('_');
  return separator > 0
    ? { groupId: text.slice(0, separator), name: text.slice(separator + 1) }
    : { name: text };
}

const dollarsOf = (priced: { price?: NumberLike } | null | undefined): number =>
  readNumber(priced?.price ?? 0) || 0;

function readChosen(chosen: Chosen, findOption?: ToppingLookup | null) {
  if (typeof chosen !== 'object' || !chosen) {
    const id = textOf(chosen);
    const { groupId, name } = splitOptionId(id);
    const option = findOption?.(id);
    const price = dollarsOf(option);
    return { id, name: option?.name || name || id, price, cents: toCents(price), quantity: 1, groupId };
  }
  const price = dollarsOf(chosen);
  return {
    id: chosen.id ?? null,
    name: chosen.name || chosen.option_name || UNNAMED,
    price,
    cents: chosen.price_cents == null ? toCents(price) : readWhole(chosen.price_cents),
    quantity: readQuantity(chosen.quantity),
    groupId: chosen.group_id ?? chosen.modifier_id,
  };
}

type Entry = Record<string, unknown>;

const isId = (value: unknown): value is Id =>
  typeof value === 'number' || (typeof value === 'string' && value !== '');

/** The first of the names under which an entry keeps an id. */
const idAt = (entry: Entry, ...names: string[]): Id | undefined =>
  names.map((name) => entry[name]).find(isId);

/** An option record of a stored line; `ownGroup` is that of the list it stands in. */
export function readStoredOption(entry: Entry, name = textOf(entry.name), ownGroup?: Id): OrderViewModifier {
  const cents = readWhole(entry.price_cents ?? entry.price);
  const groupId = idAt(entry, 'group_id', 'groupId', 'modifier_id') ?? ownGroup;
  return {
    id: idAt(entry, 'id') ?? null,
    name,
    price: cents,
    price_cents: cents,
    quantity: readQuantity(entry.quantity ?? entry.qty),
    ...(groupId !== undefined && { group_id: groupId }),
  };
}

/** Orders from elsewhere list options as "1* Extra cheese". */
const readStoredText = (id: string | null, text: string, groupId: Id | undefined): OrderViewModifier =>
  readStoredOption({ id }, text.replace(/^1\*/, '').trim(), groupId);

function readStoredEntry(entry: unknown): OrderViewModifier[] {
  if (typeof entry === 'string' && entry) {
    const { groupId, name } = splitOptionId(entry);
    return [readStoredText(entry, name, groupId)];
  }
  if (!isRecord(entry)) return [];
  if (!Array.isArray(entry.items)) return textOf(entry.name) ? [readStoredOption(entry)] : [];
  const groupId = idAt(entry, 'group_id', 'groupId', 'id');
  return entry.items.flatMap((option: unknown) => {
    if (typeof option === 'string') return readStoredText(null, option, groupId);
    if (!isRecord(option)) return [];
    return readStoredOption(option, textOf(option.name) || translate('common.modifier'), groupId);
  });
}

/** The options of a stored line as one flat list. */
export const readStoredModifiers = (modifiers: unknown): OrderViewModifier[] =>
  Array.isArray(modifiers) ? modifiers.flatMap(readStoredEntry) : [];

/** An option of an order as the cart holds it. */
export const toTopping = ({ price_cents: cents, ...option }: OrderViewModifier): ToppingOption => ({
  ...option,
  price: cents / 100,
  price_cents: cents,
});

type Lines = readonly CartLine[] | null | undefined;

function toOptionObject(chosen: CartLine['toppings'][number], findOption?: ToppingLookup | null) {
  const { id, name, price, cents, quantity, groupId } = readChosen(chosen, findOption);
  return {
    id,
    name: typeof chosen === 'string' ? name : chosen.name || UNNAMED,
    price,
    price_cents: cents,
    quantity,
    ...(groupId && { group_id: groupId }),
  } satisfies ToppingOption;
}

/** The cart's lines with everything that an order needs to know of their options. */
export const normalizeCartItemsForOrder = (lines: Lines, findOption?: ToppingLookup | null) =>
  (lines ?? []).map((line) => ({
    ...line,
    toppings: (line.toppings ?? []).map((chosen) => toOptionObject(chosen, findOption)),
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
  toppings?: readonly Chosen[] | null;
  modifiers?: readonly Chosen[] | null;
  specialInstructions?: string | null;
  instructions?: string | null;
  /** Only lines of orders that were placed or parked have these. */
  subTotal?: NumberLike;
  total?: NumberLike;
  _amountsInCents?: boolean;
}

function toLineModifier(chosen: Chosen): OrderLineModifier {
  const { id, name, cents, quantity, groupId } = readChosen(chosen);
  const isRecorded = typeof chosen === 'object' && chosen !== null;
  return {
    id: id || null,
    name: name || UNNAMED,
    price: cents,
    price_cents: cents,
    quantity,
    ...((isRecorded || groupId) && { group_id: groupId ?? null }),
  };
}

type Priced = { price_cents: number; quantity: number };

const withOptions = (baseCents: number, options: readonly Priced[] | null): number =>
  (options ?? []).reduce((cents, option) => cents + option.price_cents * option.quantity, baseCents);

function unitCents(line: OrderableLine, modifiers: readonly OrderLineModifier[]): number {
  // An order that was placed keeps cents that include the options.
  if (line.total != null || line.subTotal != null) return readWhole(line.price);
  const { product, price, basePrice, _amountsInCents: isInCents } = line;
  const base =
    isInCents && price != null ? readWhole(price) : toCents(product?.price ?? price ?? basePrice ?? 0);
  return withOptions(base, modifiers);
}

function toOrderLine(line: OrderableLine, taxRate: number): OrderItemLine {
  const { product } = line;
  const modifiers = (line.toppings ?? line.modifiers ?? []).map(toLineModifier);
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

/** The lines of a new order in cents; the tax rate is a fraction. */
export const serializeOrderItemsCents = (
  lines: readonly OrderableLine[] = [],
  taxRate: NumberLike = 0,
): OrderItemLine[] => lines.map((line) => toOrderLine(line, readNumber(taxRate) || 0));

/** A line of the cart; one from an order brings its price in cents. */
export type PricedCartLine = CartLine & { price?: NumberLike; _amountsInCents?: boolean };
/** Dollars. */
export type LineTotal = (line: PricedCartLine) => number;

function toRowModifier(chosen: Chosen, findOption?: ToppingLookup | null): OrderViewModifier {
  const text = typeof chosen === 'string' ? chosen : '';
  // "2* Olives" was typed by hand, so no menu knows its price.
  const option = text.includes('*')
    ? { id: null, name: text.replace(/^\d*\*/, '').trim(), cents: 0, quantity: 1, groupId: null }
    : readChosen(chosen, findOption);
  const { id, name, cents, quantity, groupId } = option;
  return { id, name, price: cents, price_cents: cents, quantity, ...(groupId && { group_id: groupId }) };
}

const baseCents = ({ product, price, _amountsInCents: isInCents }: PricedCartLine): number =>
  isInCents && price != null ? readWhole(price) : toCents(product.price ?? 0);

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
    const modifiers = line.toppings?.length
      ? line.toppings.map((chosen) => toRowModifier(chosen, findOption))
      : null;
    const price = withOptions(baseCents(line), modifiers);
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

/**
 * Equal for lines with the same options in any order.
 *
 * @public For other programs; nothing here uses it.
 */
export const extractModifierSignature = (
  modifiers: readonly (OrderModifier | string | null)[] | null | undefined,
): string => (modifiers ?? []).flatMap(namesOf).filter(Boolean).toSorted().join('|');
