import { fetchOrderById } from '../../../data/orders/reads';
import { updateOrderFields } from '../../../data/orders/writes';
import { invokeCapture } from '../../../data/payments/functions';
import type { Id } from '../../../data/types';
import { labelled } from '../../../i18n/labelled';
import { translate } from '../../../i18n/translate';
import { at, textField } from '../../../shared/fields';
import { formatOrderCode } from '../../../shared/formatters';
import { type NumberLike, readCents } from '../../../shared/numbers';
import { showToast } from '../../../store/toasts';
import { getCurrentTenantScope } from '../../../utils/authStorage';
import { sentenceOf } from '../../failure';
import { KeptRecords } from '../../keptRecords';
import { alertStaff } from '../../payments/notices';
import { isRefusal, isUnanswered } from '../../supabase/errors';
import { generateIdempotencyKey } from '../keys';
import { tellLateTip } from './lateTip';

/** A completed order whose card payment still has to be captured. */
interface CaptureTask {
  orderId: number;
  transactionId: number | null;
  tipCents: number | null;
  businessId: number;
  locationId: number | null;
  /** Where the order goes back to when the backend refuses. */
  previousStatus: string;
  key: string;
  /** Whether the backend may have heard of it. */
  wasAsked: boolean;
}

const tasks = new KeptRecords<CaptureTask>('pending-capture:');

/** The order is done; only its card payment is still to be taken, which this register goes on asking for. */
export class NotCapturedYetError extends Error {}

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
function captureOnce(orderId: Id, capture: () => Promise<unknown>): Promise<unknown> {
  const id = String(orderId);
  const current = running.get(id) ?? capture().finally(() => running.delete(id));
  running.set(id, current);
  return current;
}

/** Completes an order and takes the payment that its card holds. */
export const captureOrderPayment = (input: CaptureInput): Promise<unknown> =>
  captureOnce(input.orderId, () => completeAndCapture(input));

async function completeAndCapture(input: CaptureInput): Promise<unknown> {
  const earlier = await tasks.find(Number(input.orderId));
  const task = earlier?.wasAsked ? earlier : newTask(input);
  // On disk before the order closes, so that no hold is forgotten on a closed order.
  await tasks.keep(task.orderId, task);
  try {
    await updateOrderFields({ ...task, updates: { status: 'done', closed: true } });
  } catch (error) {
    if (!isUnanswered(error)) await tasks.drop(task.orderId);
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
async function requestCapture(task: CaptureTask): Promise<unknown> {
  if (!task.wasAsked) await tasks.keep(task.orderId, { ...task, wasAsked: true });
  const request = {
    order_id: task.orderId,
    transaction_id: task.transactionId ?? undefined,
    tip_amount: task.tipCents ?? undefined,
    business_id: task.businessId,
    location_id: task.locationId,
  };
  try {
    const answer = await invokeCapture(request, task.key);
    await tasks.drop(task.orderId);
    void tellLateTip(task.orderId, answer);
    return answer;
  } catch (error) {
    if (!isRefusal(error)) throw new NotCapturedYetError(translate('checkout.notCaptured'), { cause: error });
    await reopen(task);
    throw error;
  }
}

async function reopen(task: CaptureTask): Promise<void> {
  try {
    await updateOrderFields({ ...task, updates: { status: task.previousStatus, closed: false } });
    await tasks.drop(task.orderId);
  } catch (error) {
    console.warn('[PaymentOrchestrator] Failed to revert order status after capture error:', error);
  }
}

export const countPendingCaptures = async (): Promise<number> => (await tasks.findAll()).length;

/** Finishes captures whose outcome is unknown: to be called at start and when the network returns. Never rejects. */
export async function settlePendingCaptures(): Promise<void> {
  for (const task of await tasks.findAll()) {
    await captureOnce(task.orderId, () => settle(task)).catch(() => {});
  }
}

async function settle(task: CaptureTask): Promise<void> {
  const order = await fetchOrderById(task.orderId, task.businessId, task.locationId);
  // Another business's staff may be signed in; its own will be back.
  if (!order) return;
  if (order.status !== 'done' || !order.closed) {
    // It never closed, or staff have decided otherwise since.
    await tasks.drop(task.orderId);
    return;
  }
  try {
    await requestCapture(task);
  } catch (error) {
    if (isRefusal(error)) tellRefusal(formatOrderCode(order), error);
  }
}

function tellRefusal(orderCode: string, error: unknown): void {
  const text = sentenceOf(error, translate, 'orders.toasts.captureFailedFallback');
  tellNotTaken(error, translate('orders.toasts.completionFailedTitle'), labelled(orderCode, text), 5000);
}

/**
 * Tells why an order was not completed. Where the hold of one of several payments has expired, that stays on the screen
 * until somebody has read it: the others pay the order, so nothing reminds of the missing money later.
 */
export function tellNotTaken(error: unknown, title: string, text: string, durationMs?: number): void {
  if (textField(at(error, 'data'), 'code') === 'PARTLY_UNPAID') alertStaff(title, text);
  else showToast('error', title, text, durationMs);
}
