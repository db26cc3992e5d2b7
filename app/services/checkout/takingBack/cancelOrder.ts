import { savedService } from '../../../../services/SavedService';
import type { Id } from '../../../data/types';
import { translate } from '../../../i18n/translate';
import { formatOrderCode } from '../../../shared/formatters';
import { ORDER_STATUSES } from '../../../shared/vocab';
import { resumedNumber } from '../../../store/cart/resumedNumber';
import { useCartStore } from '../../../store/cart/store';
import { useOrderStore } from '../../../store/useOrderStore';
import { reasonOf } from '../../failure';
import { isPaid } from '../../orders/statusRules';
import { orderService } from '../../OrderService';
import { showCartAlert } from '../notices';

/** Cancels the order that was taken back into the cart, unless it is paid. Never rejects: the cart is given up anyway. */
export async function cancelRestoredOrderInBackground(orderId: Id | null | undefined): Promise<void> {
  if (!orderId) return;
  try {
    const order = await orderService.getOrderById(orderId);
    if (order && isPaid(order)) {
      showCartAlert(order.orderCode, translate('cart.paidStays'), 'info');
      return;
    }
    if (order?.status === ORDER_STATUSES.ABANDONED) await orderService.deleteOrder(orderId);
    else await orderService.updateOrderStatus(orderId, ORDER_STATUSES.CANCELLED);
    await savedService.removeOrderLocally(orderId).catch(() => {});
  } catch (error) {
    tellNotCancelled(orderId, error);
  }
}

export function tellNotCancelled(orderId: Id, error: unknown): void {
  const number = resumedNumber(orderId, useCartStore.getState(), useOrderStore.getState());
  const text = translate('cart.notCancelledText', {
    code: formatOrderCode(number),
    error: reasonOf(error),
  });
  // Without a number the sentence reads well, too.
  showCartAlert(translate('cart.notCancelledTitle'), text.replace(/\s+/g, ' '));
}
