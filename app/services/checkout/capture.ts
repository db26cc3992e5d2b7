import { updateOrderFields } from '../../data/orders/writes';
import { invokeCapture } from '../../data/payments/functions';
import type { Id } from '../../data/types';
import { translate } from '../../i18n/translate';
import { type NumberLike, readCents } from '../../shared/numbers';
import { getCurrentTenantScope } from '../../utils/authStorage';
import { EdgeFunctionError, isNetworkError } from '../supabase/client';
import { type CaptureTask, dropTask, findTask, keepTask } from './captureTasks';
import { generateIdempotencyKey } from './keys';

export interface CaptureInput {
  orderId: Id;
  transactionId?: Id | null;
  tipCents?: NumberLike;
  businessId?: Id | null;
  locationId?: Id | null;
  previousStatus?: string | null;
}

const running = new Map<string, Promise<unknown>>();

/** One capture of an order at a time; whoever asks meanwhile gets its outcome. */
export function captureOnce(orderId: Id, capture: () => Promise<unknown>): Promise<unknown> {
  const id = String(orderId);
  const current = running.get(id) ?? capture().finally(() => running.delete(id));
  running.set(id, current);
  return current;
}

/** Completes an order and takes the payment that its card holds. */
export const captureOrderPayment = (input: CaptureInput): Promise<unknown> =>
  captureOnce(input.orderId, () => completeAndCapture(input));

async function completeAndCapture(input: CaptureInput): Promise<unknown> {
  const earlier = await findTask(Number(input.orderId));
  const task = earlier?.wasAsked ? earlier : newTask(input);
  // On disk before the order closes, so that no hold is forgotten on a closed order.
  await keepTask(task);
  try {
    await updateOrderFields({ ...task, updates: { status: 'done', closed: true } });
  } catch (error) {
    if (!isNetworkError(error)) await dropTask(task);
    throw error;
  }
  return requestCapture(task);
}

function newTask({ tipCents, transactionId, previousStatus, ...input }: CaptureInput): CaptureTask {
  const scope = getCurrentTenantScope();
  return {
    orderId: Number(input.orderId),
    transactionId: Number(transactionId) || null,
    tipCents: tipCents == null ? null : readCents(tipCents),
    businessId: Number(input.businessId ?? scope.businessId),
    locationId: Number(input.locationId ?? scope.locationId) || null,
    previousStatus: previousStatus || 'ready',
    key: generateIdempotencyKey(`cap_${input.orderId}`),
    wasAsked: false,
  };
}

/** Asks for the payment of a closed order. Only a refusal opens the order again; without one the task stays. */
export async function requestCapture(task: CaptureTask): Promise<unknown> {
  if (!task.wasAsked) await keepTask({ ...task, wasAsked: true });
  const request = {
    order_id: task.orderId,
    transaction_id: task.transactionId ?? undefined,
    tip_amount: task.tipCents ?? undefined,
    business_id: task.businessId,
    location_id: task.locationId,
  };
  try {
    const answer = await invokeCapture(request, task.key);
    await dropTask(task);
    return answer;
  } catch (error) {
    if (!isRefusal(error)) throw new Error(translate('checkout.notCaptured'), { cause: error });
    await reopen(task);
    throw error;
  }
}

/** Whether the backend decided against it, as opposed to an answer that got lost or is owed to who is signed in. */
export function isRefusal(error: unknown): boolean {
  if (!(error instanceof EdgeFunctionError) || isNetworkError(error)) return false;
  const { status, data } = error;
  if (status == null) return data != null;
  return status >= 400 && status < 500 && ![401, 403, 408, 429].includes(status);
}

async function reopen(task: CaptureTask): Promise<void> {
  try {
    await updateOrderFields({ ...task, updates: { status: task.previousStatus, closed: false } });
    await dropTask(task);
  } catch (error) {
    console.warn('[PaymentOrchestrator] Failed to revert order status after capture error:', error);
  }
}
