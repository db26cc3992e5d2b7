import { storage } from '../../../../platform/storage';
import type { CustomerAddressEntry, Id, IsoTime } from '../../../data/types';
import { translate } from '../../../i18n/translate';
import { keepAddress } from '../../../store/cart/deliveryAddress';
import { toCartOrderType } from '../../../store/cart/orderType';
import { flushCartPersistKey } from '../../../store/cart/persistence';
import { CART_STORAGE_KEY, useCartStore } from '../../../store/cart/store';
import type { CartCustomer, CartLine, OrderTiming, SeenOrder } from '../../../store/cart/types';
import { useOrderStore } from '../../../store/useOrderStore';
import { showCartAlert } from '../notices';

export const RESUME_ORDER_KEY = 'resumeOrder';

/** An order that the lists of orders hand over to be changed and paid; prices in dollars. */
export interface ResumeOrderPayload {
  items?: (Partial<CartLine> & { modifiers?: CartLine['toppings'] | null })[] | null;
  customer?: CartCustomer | null;
  /** Where a delivery goes, whatever addresses its customer has. */
  deliveryAddress?: CustomerAddressEntry | string | null;
  type?: string | null;
  fulfillment_type?: string | null;
  tableNumber?: Id | null;
  table_number?: Id | null;
  orderTiming?: OrderTiming | null;
  fulfillmentTime?: IsoTime | null;
  deliveryInstructions?: string | null;
  tipCents?: number | null;
  orderId?: Id | null;
  orderNumber?: Id | null;
  seen?: SeenOrder | null;
  isResumedOrder?: boolean | null;
}

function toCartLines(items: ResumeOrderPayload['items']): CartLine[] {
  return (items ?? []).flatMap(({ id, product, toppings, modifiers, quantity, ...line }, position) => {
    if (!product) return [];
    const instructions = line.specialInstructions || line.instructions || '';
    return {
      id: id ?? `${product.id}_${position}_${Date.now()}_${Math.random()}`,
      product,
      toppings: toppings ?? modifiers ?? [],
      specialInstructions: instructions,
      instructions,
      quantity: quantity || 1,
    };
  });
}

async function takeOver(text: string): Promise<number> {
  const order: ResumeOrderPayload = JSON.parse(text);
  const { customer, fulfillmentTime, orderId } = order;
  const lines = toCartLines(order.items);
  useCartStore.getState().loadResumedOrder({
    items: lines,
    customer: customer ? keepAddress(customer, order.deliveryAddress) : null,
    type: toCartOrderType(order.fulfillment_type ?? order.type),
    tableNumber: String(order.table_number ?? order.tableNumber ?? ''),
    // A time was chosen because the guest wants the order then.
    orderTiming: fulfillmentTime ? 'later' : order.orderTiming,
    fulfillmentTime,
    deliveryInstructions: order.deliveryInstructions,
    tipCents: order.tipCents,
    order: orderId ? { id: orderId, number: order.orderNumber, seen: order.seen } : null,
  });
  if (orderId && order.isResumedOrder) {
    // The lines first: after a restart an id without them would have the next guest pay this order.
    await flushCartPersistKey(CART_STORAGE_KEY);
    useOrderStore.getState().setRestoredOrderId(orderId);
  }
  await storage.removeItem(RESUME_ORDER_KEY);
  return lines.length;
}

/** An empty cart that was left is the next guest's, whatever it was meant for. */
function forgetOrderWithoutLines(): void {
  const { cartItems, clearCart } = useCartStore.getState();
  const isEmpty = useCartStore.persist.hasHydrated() && cartItems.length === 0;
  if (useOrderStore.getState().restoredOrderId && isEmpty) clearCart();
}

/** Puts the order that waits to be taken over into the cart, in place of whatever that held. */
export async function resumeSavedOrderFromStorage(): Promise<void> {
  const text = await storage.getItem(RESUME_ORDER_KEY).catch(() => null);
  if (!text) {
    forgetOrderWithoutLines();
    return;
  }
  const { setIsLoadingResumeOrder } = useCartStore.getState();
  setIsLoadingResumeOrder(true);
  try {
    const count = await takeOver(text);
    const message = translate('pos.screen.orderResumedMessage', { count });
    showCartAlert(translate('pos.screen.orderResumedTitle'), message, 'success');
  } catch (error) {
    console.warn('[resumeOrder] An order could not be taken over:', error);
    showCartAlert(translate('common.error'), translate('pos.screen.resumeOrderError'));
  } finally {
    setIsLoadingResumeOrder(false);
  }
}
