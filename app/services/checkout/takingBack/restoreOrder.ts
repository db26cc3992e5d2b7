import type { TranslationKey } from '../../../../locales/types';
import { storage } from '../../../../platform/storage';
import { translate } from '../../../i18n/translate';
import { messageOf } from '../../../shared/fields';
import { toSeenOrder } from '../../../store/cart/orderKey';
import { reorder } from '../../../store/cart/reorder';
import { openAfter } from '../../../store/openAfter';
import { sentenceOf } from '../../failure';
import type { OrderView } from '../../orders/types';
import { isUnanswered } from '../../supabase/errors';
import { readPresentOrder, tellOrderChanged } from '../changedOrder';
import { showCartAlert } from '../notices';
import { customerOf } from './cartSettings';
import { askToReplaceCart, hasUnsavedDishes } from './replaceCart';
import { RESUME_ORDER_KEY, type ResumeOrderPayload } from './resumeOrder';

const toPayload = (order: OrderView): ResumeOrderPayload => ({
  items: reorder(order),
  customer: customerOf(order),
  deliveryAddress: order.deliveryAddress,
  type: order.fulfillmentType,
  tableNumber: order.tableNumber,
  fulfillmentTime: order.fulfillmentTime,
  deliveryInstructions: order.deliveryInstructions,
  tipCents: order.tip,
  orderId: order.id,
  orderNumber: order.orderNumber,
  seen: toSeenOrder(order),
  isResumedOrder: true,
});

/** Left behind, the order would one day take the place of another guest's cart. */
const forgetHandedOver = () => storage.removeItem(RESUME_ORDER_KEY).catch(() => {});

interface Restoring {
  orderId: number;
  /** Whether the order, as it is now, may still be taken back. */
  mayBeRestored: (order: OrderView) => boolean;
  /** Opens the counter, which loads the order into the cart. */
  openCounter: () => void;
  /** What staff read when it fails. */
  failure: TranslationKey;
}

/**
 * Hands an order over to the counter, to be changed and paid there. False when it stays: staff know why, or have given it
 * up themselves.
 */
export async function restoreOrder(restoring: Restoring): Promise<boolean> {
  const { orderId, mayBeRestored, openCounter, failure } = restoring;
  if (hasUnsavedDishes() && !(await askToReplaceCart())) return false;
  const handOver = async (order: OrderView) => {
    if (!mayBeRestored(order)) {
      tellOrderChanged(order);
      return false;
    }
    const handedOver = storage.setItem(RESUME_ORDER_KEY, JSON.stringify(toPayload(order)));
    const isOpen = await openAfter(handedOver, () => {
      openCounter();
      return true;
    });
    if (isOpen) return true;
    await handedOver.catch(() => {});
    await forgetHandedOver();
    return false;
  };
  try {
    return (await openAfter(readPresentOrder(orderId), handOver)) ?? false;
  } catch (error) {
    await forgetHandedOver();
    console.warn('[restoreOrder] An order could not be taken back:', messageOf(error) || error);
    showCartAlert(translate('common.error'), isUnanswered(error) ? sentenceOf(error) : translate(failure));
    return false;
  }
}
