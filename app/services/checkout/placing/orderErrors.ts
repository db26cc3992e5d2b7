import type { Order } from '../../../data/types';
import type { PastLine } from '../../../shared/dishes';

/** The cart's order was paid or cancelled meanwhile, and takes nothing more. */
export class OrderEndedError extends Error {
  override readonly name = 'OrderEndedError';
  /** The backend's, for the same refusal. */
  readonly status = 400;

  constructor(
    message: string,
    readonly order: Order,
    readonly isCancelled: boolean,
    /** Whether it had taken the cart's content before that. */
    readonly isTaken: boolean,
    /** What goes on as an order of its own: all of a cancelled one, of a paid one what it has not got. */
    readonly lines: readonly PastLine[],
  ) {
    super(message);
  }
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
