import { toOrderPayload } from '../../../services/savedOrders/payload';
import { savedService } from '../../../services/SavedService';
import { formatOrderCode } from '../../shared/formatters';
import { useOrderStore } from '../../store/useOrderStore';
import { isNetworkError } from '../supabase/client';
import { afterwards, queueUnpaidOrder, startNextOrder } from './endings';
import { tellFailure } from './failures';
import type { FlowContext } from './flow';
import { formatPrice, showCartAlert } from './notices';
import { withOrderKey } from './orderKey';
import { toSavedOrder } from './payload';

/** Sends the order to the kitchen and leaves it to be paid later. */
export async function executePayLaterOrder(flow: FlowContext): Promise<void> {
  const { t } = flow;
  flow.setIsSaving(true);
  try {
    if (!flow.getActiveRestaurantId()) throw new Error(t('pos.cart.missingLocation'));
    await place(flow);
  } catch (error) {
    tellFailure(error, t, 'pos.cart.saveFailedTitle', 'pos.cart.payLaterFailedMessage');
  } finally {
    flow.setIsSaving(false);
  }
}

async function place(flow: FlowContext): Promise<void> {
  const { t, restoredOrderId, total } = flow;
  const payload = toSavedOrder(flow, 'pending');
  const queued = toOrderPayload(payload, 'pending');
  try {
    const order = await withOrderKey({}, (idempotencyKey) =>
      savedService.savePayLaterOrder({ ...payload, idempotencyKey, restoredOrderId }),
    );
    const text = t('pos.cart.payLaterSavedSummary', {
      code: formatOrderCode(order),
      total: `$${formatPrice(total)}`,
    });
    afterwards(
      () => flow.setShowPaymentModal(false),
      () => startNextOrder(flow, true),
      () => showCartAlert(t('pos.cart.payLaterSavedTitle'), text, 'success'),
      () => useOrderStore.getState().upsertOrder(order),
    );
  } catch (error) {
    if (!isNetworkError(error)) throw error;
    await queueUnpaidOrder(flow, 'pay_later', queued);
  }
}
