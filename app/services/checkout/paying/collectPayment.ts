import { openAfter } from '../../../store/openAfter';
import { getCurrentTenantScope } from '../../../utils/authStorage';
import { isPaid, isPayable } from '../../orders/statusRules';
import type { OrderView } from '../../orders/types';
import { readPresentOrder, tellOrderChanged } from '../changedOrder';
import { tellOrderFailure, tellPaymentFailure } from '../endings';
import type { PaymentEntry } from './entries';
import { finishPayment, type OnPaid } from './finishPayment';
import { payExistingOrder } from './payExistingOrder';
import { sumUpSale } from './tenders';

/** What is to be collected. Card fees that the order carries are those of another payment: this one brings its own. */
export const owedCentsOf = ({ totalAmount, serviceFee, processing_fee_cents: cardFee }: OrderView): number =>
  Math.max(0, totalAmount - serviceFee - cardFee);

const FAILED = ['payments.toasts.paymentFailedTitle', 'orders.toasts.collectPaymentFailed'] as const;

/** Says why nothing is to be collected for an order any more. */
export const tellNotPayable = (order: OrderView): void =>
  tellOrderChanged(order, isPaid(order) ? 'orderList.alreadyPaid' : 'orderList.statusNow');

/** Opens the payment of an order as it is now, or says why nothing is to be collected any more. */
export async function openPayment({ id }: OrderView, open: (order: OrderView) => void): Promise<void> {
  try {
    await openAfter(readPresentOrder(id), (order) => {
      if (isPayable(order)) open(order);
      else tellNotPayable(order);
    });
  } catch (error) {
    tellOrderFailure(error, ...FAILED);
  }
}

interface CollectedPayment {
  order: OrderView;
  payments: readonly PaymentEntry[];
  onPaid: OnPaid;
}

/** Records what was taken for an order that was to be paid later. */
export async function executeOrderScreenPayment({ order, payments, onPaid }: CollectedPayment) {
  const sale = sumUpSale({ serviceFee: 0, total: owedCentsOf(order) / 100 }, payments);
  const { customerServiceFeeCents, processingFeeCents, tipCents } = sale;
  try {
    const paid = await payExistingOrder({
      order,
      payments: sale.payments,
      cashPayments: sale.cashPayments,
      serviceFeeCents: customerServiceFeeCents,
      processingFeeCents,
      ...(tipCents > 0 && { tipCents }),
      businessId: order.businessId,
      locationId: order.locationId,
    });
    finishPayment(paid.order, sale, getCurrentTenantScope().activeRestaurant, onPaid);
  } catch (error) {
    tellPaymentFailure(error, ...FAILED);
  }
}
