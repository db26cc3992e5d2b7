import { moveOrder } from '../../app/data/orders/writes';
import { translate } from '../../app/i18n/translate';
import { NotCapturedYetError } from '../../app/services/checkout/capture';
import { readPresentOrder, tellOrderChanged } from '../../app/services/checkout/changedOrder';
import { reasonOf, sentenceOf } from '../../app/services/checkout/notices';
import { orderService, type OrderView } from '../../app/services/OrderService';
import { ORDER_STATUSES } from '../../app/shared/vocab';
import { showToast } from '../../app/store/toasts';
import { useOrderStore } from '../../app/store/useOrderStore';
import { holdsKeyedInCard } from './orderRules';

const { DONE } = ORDER_STATUSES;

/** Closes an order and takes the money that its card holds. False when that money is still to come. */
async function complete(order: OrderView, tip?: number): Promise<boolean> {
  const { id, transactionId, status: previousStatus } = order;
  try {
    const done = await orderService.finalizeOrderPayment(id, transactionId, { tip, previousStatus });
    useOrderStore.getState().upsertOrder(done);
    return true;
  } catch (error) {
    if (!(error instanceof NotCapturedYetError)) throw error;
    showToast('info', translate('orders.toasts.completedTitle'), error.message);
    return false;
  }
}

/** Writes the status over the one that staff saw. Whatever another register has made of the order stands. */
async function move(order: OrderView, status: string): Promise<boolean> {
  const { id: orderId, businessId, locationId, status: from } = order;
  const updates = { status, ...(status === DONE && { closed: true }) };
  const moved = await moveOrder({ orderId, businessId, locationId, from, updates });
  if (moved) {
    useOrderStore.getState().upsertOrder(moved);
    return true;
  }
  const present = await readPresentOrder(orderId);
  if (present.status !== status) tellOrderChanged(present);
  return present.status === status;
}

function tellFailure(order: OrderView, status: string, error: unknown): void {
  const reason = reasonOf(error, translate);
  const ref = /ERR-[a-z\d]+/i.exec(reason)?.[0];
  console.error('[Orders] Failed to update order status:', { orderId: order.id, status, ref }, error);
  const text = ref
    ? translate('orders.toasts.updateFailedRef', { ref })
    : translate('orders.toasts.updateFailedDetail', { error: reason });
  showToast('error', translate('orders.toasts.updateFailedTitle'), text);
}

/** Takes an order to its next step. False when it stays, or waits for the answer about a tip. */
export async function executeOrderStatusUpdate(
  order: OrderView,
  status: string,
  askForTip: (order: OrderView) => void,
): Promise<boolean> {
  if (status === DONE && holdsKeyedInCard(order)) {
    askForTip(order);
    return false;
  }
  try {
    if (status !== DONE || !order.transactionId) return await move(order, status);
    await complete(order);
    return true;
  } catch (error) {
    tellFailure(order, status, error);
    return false;
  }
}

/** Completes an order after the question about a tip, which is given in dollars. */
export async function confirmTip(order: OrderView, tip: number): Promise<boolean> {
  const { orderNumber } = order;
  try {
    if (!(await complete(order, tip))) return true;
  } catch (error) {
    console.error('[Orders] Error finalizing tip payment:', { orderId: order.id, tip }, error);
    showToast('error', translate('orders.toasts.completionFailedTitle'), sentenceOf(error, translate));
    return false;
  }
  const text =
    tip > 0
      ? translate('orders.toasts.completedWithTip', { orderNumber, tip: tip.toFixed(2) })
      : translate('orders.toasts.completedDone', { orderNumber });
  showToast('success', translate('orders.toasts.completedTitle'), text);
  return true;
}
