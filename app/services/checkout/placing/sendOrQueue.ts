import type { Id } from '../../../data/types';
import { translate } from '../../../i18n/translate';
import { storedCartIsRead, useCartStore } from '../../../store/cart/store';
import type { OutboxMode, OutboxOrderData } from '../../../store/outbox/types';
import { restoreOutbox, useOfflineStore } from '../../../store/useOfflineStore';
import { EdgeFunctionError, isUnanswered } from '../../supabase/errors';
import { orderKeyOf } from '../keys';
import type { PosOrderPayload } from '../types';
import type { CartOrder } from './cartOrder';
import { NotStoredError, OrderChangedError, OrderEndedError } from './orderErrors';
import { claimTry, lastTryOf, withOrderKey } from './orderKey';

type Outgoing = Pick<OutboxOrderData, 'payments' | 'cashPayments' | 'mode'> & {
  orderPayload: PosOrderPayload;
};

/** Cards need the network, and so does the payment of an order that the backend has already. */
const mayWait = ({ mode, payments }: Outgoing, restoredOrderId: Id | null) =>
  !payments?.length && !(mode === 'cash_paid' && restoredOrderId);

const SILENCE_MS = 5 * 60_000;
/** When the database and when payments last gave no answer, by a clock that can't be set. */
const silentAt = { database: -Infinity, payments: -Infinity };

/**
 * On a dead line each cart would take ten seconds to find that out, and its guest would wait for the change. The outbox
 * goes on trying, and carts ask for themselves again once it got an answer or is empty. While only payments are down,
 * unpaid orders still reach the kitchen.
 */
function isSilent({ mode }: Outgoing): boolean {
  const { database, payments } = silentAt;
  const since = mode === 'cash_paid' ? Math.max(database, payments) : database;
  return performance.now() - since < SILENCE_MS && useOfflineStore.getState().getQueueSize() > 0;
}

/** To be called when somebody has answered such an order, be it with a refusal. */
export function endSilence(mode: OutboxMode): void {
  // An unpaid order tells nothing about payments, which may have gone silent together with the database.
  silentAt.payments = mode === 'cash_paid' ? -Infinity : Math.max(silentAt.database, silentAt.payments);
  silentAt.database = -Infinity;
}

/** Whether staff would have to go on with a cart that was left, with its location, before the answer came. */
const isLeftCart = (error: unknown, key: string) =>
  (error instanceof OrderChangedError || error instanceof OrderEndedError) &&
  useCartStore.getState().orderKey?.key !== orderKeyOf(key);

/**
 * Sends the cart's order to the backend. Null when there is no network: then the order waits on this device, and its guest
 * needn't.
 */
export const sendOrQueue = <Sent>(
  cart: CartOrder,
  order: Outgoing,
  /** The order that was taken back, if any, unless others have cancelled it. */
  send: (idempotencyKey: string, restoredOrderId: Id | null) => Promise<Sent>,
): Promise<Sent | null> =>
  withOrderKey(order, cart.restoredOrderId, async (idempotencyKey, restoredOrderId) => {
    const canWait = mayWait(order, restoredOrderId);
    const wait = async () => {
      await queue({ ...cart, restoredOrderId }, { ...order, idempotencyKey });
      return null;
    };
    if (canWait && isSilent(order)) {
      try {
        return await wait();
      } catch {
        // A full device can't keep it, but the line may be good by now.
      }
    }
    try {
      return await send(idempotencyKey, restoredOrderId);
    } catch (error) {
      const isUnheard = isUnanswered(error);
      const asked = error instanceof EdgeFunctionError ? 'payments' : 'database';
      if (isUnheard) silentAt[asked] = performance.now();
      if (!canWait || !(isUnheard || isLeftCart(error, idempotencyKey))) throw error;
    }
    return wait();
  });

/** It counts as taken only once it is on disk. */
async function queue({ restoredOrderId, taxRate }: CartOrder, order: Outgoing & { idempotencyKey: string }) {
  try {
    const { idempotencyKey, orderPayload } = order;
    const cartTry = (await claimTry(orderPayload, idempotencyKey)) ?? lastTryOf(idempotencyKey);
    const data = { payments: [], cashPayments: [], ...order, restoredOrderId, taxRate, cartTry };
    await useOfflineStore.getState().enqueueOrder(data);
  } catch (error) {
    console.warn('[checkout] An order could not be queued:', error);
    throw new NotStoredError(translate('outbox.notStored'));
  }
}

/** Takes up the orders that wait on this device. The app may have ended before the cart of the last one was emptied. */
export async function takeUpQueue(): Promise<void> {
  await Promise.all([restoreOutbox(), storedCartIsRead]);
  const { orderKey, clearCart } = useCartStore.getState();
  if (useOfflineStore.getState().syncQueue.some(({ id }) => orderKeyOf(id) === orderKey?.key)) clearCart();
}
