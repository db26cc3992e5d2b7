import { addressOf, lineOf } from '../../store/cart/deliveryAddress';
import { flushCartPersistKey } from '../../store/cart/persistence';
import { type CartState, CART_STORAGE_KEY, useCartStore } from '../../store/cart/store';
import { generateIdempotencyKey, keyOfTry } from './keys';
import { describeTenders } from './tenders';
import type { TenderInputs } from './types';

export type CartAction = 'charge' | 'save' | 'payLater';

const PREFIXES: Record<CartAction, string> = { charge: 'pos_chk', save: 'saved', payLater: 'paylater' };

/** Each line's id is unique, so an equal order of the next customer never counts as a repetition. */
function describeCart(cart: CartState): unknown {
  return [
    cart.cartItems.map(({ id, product, toppings, instructions, quantity }) => [
      [id, quantity, product.id, product.price, instructions],
      toppings,
    ]),
    [
      cart.orderType,
      cart.tableNumber,
      cart.selectedCustomer?.id,
      lineOf(addressOf(cart.selectedCustomer))?.toLowerCase(),
    ],
    [cart.orderTiming, cart.fulfillmentTime, cart.deliveryInstructions],
  ];
}

/**
 * The key under which to do something with the cart in the store: the same one each time until the cart or its tenders
 * change, also after a restart and for the entry that waits in the outbox. Ask for it before the first request; it
 * resolves once cart and key are on disk. Emptying or replacing the cart forgets it.
 */
export async function claimActionKey(action: CartAction, tenders: TenderInputs = {}): Promise<string> {
  const cart = useCartStore.getState();
  if (cart.cartItems.length === 0) return generateIdempotencyKey(PREFIXES[action]);

  const subject = JSON.stringify([action, describeCart(cart)]);
  const tender = describeTenders(tenders);
  const claim = cart.actionClaims.find((earlier) => earlier.subject === subject) ?? {
    subject,
    key: generateIdempotencyKey(PREFIXES[action]),
    tenders: [],
  };
  const tries = claim.tenders.includes(tender) ? claim.tenders : [...claim.tenders, tender];
  const others = cart.actionClaims.filter((earlier) => earlier.subject !== subject);
  useCartStore.setState({ actionClaims: [...others, { ...claim, tenders: tries }] });
  try {
    await flushCartPersistKey(CART_STORAGE_KEY);
  } catch (error) {
    // A full device must not stop the sale: the key still holds until the app ends.
    console.warn('[actionKeys] The cart could not be stored:', error);
  }
  return keyOfTry(claim.key, tries.indexOf(tender));
}
