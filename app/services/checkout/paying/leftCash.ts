import { translate } from '../../../i18n/translate';
import { at } from '../../../shared/fields';
import { formatCents } from '../../../shared/formatters';
import { readWhole } from '../../../shared/numbers';
import { storedCartIsRead, useCartStore } from '../../../store/cart/store';
import { isCancelled } from '../../orders/statusRules';
import type { OrderView } from '../../orders/types';
import { orderService } from '../../OrderService';
import { alertStaff } from '../../payments/notices';
import {
  askForLeft,
  type Cancellation,
  findLeftCancellations,
  forgetCancellation,
  isCancellationUnanswered,
} from './cancellation';
import { type CashSale, findLeftCashSales, forgetCashSale } from './cashSale';

const unitsOf = (lines: readonly { quantity: number }[]) =>
  lines.reduce((sum, { quantity }) => sum + quantity, 0);

/** It looks unpaid since the restart. What was added since is another order's. */
async function emptyCart({ orderKey }: CashSale, { items }: OrderView): Promise<void> {
  await storedCartIsRead;
  const cart = useCartStore.getState();
  if (cart.orderKey?.key === orderKey && unitsOf(cart.cartItems) === unitsOf(items)) cart.clearCart();
}

/** Another register may have taken the money for it instead. */
function isPaidWith({ receivedCents }: CashSale, { charges }: OrderView): boolean {
  const received = charges.map(({ data }) => readWhole(at(data, 'received_cents')));
  return received.reduce((sum, cents) => sum + cents, 0) === receivedCents;
}

async function tellSale(sale: CashSale): Promise<void> {
  const order = await orderService.getOrderById(sale.orderId);
  // Another business's staff may be signed in; its own will be back.
  if (!order) return;
  await forgetCashSale();
  if (!isPaidWith(sale, order)) return;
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
  const { cashCents = 0 } = (await askForLeft(cancellation)) ?? {};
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
