import { flushCartPersistKey } from '../../store/cart/persistence';
import { CART_STORAGE_KEY, useCartStore } from '../../store/cart/store';
import { generateIdempotencyKey, keyOfTry } from './keys';
import { OrderCancelledError } from './placeOrder';
import { describeTenders } from './tenders';
import type { TenderInputs } from './types';

/**
 * The key of the order that the cart in the store makes: the same one whatever is done with it, also after a restart and
 * for the entry that waits in the outbox. A mark on it tells one way of paying from another. Ask for it before the first
 * request; it resolves once cart and key are on disk. Emptying or replacing the cart forgets it.
 */
export async function claimOrderKey(tenders: TenderInputs = {}): Promise<string> {
  const { cartItems, orderKey } = useCartStore.getState();
  const { key, tried } = orderKey ?? { key: generateIdempotencyKey(), tried: [] };
  if (cartItems.length === 0) return key;

  const tender = describeTenders(tenders);
  const tries = tried.includes(tender) ? tried : [...tried, tender];
  useCartStore.setState({ orderKey: { key, tried: tries } });
  try {
    await flushCartPersistKey(CART_STORAGE_KEY);
  } catch (error) {
    // A full device must not stop the sale: the key still holds until the app ends.
    console.warn('[orderKey] The cart could not be stored:', error);
  }
  return keyOfTry(key, tries.indexOf(tender));
}

/** Does something with the cart's order. When others have cancelled that one meanwhile, the cart gets a new one. */
export async function withOrderKey<Result>(
  tenders: TenderInputs,
  act: (key: string) => Promise<Result>,
): Promise<Result> {
  try {
    return await act(await claimOrderKey(tenders));
  } catch (error) {
    if (!(error instanceof OrderCancelledError)) throw error;
    useCartStore.setState({ orderKey: null });
    return act(await claimOrderKey(tenders));
  }
}
