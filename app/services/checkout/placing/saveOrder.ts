import { savedService } from '../../../../services/SavedService';
import { translate } from '../../../i18n/translate';
import { formatCents, formatOrderCode } from '../../../shared/formatters';
import { useOrderStore } from '../../../store/useOrderStore';
import type { OrderRecord } from '../../orders/types';
import { afterwards, startNextOrder, tellOrderFailure } from '../endings';
import { showCartAlert, tellQueued } from '../notices';
import type { CartOrder } from './cartOrder';
import { toOrderPayload } from './payload';
import { sendOrQueue } from './sendOrQueue';

// Both resolve to whether the order has left the counter. If it hasn't, staff know why.

/** Parks the order among the saved ones. */
export async function executeSaveOrder(order: CartOrder): Promise<boolean> {
  const { items, scope } = order;
  if (items.length === 0) {
    showCartAlert(translate('pos.cart.emptyCartTitle'), translate('pos.cart.emptyCartSaveMessage'));
    return false;
  }
  if (!scope.locationId) {
    showCartAlert(translate('pos.cart.noLocationTitle'), translate('pos.cart.noLocationMessage'));
    return false;
  }
  try {
    const orderPayload = toOrderPayload(order, 'abandoned', scope);
    const saved = await sendOrQueue(
      order,
      { mode: 'save_only', orderPayload },
      (idempotencyKey, restoredOrderId) =>
        restoredOrderId
          ? savedService.updateSavedOrder(restoredOrderId, { ...order, idempotencyKey })
          : savedService.saveOrder({ ...order, idempotencyKey }),
    );
    afterwards(
      () => startNextOrder(order),
      () => (saved ? tellSaved(order, saved.orderNumber) : tellQueued('pos.cart.savedOfflineMessage')),
    );
    return true;
  } catch (error) {
    tellOrderFailure(error, 'pos.cart.saveFailedTitle', 'pos.cart.saveFailedMessage');
    return false;
  }
}

/** Sends the order to the kitchen. */
export async function executePayLaterOrder(order: CartOrder): Promise<boolean> {
  try {
    if (!order.scope.locationId) throw new Error(translate('pos.cart.missingLocation'));
    const orderPayload = toOrderPayload(order, 'pending', order.scope);
    const placed = await sendOrQueue(
      order,
      { mode: 'pay_later', orderPayload },
      (idempotencyKey, restoredOrderId) =>
        savedService.savePayLaterOrder({ ...order, restoredOrderId, idempotencyKey }),
    );
    afterwards(
      () => startNextOrder(order),
      () => (placed ? tellPlaced(order, placed) : tellQueued('pos.cart.payLaterSavedOfflineMessage')),
      () => useOrderStore.getState().upsertOrder(placed),
    );
    return true;
  } catch (error) {
    tellOrderFailure(error, 'pos.cart.saveFailedTitle', 'pos.cart.payLaterFailedMessage');
    return false;
  }
}

function tellSaved({ items, totalCents }: CartOrder, id: number): void {
  const count = translate('common.item', { count: items.length });
  const text = translate('pos.cart.orderSavedSummary', { id, items: count, total: formatCents(totalCents) });
  showCartAlert(translate('pos.cart.orderSavedTitle'), text, 'success');
}

function tellPlaced({ totalCents }: CartOrder, placed: OrderRecord): void {
  const summary = { code: formatOrderCode(placed), total: formatCents(totalCents) };
  const text = translate('pos.cart.payLaterSavedSummary', summary);
  showCartAlert(translate('pos.cart.payLaterSavedTitle'), text, 'success');
}
