import { showNativeAlert } from '../../../../platform/alert';
import { translate } from '../../../i18n/translate';
import { countDishes } from '../../../shared/dishes';
import { DOUBLE_TAP_MS } from '../../../shared/doubleTap';
import { isSameContent } from '../../../shared/sameContent';
import { useCartStore } from '../../../store/cart/store';
import { serializeOrderItemsCents } from '../../orders/lines';
import { keyOfCart } from '../placing/orderKey';

/** Whether another order in the place of the cart's would lose dishes that stand nowhere else. */
export function hasUnsavedDishes(): boolean {
  const { cartItems } = useCartStore.getState();
  if (cartItems.length === 0) return false;
  const { restoredOrderId, seen } = keyOfCart();
  // What an unanswered payment has sent of a new cart stands in no list.
  if (restoredOrderId === null) return true;
  return !isSameContent(countDishes(serializeOrderItemsCents(cartItems)), seen?.dishes);
}

const ask = (): Promise<boolean> =>
  new Promise((resolve) => {
    showNativeAlert(translate('cart.replaceTitle'), translate('cart.replaceText'), [
      { text: translate('common.cancel'), style: 'cancel', onPress: () => resolve(false) },
      { text: translate('cart.replace'), style: 'destructive', onPress: () => resolve(true) },
    ]);
  });

/** Whether staff agree to lose them. */
export async function askToReplaceCart(): Promise<boolean> {
  const askedAt = performance.now();
  const mayReplace = await ask();
  // Sooner, it was the second tap of a double one on what has led here, and nobody has read the question.
  return performance.now() - askedAt < DOUBLE_TAP_MS ? askToReplaceCart() : mayReplace;
}
