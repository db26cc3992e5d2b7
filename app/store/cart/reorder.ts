import type { Id } from '../../data/types';
import { type NumberLike, readCents, readQuantity, readWhole } from '../../shared/numbers';
import type { CartLine, ToppingSelection } from './types';

interface PastModifier {
  id?: Id | null;
  name?: string | null;
  /** Cents, like `price_cents`. */
  price?: NumberLike;
  price_cents?: NumberLike;
  quantity?: NumberLike;
  qty?: NumberLike;
  group_id?: Id | null;
  groupId?: Id | null;
  modifier_id?: Id | null;
}

interface PastLine {
  productId?: Id | null;
  item_id?: Id | null;
  name?: string | null;
  productName?: string | null;
  /** Cents of one unit with its modifiers. */
  price?: NumberLike;
  quantity?: number | null;
  modifiers?: readonly (PastModifier | string)[] | null;
  instructions?: string | null;
  item?: { name?: string | null; price?: NumberLike; imgs?: string[] | null } | null;
}

/** What a reorder takes from the display form of an order. */
export interface PastOrder {
  items?: readonly PastLine[] | null;
}

function toTopping(modifier: PastModifier | string): ToppingSelection {
  if (typeof modifier === 'string') return modifier;
  const cents = readWhole(modifier.price_cents ?? modifier.price);
  const groupId = modifier.group_id ?? modifier.groupId ?? modifier.modifier_id;
  return {
    ...(modifier.id != null && { id: modifier.id }),
    name: modifier.name,
    price_cents: cents,
    price: cents / 100,
    quantity: readQuantity(modifier.quantity ?? modifier.qty),
    ...(groupId != null && { group_id: groupId }),
  };
}

const toppingsCents = (toppings: readonly ToppingSelection[]) =>
  toppings.reduce(
    (sum, topping) =>
      typeof topping === 'string'
        ? sum
        : sum + readWhole(topping.price_cents) * readQuantity(topping.quantity),
    0,
  );

function toCartLine(line: PastLine, position: number): CartLine {
  const { item, instructions } = line;
  const id = line.productId ?? line.item_id ?? null;
  const toppings = (line.modifiers ?? []).map(toTopping);
  const cents =
    readWhole(line.price) > 0 ? readWhole(line.price) - toppingsCents(toppings) : readWhole(item?.price);
  return {
    id: `${id ?? 'item'}_${position}_${Date.now()}`,
    product: {
      id,
      name: line.name || line.productName || item?.name || 'Unknown',
      price: readCents(cents) / 100,
      image_url: item?.imgs?.[0] ?? null,
    },
    toppings,
    quantity: line.quantity || 1,
    specialInstructions: instructions ?? '',
    instructions: instructions ?? '',
  };
}

/** The dishes that a customer ordered before, as lines of a new cart. */
export const reorder = ({ items }: PastOrder): CartLine[] => (items ?? []).map(toCartLine);
