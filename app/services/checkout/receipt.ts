import { printService } from '../../../services/print/PrintService';
import type { Location } from '../../data/types';
import { toCents } from '../../shared/formatters';
import { showToast } from '../../store/toasts';
import { orderService, type OrderRecord } from '../OrderService';
import type { FlowHost } from './flow';

interface PaidOrder {
  savedOrder: OrderRecord | null;
  activeRestaurant: Location | null;
  /** Dollars, as are the next two. */
  subTotal: number;
  tax: number;
  total: number;
  /** Zeros when cards paid it all. */
  cashTender: { receivedCents: number; changeCents: number };
  t: FlowHost['t'];
}

/** Prints the receipt where the location wants that, without keeping anybody waiting. */
export function triggerAutoPrintInBackground(order: PaidOrder): void {
  if (!order.savedOrder) return;
  setTimeout(() => void print(order).catch(() => {}), 0);
}

async function print({ savedOrder, activeRestaurant, subTotal, tax, total, cashTender, t }: PaidOrder) {
  if (!(await printService.loadSettings()).autoPrint) return;
  const receipt = orderService.transformOrder(savedOrder) ?? {
    ...savedOrder,
    _amountsInCents: true,
    subtotal: toCents(subTotal),
    tax: toCents(tax),
    totalAmount: toCents(total),
  };
  // Taken without a network, it has no number yet.
  const number = savedOrder?.id ? {} : { id: null, orderNumber: null };
  const { success, error } = await printService.printOrderMarkup(
    { ...receipt, ...number, cashTender },
    activeRestaurant,
  );
  if (success) return;
  const text = error || t('pos.cart.receiptPrintUnavailableMessage');
  showToast('info', t('pos.cart.receiptPrintUnavailableTitle'), text, 3500);
}
