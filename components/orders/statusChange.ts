import { moveOrder } from '../../app/data/orders/writes';
import { labelled } from '../../app/i18n/labelled';
import { translate } from '../../app/i18n/translate';
import { readPresentOrder, tellOrderChanged } from '../../app/services/checkout/changedOrder';
import { NotCapturedYetError, tellNotTaken } from '../../app/services/checkout/paying/capture';
import { reasonOf, sentenceOf } from '../../app/services/failure';
import { isCancelled } from '../../app/services/orders/statusRules';
import type { OrderView } from '../../app/services/orders/types';
import { orderService } from '../../app/services/OrderService';
import { isUnanswered } from '../../app/services/supabase/errors';
import { formatCents } from '../../app/shared/formatters';
import { ORDER_STATUSES } from '../../app/shared/vocab';
import { showToast } from '../../app/store/toasts';
import { useOrderStore } from '../../app/store/useOrderStore';
import { awaitsTip } from './orderRules';

const { DONE } = ORDER_STATUSES;

/** Once more when there was no answer: only that may have got lost, and each step ends the same done once or twice. */
async function answered<Result>(step: () => Promise<Result>): Promise<Result> {
  try {
    return await step();
  } catch (error) {
    if (!isUnanswered(error)) throw error;
    return step();
  }
}

/**
 * Closes an order and takes the money that its card holds. Gives the cents that were added as a tip, since another
 * register may have completed it with another one; null when staff know of another outcome.
 */
async function complete(order: OrderView, tip?: number): Promise<number | null> {
  const { id, transactionId, status: previousStatus } = order;
  const finish = () => orderService.finalizeOrderPayment(id, transactionId, { tip, previousStatus });
  try {
    const done = await answered(finish);
    useOrderStore.getState().upsertOrder(done);
    if (done && isCancelled(done)) {
      tellOrderChanged(done);
      return null;
    }
    return done ? done.tip - order.tip : 0;
  } catch (error) {
    if (error instanceof NotCapturedYetError) {
      const text = labelled(order.orderCode, error.message);
      showToast('info', translate('orders.toasts.completedTitle'), text);
      return null;
    }
    const present = isUnanswered(error) ? null : await readPresentOrder(id).catch(() => null);
    if (!present || !isCancelled(present)) throw error;
    tellOrderChanged(present);
    return null;
  }
}

/** Writes the status over the one that staff saw. Whatever another register has made of the order stands. */
async function move(order: OrderView, status: string): Promise<boolean> {
  const { id: orderId, businessId, locationId, status: from } = order;
  const updates = { status, ...(status === DONE && { closed: true }) };
  const moved = await answered(() => moveOrder({ orderId, businessId, locationId, from, updates }));
  if (moved) {
    useOrderStore.getState().upsertOrder(moved);
    return true;
  }
  const present = await readPresentOrder(orderId);
  if (present.status !== status) tellOrderChanged(present);
  return present.status === status;
}

const tellUnanswered = ({ orderCode: code }: OrderView): void =>
  showToast('error', translate('orderList.noAnswerTitle'), translate('orderList.maybeCompleted', { code }));

function tellFailure(order: OrderView, status: string, error: unknown): void {
  const reason = reasonOf(error);
  const ref = /ERR-[a-z\d]+/i.exec(reason)?.[0];
  console.error('[Orders] Failed to update order status:', { orderId: order.id, status, ref }, error);
  const text = ref
    ? translate('orders.toasts.updateFailedRef', { ref })
    : translate('orders.toasts.updateFailedDetail', { error: reason });
  tellNotTaken(error, translate('orders.toasts.updateFailedTitle'), text);
}

/** Takes an order to its next step. False when it stays, or waits for the answer about a tip. */
export async function executeOrderStatusUpdate(
  order: OrderView,
  status: string,
  askForTip: (order: OrderView) => void,
): Promise<boolean> {
  if (status === DONE && awaitsTip(order)) {
    askForTip(order);
    return false;
  }
  try {
    if (status !== DONE || !order.transactionId) return await move(order, status);
    await complete(order);
    return true;
  } catch (error) {
    if (status === DONE && isUnanswered(error)) tellUnanswered(order);
    else tellFailure(order, status, error);
    return false;
  }
}

/** Completes an order after the question about a tip, which is given in dollars. */
export async function confirmTip(order: OrderView, tip: number): Promise<boolean> {
  const { orderNumber } = order;
  let addedCents;
  try {
    addedCents = await complete(order, tip);
  } catch (error) {
    if (isUnanswered(error)) {
      tellUnanswered(order);
      return false;
    }
    console.error('[Orders] Error finalizing tip payment:', { orderId: order.id, tip }, error);
    tellNotTaken(error, translate('orders.toasts.completionFailedTitle'), sentenceOf(error));
    return false;
  }
  if (addedCents === null) return true;
  const text =
    addedCents > 0
      ? translate('orders.toasts.completedWithTip', { orderNumber, tip: formatCents(addedCents, '') })
      : translate('orders.toasts.completedDone', { orderNumber });
  showToast('success', translate('orders.toasts.completedTitle'), text);
  return true;
}
