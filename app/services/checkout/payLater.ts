import { savedService } from '../../../services/SavedService';
import { formatOrderCode, toCents } from '../../shared/formatters';
import { useOrderStore } from '../../store/useOrderStore';
import { isNetworkError } from '../supabase/client';
import { claimActionKey } from './actionKeys';
import { afterwards, queueOrder, startNextOrder } from './endings';
import type { FlowContext } from './flow';
import { formatPrice, reasonOf, showCartAlert } from './notices';
import { toSavedOrder } from './payload';
import { mayBePaid, rewriteRestoredOrder } from './payRestoredOrder';

/** Sends the order to the kitchen and leaves it to be paid later. */
export async function executePayLaterOrder(flow: FlowContext): Promise<void> {
  const { t, restoredOrderId, total } = flow;
  flow.setIsSaving(true);
  try {
    if (!flow.getActiveRestaurantId()) throw new Error(t('pos.cart.missingLocation'));
    const idempotencyKey = await claimActionKey('payLater');
    const order = await place(flow, idempotencyKey).catch(async (error: unknown) => {
      if (!isNetworkError(error) || mayBePaid(restoredOrderId)) throw error;
      const text = t('pos.cart.payLaterSavedOfflineMessage');
      await queueOrder(flow, { mode: 'pay_later', idempotencyKey, text }, { status: 'pending' });
      return 'queued' as const;
    });
    if (order === 'queued') return;
    const text = t('pos.cart.payLaterSavedSummary', {
      code: formatOrderCode(order ?? restoredOrderId),
      total: `$${formatPrice(total)}`,
    });
    afterwards(
      () => flow.setShowPaymentModal(false),
      () => flow.onOrderComplete?.(),
      () => startNextOrder(flow),
      () => showCartAlert(t('pos.cart.payLaterSavedTitle'), text, 'success'),
      () => useOrderStore.getState().upsertOrder(order),
    );
  } catch (error) {
    const text = t('pos.cart.payLaterFailedMessage', { error: reasonOf(error, t) });
    showCartAlert(t('pos.cart.saveFailedTitle'), text);
  } finally {
    flow.setIsSaving(false);
  }
}

async function place(flow: FlowContext, idempotencyKey: string) {
  const { restoredOrderId, serviceFee, total } = flow;
  if (!restoredOrderId) {
    return savedService.savePayLaterOrder({ ...toSavedOrder(flow, 'pending'), idempotencyKey });
  }
  const order = await rewriteRestoredOrder(restoredOrderId, flow, total, {
    serviceFee,
    customerServiceFeeCents: toCents(serviceFee),
    targetStatus: 'pending',
  });
  await savedService.removeOrderLocally(restoredOrderId).catch(() => {});
  return order;
}
