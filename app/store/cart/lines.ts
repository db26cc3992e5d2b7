import { toCents } from '../../shared/formatters';
import { readNumber, readQuantity, readWhole } from '../../shared/numbers';
import type { CartLine, CartProduct, ToppingSelection } from './types';

/** What the counter hands over for a line. */
export interface LineSelection {
  product: CartProduct;
  toppings: ToppingSelection[];
  instructions: string;
  quantity: number;
}

export interface CartContent {
  cartItems: CartLine[];
  /** Units in the cart by product; a variation counts for its variable item too. */
  cartQtyByProductId: Record<string, number>;
}

export function computeCartQtyByProductId(lines: readonly CartLine[] | null = []): Record<string, number> {
  const quantities: Record<string, number> = {};
  for (const { product, quantity } of lines ?? []) {
    const units = readNumber(quantity ?? 0);
    if (!(units > 0)) continue;
    const { id, parent } = product;
    if (id != null) quantities[id] = (quantities[id] ?? 0) + units;
    if (parent != null && parent !== id) quantities[parent] = (quantities[parent] ?? 0) + units;
  }
  return quantities;
}

/** Lines never change without the quantities that belong to them. */
export const contentOf = (cartItems: CartLine[]): CartContent => ({
  cartItems,
  cartQtyByProductId: computeCartQtyByProductId(cartItems),
});

export function normalizeToppings(toppings: readonly ToppingSelection[]): ToppingSelection[] {
  return toppings.map((topping) => {
    if (typeof topping === 'string') return topping;
    const cents = topping.price_cents == null ? toCents(topping.price ?? 0) : readWhole(topping.price_cents);
    return {
      ...topping,
      price: topping.price == null ? cents / 100 : readNumber(topping.price),
      price_cents: cents,
    };
  });
}

function toppingKey(topping: ToppingSelection): string {
  if (typeof topping === 'string') return topping;
  const { id, name, price, quantity } = topping;
  return `${id ?? ''}:${name ?? ''}:${price ?? 0}:${readQuantity(quantity)}`;
}

/** Equal for the same options in any order. */
const toppingsKey = (toppings: readonly ToppingSelection[]) =>
  JSON.stringify(toppings.map(toppingKey).toSorted());

function isSameSelection(line: CartLine, selection: LineSelection): boolean {
  return (
    line.product.id === selection.product.id &&
    toCents(line.product.price ?? 0) === toCents(selection.product.price ?? 0) &&
    (line.instructions || line.specialInstructions || '') === selection.instructions &&
    toppingsKey(line.toppings) === toppingsKey(selection.toppings)
  );
}

const newLineId = (product: CartProduct) => `${product.id}_${Date.now()}_${Math.random()}`;

/** Adds to the line with the same selection, else a new line. An edited line takes the selection or merges so. */
export function putSelection(
  lines: CartLine[],
  selection: LineSelection,
  editedLineId: string | null,
): CartLine[] {
  const { product, toppings, instructions, quantity } = selection;
  const others = lines.filter(({ id }) => id !== editedLineId);
  const twin = others.find((line) => isSameSelection(line, selection));
  if (twin) {
    return others.map((line) => (line === twin ? { ...line, quantity: line.quantity + quantity } : line));
  }
  const content = { product, toppings, specialInstructions: instructions, instructions, quantity };
  if (others.length < lines.length) {
    return lines.map((line) => (line.id === editedLineId ? { ...line, ...content } : line));
  }
  return [...lines, { id: newLineId(product), ...content }];
}

export const changeQuantity = (lines: CartLine[], lineId: string, by: number): CartLine[] =>
  lines
    .map((line) => (line.id === lineId ? { ...line, quantity: line.quantity + by } : line))
    .filter(({ quantity }) => quantity > 0);
