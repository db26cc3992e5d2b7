import type { PastLine } from '../../shared/dishes';
import { readCents, readQuantity, readWhole } from '../../shared/numbers';
import { type OrderOption, readStoredOption } from '../../shared/orderOptions';
import type { CartLine, ToppingOption, ToppingSelection } from './types';

/** What a reorder takes from the display form of an order. */
export interface PastOrder {
  items?: readonly PastLine[] | null;
}

/** An option of an order as the cart holds it. */
export const toTopping = (option: OrderOption): ToppingOption => ({
  ...option,
  price: option.price_cents / 100,
});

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
  const toppings = (line.modifiers ?? []).map((option) =>
    typeof option === 'string' ? option : toTopping(readStoredOption({ ...option })),
  );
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
