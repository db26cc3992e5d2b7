import { invokeCheckout } from '../../../data/payments/functions';
import { translate } from '../../../i18n/translate';
import { formatCents } from '../../../shared/formatters';
import { storedCartIsRead, useCartStore } from '../../../store/cart/store';
import { isCancelled, isPaid } from '../../orders/statusRules';
import type { OrderView } from '../../orders/types';
import { orderService } from '../../OrderService';
import { alertStaff } from '../../payments/notices';
import { isRefusal } from '../../supabase/errors';
import { orderKeyOf } from '../keys';
import {
  askForLeft,
  type Cancellation,
  findLeftCancellations,
  forgetCancellation,
  isCancellationUnanswered,
} from './cancellation';
import { type CashSale, dropCashSale, findLeftCashSales, isPresentUnread, leaveCashSale } from './cashSale';

const unitsOf = (lines: readonly { quantity: number }[]) =>
  lines.reduce((sum, { quantity }) => sum + quantity, 0);

/** It still looks unpaid. What was added since is another order's. */
async function emptyCart({ orderKey }: CashSale, { items }: OrderView): Promise<void> {
  await storedCartIsRead;
  const cart = useCartStore.getState();
  if (cart.orderKey?.key === orderKeyOf(orderKey) && unitsOf(cart.cartItems) === unitsOf(items))
    cart.clearCart();
}

/**
 * Another register may have taken the money instead. Asked once more under the payment's key, the backend repeats the lost
 * answer or refuses. Without money, and for an order that is over, it can't book anything.
 */
async function hasPaid({ orderKey }: CashSale, { id, businessId }: OrderView): Promise<boolean> {
  try {
    await invokeCheckout({ business_id: businessId, order_id: id }, orderKey);
    return true;
  } catch (error) {
    if (!isRefusal(error)) throw error;
    return false;
  }
}

let isHeldBack = false;

async function tellSale(sale: CashSale): Promise<void> {
  const order = await orderService.getOrderById(sale.orderId);
  // Another business's staff may be signed in; its own will be back.
  if (!order) return;
  // The backend may still be at it.
  if (!isPaid(order) && !isCancelled(order)) return;
  const isBooked = await hasPaid(sale, order);
  // Somebody may be paying by now, this order or the next one, or be waiting for the change.
  const left = await findLeftCashSales();
  if (isHeldBack || isPresentUnread() || !left.some(({ orderKey }) => orderKey === sale.orderKey)) return;
  await dropCashSale(sale.orderKey);
  if (!isBooked) return;
  await emptyCart(sale, order);
  const text = translate('payment.cashPaidText', {
    code: order.orderCode,
    received: formatCents(sale.receivedCents),
    change: formatCents(sale.changeCents),
  });
  alertStaff(translate('payment.alreadyPaidTitle'), text);
}

async function tellCancellation(cancellation: Cancellation): Promise<void> {
  const order = await orderService.getOrderById(cancellation.orderId);
  if (!order) return;
  if (!isCancelled(order)) {
    // It never arrived, unless the backend is still at it. As long as the order is open, staff decide anew.
    if (order.closed && !isCancellationUnanswered(order.id)) await forgetCancellation(order.id);
    return;
  }
  const { cashCents = 0 } = (await askForLeft(cancellation, () => !isHeldBack)) ?? {};
  if (cashCents <= 0) return;
  const amount = formatCents(cashCents, '');
  alertStaff(order.orderCode, translate('orders.audit.refundCashAction', { amount }));
}

async function tellAll(): Promise<void> {
  // What fails now is told at the next start, or when the network returns.
  for (const sale of await findLeftCashSales()) await tellSale(sale).catch(() => {});
  for (const cancellation of await findLeftCancellations()) {
    await tellCancellation(cancellation).catch(() => {});
  }
}

let running: Promise<void> | null = null;

/** Tells what cash is to be handed out, where the app ended or staff went on before they could read it. Never rejects. */
export function tellLeftCash(): Promise<void> {
  running ??= tellAll().finally(() => (running = null));
  return running;
}

/** To be called when the dialog of a payment has ended, whichever way: its answer may be missing. */
export function endCashSale(): void {
  leaveCashSale();
  // A look that is under way may have passed it by.
  void Promise.resolve(running).then(tellLeftCash);
}

/** Until the returned function is called, a guest pays or gets the change, and could be given that of another one instead. */
export function holdBackLeftCash(): () => void {
  isHeldBack = true;
  return () => {
    isHeldBack = false;
    endCashSale();
  };
}
