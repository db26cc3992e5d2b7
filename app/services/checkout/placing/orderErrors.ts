import type { Order } from '../../../data/types';
import type { PastLine } from '../../../shared/dishes';

/** Others have cancelled the cart's order. Under its key the cart can't make another one. */
export class OrderCancelledError extends Error {
  override readonly name = 'OrderCancelledError';
}

/** Nothing is owed for it any more. */
export class OrderPaidError extends Error {
  override readonly name = 'OrderPaidError';
  /** The backend's, for the same refusal. */
  readonly status = 400;
}

/** There is no network, and this device can't keep the order either. */
export class NotStoredError extends Error {
  override readonly name = 'NotStoredError';
}

/** Others have changed the dishes of the cart's order, which must not get lost. */
export class OrderChangedError extends Error {
  override readonly name = 'OrderChangedError';

  constructor(
    /** As it is now. */
    readonly order: Order,
    /** Whether it had taken the cart's content before that. */
    readonly isTaken: boolean,
    /** Its dishes and those of the cart. */
    readonly lines: readonly PastLine[],
  ) {
    super(`Order #${order.number ?? order.id} was changed at another register meanwhile.`);
  }
}
