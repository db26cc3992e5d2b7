import { translate } from '../../i18n/translate';
import { formatCents, formatOrderCode } from '../../shared/formatters';
import { useOrderStore } from '../../store/useOrderStore';
import { getCurrentTenantScope } from '../../utils/authStorage';
import { reasonOf } from '../failure';
import { isPaid, isTerminalStatus } from '../orders/statusRules';
import type { OrderView } from '../OrderService';
import { payExistingOrder } from '../PaymentOrchestrator';
import { readPresentOrder, tellOrderChanged } from './changedOrder';
import { afterwards } from './endings';
import type { ChangeDueSummary, PaymentEntry } from './entries';
import { showCartAlert } from './notices';
import { triggerAutoPrintInBackground } from './receipt';
import { sumUpSale } from './tenders';

/** What is to be collected. Card fees that the order carries are those of another payment: this one brings its own. */
export const owedCentsOf = ({ totalAmount, serviceFee, processing_fee_cents: cardFee }: OrderView): number =>
  Math.max(0, totalAmount - serviceFee - cardFee);

function tellFailure(error: unknown): void {
  const text = translate('orders.toasts.collectPaymentFailed', { error: reasonOf(error) });
  showCartAlert(translate('payments.toasts.paymentFailedTitle'), text);
}

export const isPayable = (order: OrderView): boolean =>
  !isPaid(order) && !order.closed && !isTerminalStatus(order.status);

/** Says why nothing is to be collected for an order any more. */
export const tellNotPayable = (order: OrderView): void =>
  tellOrderChanged(order, isPaid(order) ? 'orderList.alreadyPaid' : 'orderList.statusNow');

/** The order as its payment may begin. Null, and staff know why, when nothing is to be collected any more. */
export async function findPayableOrder({ id }: OrderView): Promise<OrderView | null> {
  try {
    const order = await readPresentOrder(id);
    if (isPayable(order)) return order;
    tellNotPayable(order);
  } catch (error) {
    tellFailure(error);
  }
  return null;
}

interface CollectedPayment {
  order: OrderView;
  payments: readonly PaymentEntry[];
  /** Hides the payment dialog. It stays, with its tenders, when the payment could not be recorded. */
  onPaid: (changeDue: ChangeDueSummary | null) => void;
}

/** Records what was taken for an order that was to be paid later. */
export async function executeOrderScreenPayment({ order, payments, onPaid }: CollectedPayment) {
  const sale = sumUpSale({ serviceFee: 0, total: owedCentsOf(order) / 100 }, payments);
  const { totalCents, cashTender, tipCents } = sale;
  let paid;
  try {
    paid = await payExistingOrder({
      order,
      payments: sale.payments,
      cashPayments: sale.cashPayments,
      serviceFeeCents: sale.customerServiceFeeCents,
      processingFeeCents: sale.processingFeeCents,
      ...(tipCents > 0 && { tipCents }),
      businessId: order.businessId,
      locationId: order.locationId,
    });
  } catch (error) {
    tellFailure(error);
    return;
  }
  const { order: savedOrder } = paid;
  const orderCode = formatOrderCode(savedOrder);
  afterwards(
    () => onPaid(cashTender.changeCents > 0 ? { orderCode, totalCents, ...cashTender } : null),
    () => {
      const total = formatCents(totalCents, '');
      const text = translate('orders.toasts.paymentSuccessMessage', { orderCode, total });
      showCartAlert(translate('payments.toasts.paymentSuccessTitle'), text, 'success');
    },
    () => useOrderStore.getState().upsertOrder(savedOrder),
    () =>
      triggerAutoPrintInBackground({
        savedOrder,
        activeRestaurant: getCurrentTenantScope().activeRestaurant,
        subTotal: order.subtotal / 100,
        tax: order.tax / 100,
        total: totalCents / 100,
        cashTender,
        t: translate,
      }),
  );
}
