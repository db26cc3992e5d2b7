import { fetchOrderById } from '../../data/orders/reads';
import { translate } from '../../i18n/translate';
import { formatOrderCode } from '../../shared/formatters';
import { showToast } from '../../store/toasts';
import { captureOnce, isRefusal, requestCapture } from './capture';
import { type CaptureTask, dropTask, findTasks } from './captureTasks';

/** Finishes captures whose outcome is unknown: to be called at start and when the network returns. Never rejects. */
export async function settlePendingCaptures(): Promise<void> {
  for (const task of await findTasks()) {
    await captureOnce(task.orderId, () => settle(task)).catch(() => {});
  }
}

async function settle(task: CaptureTask): Promise<void> {
  const order = await fetchOrderById(task.orderId, task.businessId, task.locationId);
  // Another business's staff may be signed in; its own will be back.
  if (!order) return;
  if (order.status !== 'done' || !order.closed) {
    // It never closed, or staff have decided otherwise since.
    await dropTask(task);
    return;
  }
  try {
    await requestCapture(task);
  } catch (error) {
    if (isRefusal(error)) tellRefusal(formatOrderCode(order), error);
  }
}

function tellRefusal(orderCode: string, error: unknown): void {
  const reason = error instanceof Error && error.message;
  const text = reason || translate('orders.toasts.captureFailedFallback');
  showToast('error', translate('orders.toasts.completionFailedTitle'), `${orderCode}: ${text}`, 5000);
}
