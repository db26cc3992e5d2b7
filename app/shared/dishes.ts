import type { Id } from '../data/types';
import { type NumberLike, readQuantity } from './numbers';
import { readStoredModifiers } from './orderOptions';

/** A line of an order that was placed, or is about to be. */
export interface PastLine {
  productId?: Id | null;
  item_id?: Id | null;
  name?: string | null;
  productName?: string | null;
  /** Cents of one unit with its modifiers. */
  price?: NumberLike;
  quantity?: number | null;
  modifiers?: readonly (object | string)[] | null;
  instructions?: string | null;
  item?: { name?: string | null; price?: NumberLike; imgs?: string[] | null } | null;
}

/** How many of each dish an order has. */
export type Dishes = Readonly<Record<string, number>>;

/** Equal for the same dish with the same options, whoever wrote it down. */
function dishOf({ productId, item_id: itemId, name, modifiers, instructions }: PastLine): string {
  const options = readStoredModifiers(modifiers).map((option) => `${option.quantity}*${option.name}`);
  return JSON.stringify([productId ?? itemId ?? name, instructions || '', options.toSorted()]);
}

export function countDishes(lines: readonly PastLine[]): Dishes {
  const dishes: Record<string, number> = {};
  for (const line of lines) {
    const dish = dishOf(line);
    dishes[dish] = (dishes[dish] ?? 0) + readQuantity(line.quantity);
  }
  return dishes;
}

/**
 * The lines that an order gets when two have changed it at the same time: what either has added, without what either has
 * taken away. Amounts other than the price of one unit are as they were.
 */
export function mergeLines(
  mine: readonly PastLine[],
  theirs: readonly PastLine[],
  before: Dishes,
): PastLine[] {
  const [own, other] = [countDishes(mine), countDishes(theirs)];
  const merged = new Map<string, PastLine>();
  for (const line of [...mine, ...theirs]) {
    const dish = dishOf(line);
    const quantity = (own[dish] ?? 0) + (other[dish] ?? 0) - (before[dish] ?? 0);
    if (quantity > 0 && !merged.has(dish)) merged.set(dish, { ...line, quantity });
  }
  return [...merged.values()];
}
