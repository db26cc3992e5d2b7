import { toOrderPayload } from '../../../services/savedOrders/payload';
import type { SavedOrder } from '../../../services/savedOrders/types';
import { savedService } from '../../../services/SavedService';
import { isNetworkError } from '../supabase/client';
import { afterwards, queueUnpaidOrder, startNextOrder } from './endings';
import { tellFailure } from './failures';
import type { FlowContext } from './flow';
import { formatPrice, showCartAlert } from './notices';
import { withOrderKey } from './orderKey';
import { toSavedOrder } from './payload';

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
  } catch (error) {
    tellFailure(error, t, 'pos.cart.saveFailedTitle', 'pos.cart.saveFailedMessage');
  } finally {
    flow.setIsSaving(false);
  }
}

async function save(flow: FlowContext): Promise<void> {
  const { restoredOrderId } = flow;
  const order = toSavedOrder(flow, 'abandoned');
  const queued = toOrderPayload(order, 'abandoned');
  try {
    const saved = await withOrderKey({}, (idempotencyKey) =>
      restoredOrderId
        ? savedService.updateSavedOrder(restoredOrderId, { ...order, idempotencyKey })
        : savedService.saveOrder({ ...order, idempotencyKey }),
    );
    afterwards(
      () => tellSaved(flow, saved),
      () => startNextOrder(flow),
    );
  } catch (error) {
    if (!isNetworkError(error)) throw error;
    await queueUnpaidOrder(flow, 'save_only', queued);
  }
}

function tellSaved({ t, cartItems, total }: FlowContext, { orderNumber }: SavedOrder): void {
  const items = t('common.item', { count: cartItems.length });
  const amount = `$${formatPrice(total)}`;
  const text = t('pos.cart.orderSavedSummary', { id: orderNumber, items, total: amount });
  showCartAlert(t('pos.cart.orderSavedTitle'), text, 'success');
}
