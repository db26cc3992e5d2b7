import { messageOf } from '../../shared/fields';
import type { OutboxOrderData } from '../../store/useOfflineStore';
import { buildPosOrderPayload } from '../PaymentOrchestrator';
import type { PosOrderInput } from '../PaymentOrchestrator';
import type { FlowContext, FlowHost } from './flow';
import { showCartAlert } from './notices';
import { toOrderInput } from './payload';

/** Makes room for the next guest. */
export function startNextOrder(host: FlowHost): void {
  host.onClearCart?.();
  host.onCustomerChange?.(null);
  host.onClearRestoredOrder?.();
  host.resetCustomerSearch();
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

type Queued = Pick<OutboxOrderData, 'mode' | 'idempotencyKey' | 'cashPayments'> & { text: string };

/** Keeps the order on this device until there is a network. It counts as taken only once it is on disk. */
export async function queueOrder(flow: FlowContext, { text, ...queued }: Queued, input?: PosOrderInput) {
  const { t, restoredOrderId } = flow;
  try {
    const orderPayload = buildPosOrderPayload({ ...toOrderInput(flow), ...input });
    await flow.enqueueOrder({ payments: [], cashPayments: [], restoredOrderId, ...queued, orderPayload });
  } catch (error) {
    console.warn('[checkout] An order could not be queued:', error);
    showCartAlert(t('pos.cart.saveFailedTitle'), t('outbox.notStored'));
    return;
  }
  flow.setShowPaymentModal(false);
  showCartAlert(t('pos.cart.savedOfflineTitle'), text, 'info');
  startNextOrder(flow);
}
