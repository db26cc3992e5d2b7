import { normalizeCartItemsForOrder } from '../../services/orders/lines';
import { contentOf } from '../../store/cart/lines';
import { storedCartIsRead, useCartStore } from '../../store/cart/store';
import type { ToppingSelection } from '../../store/cart/types';
import { indexToppingOptions } from './toppingOptions';
import type { Menu } from './types';

let dishIsClosed = Promise.resolve();

/** Somebody chooses options of a dish: until the returned function is called, no other menu takes their place. */
export function openDish(): () => void {
  let close = () => {};
  dishIsClosed = new Promise((resolve) => (close = resolve));
  return close;
}

/** The cart names options as the menu does. Those of which another menu says something else keep what they cost. */
export async function prepareCart(before: Menu, after: Menu): Promise<void> {
  await storedCartIsRead;
  await dishIsClosed;
  const former = indexToppingOptions(before.modifiers);
  const next = indexToppingOptions(after.modifiers);
  const isOutdated = (topping: ToppingSelection) =>
    typeof topping === 'string' && former.get(topping)?.price_cents !== next.get(topping)?.price_cents;

  const { cartItems } = useCartStore.getState();
  const keep = (line: (typeof cartItems)[number]) =>
    line.toppings.some(isOutdated) ? normalizeCartItemsForOrder([line], (id) => former.get(id)) : line;
  const kept = cartItems.flatMap(keep);
  if (kept.some((line, place) => line !== cartItems[place])) useCartStore.setState(contentOf(kept));
}
