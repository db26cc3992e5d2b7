import { savedService } from '../../../../services/SavedService';
import type { Id } from '../../../data/types';
import { translate } from '../../../i18n/translate';
import { messageOf } from '../../../shared/fields';
import { formatOrderCode } from '../../../shared/formatters';
import { toSeenOrder } from '../../../store/cart/orderKey';
import { toCartOrderType } from '../../../store/cart/orderType';
import { resumedNumber } from '../../../store/cart/resumedNumber';
import { NO_GUEST, useCartStore } from '../../../store/cart/store';
import type { OrderKey } from '../../../store/cart/types';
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
    await orderService.deleteOrder(orderId);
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

/** Deletes what a refused payment has parked of a cart, unless another register has gone on with it. Never rejects. */
async function dropParkedCopy({ seen, restoredOrderId }: OrderKey): Promise<void> {
  if (!seen || restoredOrderId) return;
  try {
    const parked = await orderService.getOrderById(seen.id);
    const lineIds = parked && toSeenOrder(parked).lineIds;
    if (String(lineIds) === String(seen.lineIds)) await savedService.deleteSavedOrder(seen.id);
  } catch (error) {
    // Staff find it among the saved orders.
    console.warn('[cancelOrder] A parked cart could not be deleted:', messageOf(error) || error);
  }
}

/** The next guest has promised no tip. Who gets a delivery stays: staff see it, and may have entered it first. */
function forgetGuest(): void {
  const isDelivery = toCartOrderType(useCartStore.getState().orderType) === 'delivery';
  useCartStore.setState({ tipCents: 0, ...(isDelivery ? {} : NO_GUEST) });
}

/** Takes something out of the cart. Once that is empty, nobody comes back for what was parked of it. */
export async function takeOut(change: () => void): Promise<void> {
  const { orderKey } = useCartStore.getState();
  change();
  if (useCartStore.getState().cartItems.length > 0) return;
  // Of an order that was taken back, staff may be changing all dishes.
  if (!useOrderStore.getState().restoredOrderId) forgetGuest();
  if (orderKey) await dropParkedCopy(orderKey);
}
