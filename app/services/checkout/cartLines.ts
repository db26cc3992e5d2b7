import type { Id } from '../../data/types';
import { toCents } from '../../shared/formatters';
import { readNumber, readQuantity, readWhole } from '../../shared/numbers';
import type { CartLine, ToppingLookup, ToppingOption, ToppingSelection } from '../../store/cart/types';
import { splitOptionId } from '../orders/storedModifiers';
import type { OptionObject, SerializedCartItem } from './flow';

const priceOf = (option: { price?: ToppingOption['price'] } | null | undefined): number =>
  readNumber(option?.price ?? 0) || 0;

function fromMenu(id: string, lookup?: ToppingLookup | null): OptionObject {
  const option = lookup?.(id);
  const { groupId, name } = splitOptionId(id);
  const price = priceOf(option);
  return {
    id,
    name: option?.name || name || id,
    price,
    price_cents: toCents(price),
    quantity: 1,
    ...(groupId && { group_id: groupId }),
  };
}

/** Options of orders that were taken back may name their group as older versions did. */
type StoredOption = ToppingOption & { modifier_id?: Id | null };

const groupOf = ({ group_id: groupId, modifier_id: olderName }: StoredOption) => groupId ?? olderName;

function toOptionObject(selection: ToppingSelection, lookup?: ToppingLookup | null): OptionObject {
  if (typeof selection === 'string') return fromMenu(selection, lookup);
  const price = priceOf(selection);
  const groupId = groupOf(selection);
  return {
    id: selection.id ?? null,
    name: selection.name || 'Modifier',
    price,
    price_cents: selection.price_cents == null ? toCents(price) : readWhole(selection.price_cents),
    quantity: readQuantity(selection.quantity),
    ...(groupId && { group_id: groupId }),
  };
}

type Lines = readonly CartLine[] | null | undefined;

/** The cart's lines with everything that an order needs to know of their options. */
export const normalizeCartItemsForOrder = (lines: Lines, lookup?: ToppingLookup | null) =>
  (lines ?? []).map((line) => ({
    ...line,
    toppings: (line.toppings ?? []).map((selection) => toOptionObject(selection, lookup)),
  }));

export const serializeSavedItems = (
  lines: Lines,
  lookup: ToppingLookup | null | undefined,
  lineTotal: (line: CartLine) => number,
): SerializedCartItem[] =>
  (lines ?? []).map((line) => {
    const { id, name } = line.product;
    const price = priceOf(line.product);
    return {
      productId: id,
      item_id: id,
      productName: name,
      name,
      price,
      basePrice: price,
      quantity: line.quantity,
      toppings: line.toppings?.map((selection) => toOptionObject(selection, lookup)),
      specialInstructions: line.specialInstructions || null,
      instructions: line.instructions || line.specialInstructions || null,
      itemTotal: lineTotal(line),
    };
  });
