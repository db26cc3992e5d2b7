import { translate } from '../../../i18n/translate';
import { formatOrderCode } from '../../../shared/formatters';
import { contentOf } from '../../../store/cart/lines';
import { flushCartPersistKey } from '../../../store/cart/persistence';
import { reorder } from '../../../store/cart/reorder';
import { CART_STORAGE_KEY, useCartStore } from '../../../store/cart/store';
import { useOrderStore } from '../../../store/useOrderStore';
import { alertStaff } from '../../payments/notices';
import type { OrderEndedError } from './orderErrors';

/** Lets the cart go on as an order of its own, with what the one that ended can't take any more, and says so. */
export function leaveOrder({ order, isCancelled, lines }: OrderEndedError): void {
  const { restoredOrderId, clearRestoredOrderId } = useOrderStore.getState();
  // What its guest has promised stays with a paid order.
  const rest = isCancelled ? {} : { ...contentOf(reorder({ items: lines })), tipCents: 0 };
  useCartStore.setState({ ...rest, orderKey: null, resumedOrder: null });
  // The cart first: after a restart in between, it would sell the dishes of the other order once more.
  void flushCartPersistKey(CART_STORAGE_KEY).catch(() => {});
  clearRestoredOrderId();
  // Nobody has seen the copy that a refused payment has parked.
  if (isCancelled && !restoredOrderId) return;
  const text = isCancelled ? 'orderList.cancelledApart' : 'orderList.restApart';
  alertStaff(translate('orderList.changedTitle'), translate(text, { code: formatOrderCode(order) }));
}
