import { savedService } from '../../../services/SavedService';
import { isNetworkError } from '../supabase/client';
import { claimActionKey } from './actionKeys';
import { afterwards, queueOrder, startNextOrder } from './endings';
import type { FlowContext } from './flow';
import { formatPrice, reasonOf, showCartAlert } from './notices';
import { toSavedOrder } from './payload';
import { mayBePaid } from './payRestoredOrder';

/** Parks the cart among the saved orders. */
export async function executeSaveOrder(flow: FlowContext): Promise<void> {
  const { t, cartItems } = flow;
  flow.setIsSaving(true);
  try {
    if (cartItems.length === 0) {
      showCartAlert(t('pos.cart.emptyCartTitle'), t('pos.cart.emptyCartSaveMessage'));
    } else if (!flow.getActiveRestaurantId()) {
      showCartAlert(t('pos.cart.noLocationTitle'), t('pos.cart.noLocationMessage'));
    } else {
      await save(flow);
    }
  } finally {
    flow.setIsSaving(false);
  }
}

async function save(flow: FlowContext): Promise<void> {
  const { t, restoredOrderId } = flow;
  const idempotencyKey = await claimActionKey('save');
  try {
    const payload = { ...toSavedOrder(flow, 'abandoned'), idempotencyKey };
    const saved = await (restoredOrderId
      ? savedService.updateSavedOrder(restoredOrderId, payload)
      : savedService.saveOrder(payload));
    afterwards(
      () => tellSaved(flow, saved?.id ?? restoredOrderId),
      () => startNextOrder(flow),
    );
  } catch (error) {
    if (isNetworkError(error) && !mayBePaid(restoredOrderId)) {
      const text = t('pos.cart.savedOfflineMessage');
      await queueOrder(flow, { mode: 'save_only', idempotencyKey, text }, { status: 'abandoned' });
    } else {
      const text = t('pos.cart.saveFailedMessage', { error: reasonOf(error, t) });
      showCartAlert(t('pos.cart.saveFailedTitle'), text);
    }
  }
}

function tellSaved({ t, cartItems, total }: FlowContext, id: FlowContext['restoredOrderId']): void {
  const items = t('common.item', { count: cartItems.length });
  const text = t('pos.cart.orderSavedSummary', { id, items, total: `$${formatPrice(total)}` });
  showCartAlert(t('pos.cart.orderSavedTitle'), text, 'success');
}
