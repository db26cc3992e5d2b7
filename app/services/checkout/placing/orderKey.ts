import type { Id } from '../../../data/types';
import { UNTRIED, withContent, withSeen } from '../../../store/cart/orderKey';
import { flushCartPersistKey } from '../../../store/cart/persistence';
import { CART_STORAGE_KEY, useCartStore } from '../../../store/cart/store';
import type { CartTry, OrderKey, SeenOrder } from '../../../store/cart/types';
import { useOrderStore } from '../../../store/useOrderStore';
import { generateIdempotencyKey, keyOfTry, orderKeyOf } from '../keys';
import { describeTenders } from '../paying/tenders';
import type { PosOrderPayload, TenderInputs } from '../types';
import { leaveOrder } from './leaveOrder';
import { OrderEndedError } from './orderErrors';

function newKey(restoredOrderId: OrderKey['restoredOrderId']): OrderKey {
  const { resumedOrder } = useCartStore.getState();
  const isResumed = restoredOrderId !== null && Number(resumedOrder?.id) === Number(restoredOrderId);
  const seen = (isResumed && resumedOrder?.seen) || null;
  return { ...UNTRIED, key: generateIdempotencyKey(), restoredOrderId, seen };
}

export function keyOfCart(): OrderKey {
  const { orderKey } = useCartStore.getState();
  const { restoredOrderId } = useOrderStore.getState();
  return orderKey?.restoredOrderId === restoredOrderId ? orderKey : newKey(restoredOrderId);
}

/** Resolves once the cart and its key are on disk. */
async function keep(orderKey: OrderKey): Promise<void> {
  useCartStore.setState({ orderKey });
  try {
    await flushCartPersistKey(CART_STORAGE_KEY);
  } catch (error) {
    // A full device must not stop the sale: the key still holds until the app ends.
    console.warn('[orderKey] The cart could not be stored:', error);
  }
}

/**
 * The key of the order that the cart in the store makes: the same one whatever is done with it, also after a restart and
 * for the entry that waits in the outbox. A mark on it tells one way of paying from another. Ask for it before the first
 * request. Emptying or replacing the cart forgets it.
 */
export async function claimOrderKey(tenders: TenderInputs = {}): Promise<string> {
  const orderKey = keyOfCart();
  const { key, tried } = orderKey;
  if (useCartStore.getState().cartItems.length === 0) return key;

  const tender = describeTenders(tenders);
  const tries = tried.includes(tender) ? tried : [...tried, tender];
  await keep({ ...orderKey, tried: tries });
  return keyOfTry(key, tries.indexOf(tender));
}

let lastClaimed: { key: string; cartTry: CartTry } | null = null;

/** The last try of a cart that was emptied with the end of its session, before the answer came. */
export const lastTryOf = (checkoutKey: string): CartTry | null =>
  lastClaimed?.key === orderKeyOf(checkoutKey) ? lastClaimed.cartTry : null;

/** Which try of the cart this content is, to be asked before it is sent. Null when the key isn't that of the cart. */
export async function claimTry(
  content: Omit<PosOrderPayload, 'status'>,
  checkoutKey: string,
): Promise<CartTry | null> {
  const { orderKey } = useCartStore.getState();
  if (orderKey?.key !== orderKeyOf(checkoutKey)) return null;
  const next = withContent(orderKey, JSON.stringify(content), content.items);
  await keep(next);
  const { number, seen, unanswered } = next;
  const cartTry = { number, seen, unanswered };
  lastClaimed = { key: orderKey.key, cartTry };
  return cartTry;
}

/** Lets the next content be a newer try than the given one. */
export const countFrom = (number: number): Promise<void> => keep({ ...keyOfCart(), number, content: '' });

/** Notes how the cart's order stands in the backend. */
export function noteSeenOrder(seen: SeenOrder): void {
  useCartStore.setState({ orderKey: withSeen(keyOfCart(), seen) });
}

/**
 * Does something with the cart's order, which may be one that was taken back. When others have cancelled that one
 * meanwhile, the cart gets a new one.
 */
export async function withOrderKey<Result>(
  tenders: TenderInputs,
  restoredOrderId: Id | null,
  act: (key: string, restoredOrderId: Id | null) => Promise<Result>,
): Promise<Result> {
  try {
    return await act(await claimOrderKey(tenders), restoredOrderId);
  } catch (error) {
    if (!(error instanceof OrderEndedError) || !error.isCancelled) throw error;
    leaveOrder(error);
    return act(await claimOrderKey(tenders), null);
  }
}
