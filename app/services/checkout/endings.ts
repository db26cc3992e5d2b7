import { messageOf } from '../../shared/fields';
import type { OutboxOrderData } from '../../store/useOfflineStore';
import { getCurrentTenantScope } from '../../utils/authStorage';
import type { FlowContext } from './flow';
import { showCartAlert } from './notices';
import { claimOrderKey, claimTry } from './orderKey';
import type { PosOrderPayload } from './types';

/** Makes room for the next guest, unless the location was left meanwhile, and its cart with it. */
export function startNextOrder(flow: FlowContext, isSold = false): void {
  if (flow.getActiveRestaurantId() !== getCurrentTenantScope().locationId) return;
  if (isSold) flow.onOrderComplete?.();
  flow.onClearCart?.();
  flow.onCustomerChange?.(null);
  flow.onClearRestoredOrder?.();
  flow.resetCustomerSearch();
}

/** The order stands by now: what fails here must not look as if it didn't, or it would be entered once more. */
export function afterwards(...steps: (() => unknown)[]): void {
  for (const step of steps) {
    try {
      step();
    } catch (error) {
      console.warn('[checkout] A step after the order was recorded failed:', messageOf(error) || error);
    }
  }
}

/** Keeps the order on this device until there is a network. It counts as taken only once it is on disk. */
export async function queueOrder(
  { t, enqueueOrder, taxRate }: FlowContext,
  order: OutboxOrderData & { orderPayload: PosOrderPayload; idempotencyKey: string },
): Promise<boolean> {
  try {
    const cartTry = await claimTry(order.orderPayload, order.idempotencyKey);
    await enqueueOrder({ payments: [], cashPayments: [], cartTry, taxRate, ...order });
    return true;
  } catch (error) {
    console.warn('[checkout] An order could not be queued:', error);
    showCartAlert(t('pos.cart.saveFailedTitle'), t('outbox.notStored'));
    return false;
  }
}

/** Leaves it to the outbox to save the order or to send it to the kitchen. */
export async function queueUnpaidOrder(
  flow: FlowContext,
  mode: 'save_only' | 'pay_later',
  orderPayload: PosOrderPayload,
): Promise<void> {
  const { t, restoredOrderId } = flow;
  const idempotencyKey = await claimOrderKey();
  const order = { mode, orderPayload, idempotencyKey, restoredOrderId };
  if (!(await queueOrder(flow, order))) return;
  const text = mode === 'save_only' ? 'pos.cart.savedOfflineMessage' : 'pos.cart.payLaterSavedOfflineMessage';
  flow.setShowPaymentModal(false);
  showCartAlert(t('pos.cart.savedOfflineTitle'), t(text), 'info');
  startNextOrder(flow);
}
