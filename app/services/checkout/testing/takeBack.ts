import type { restoreOrder } from '../takingBack/restoreOrder';
import type { resumeSavedOrderFromStorage } from '../takingBack/resumeOrder';

interface Counter {
  restoreOrder: typeof restoreOrder;
  resumeSavedOrderFromStorage: typeof resumeSavedOrderFromStorage;
}

/** Takes an order from a list back into the cart of this app. */
export async function takeBack(app: Counter, orderId: number): Promise<void> {
  const isRestored = await app.restoreOrder({
    orderId,
    mayBeRestored: () => true,
    openCounter: () => {},
    failure: 'common.error',
  });
  if (!isRestored) throw new Error(`Order ${orderId} was not taken back.`);
  await app.resumeSavedOrderFromStorage();
}
