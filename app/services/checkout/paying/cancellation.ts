import type { EmbeddedCharge, Id } from '../../../data/types';
import { KeptRecords } from '../../keptRecords';
import { isCancelled } from '../../orders/statusRules';
import { isRefusal } from '../../supabase/errors';
import { generateIdempotencyKey } from '../keys';
import { cancelOrRefund } from './cancelOrRefund';

/** What staff have confirmed, for as long as nobody knows whether it was done. */
export interface Cancellation {
  orderId: number;
  transactionId: Id | null;
  businessId: Id | null;
  /** Under another one the backend would take a repetition for another register's. */
  key: string;
  isReturned: boolean;
  originalStatus: string;
}

/** An order as it is to be cancelled. */
interface OrderToCancel {
  id: number;
  status: string;
  transactionId: Id | null;
  businessId: Id | null;
}

export interface CancellationOutcome {
  originalStatus: string;
  finalStatus: string | undefined;
  charges: readonly EmbeddedCharge[];
  /** What staff still have to hand out. */
  cashCents: number;
}

const unanswered = new KeptRecords<Cancellation>('unanswered-cancellation:');

/** Of this run of the app: staff may confirm it again to learn what became of it. */
export const isCancellationUnanswered = (orderId: number): boolean => unanswered.peek(orderId) !== undefined;

export const findLeftCancellations = (): Promise<Cancellation[]> => unanswered.findLeft();

/** Staff don't wait for its outcome any more, so they are told of its cash. */
export const leaveCancellation = (orderId: number): void => unanswered.leave(orderId);

export const forgetCancellation = (orderId: number): Promise<void> => unanswered.drop(orderId);

/** Cancels an order with all that was paid for it. Null when nobody knows whether that was done. Raises a refusal. */
export async function cancelWithPayments(
  order: OrderToCancel,
  isReturned: boolean,
): Promise<CancellationOutcome | null> {
  const { id: orderId, transactionId, businessId, status } = order;
  const earlier = await unanswered.find(orderId);
  // Where the order still stands, the earlier one has changed nothing yet, but others may have.
  const attempt =
    earlier && isCancelled(order)
      ? earlier
      : {
          orderId,
          transactionId,
          businessId,
          isReturned,
          originalStatus: status,
          key: earlier?.key ?? generateIdempotencyKey(`cancel_${orderId}`),
        };
  await unanswered.keep(orderId, attempt);
  return ask(attempt, () => !unanswered.isLeft(orderId));
}

/** Asks for the outcome of one that staff have left. Null, too, when they have confirmed it again, or can't be told now. */
export const askForLeft = (
  cancellation: Cancellation,
  canBeTold: () => boolean,
): Promise<CancellationOutcome | null> =>
  ask(cancellation, () => unanswered.isLeft(cancellation.orderId) && canBeTold());

async function ask(attempt: Cancellation, isAwaited: () => boolean): Promise<CancellationOutcome | null> {
  const { orderId, key, originalStatus, ...facts } = attempt;
  try {
    const answer = await cancelOrRefund({ orderId, ...facts, idempotencyKey: key });
    // Its dialog and the look at what was left must not both name the cash, nor neither of them.
    if (!isAwaited()) return null;
    await unanswered.drop(orderId);
    return {
      originalStatus,
      finalStatus: answer?.status,
      charges: answer?.charges ?? [],
      cashCents: answer?.cash_to_return_cents ?? 0,
    };
  } catch (error) {
    if (!isRefusal(error)) return null;
    await unanswered.drop(orderId);
    throw error;
  }
}
