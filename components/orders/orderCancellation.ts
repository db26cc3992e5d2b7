import type { EmbeddedCharge } from '../../app/data/types';
import type { Translate } from '../../app/i18n/translate';
import { readPresentOrder } from '../../app/services/checkout/changedOrder';
import {
  type CancellationOutcome,
  cancelWithPayments,
} from '../../app/services/checkout/paying/cancellation';
import { reasonOf } from '../../app/services/failure';
import { isCancelled } from '../../app/services/orders/statusRules';
import { at, firstText } from '../../app/shared/fields';
import { formatCents } from '../../app/shared/formatters';
import { getChargeMethod, isCardLikeMethod } from '../../app/shared/paymentMethods';
import { ORDER_STATUSES, PAYMENT_STATUSES } from '../../app/shared/vocab';
import type { OrderDetails } from './detail/types';

const isCard = (charge: EmbeddedCharge) => isCardLikeMethod(getChargeMethod(charge));
const isCash = (charge: EmbeddedCharge) => getChargeMethod(charge) === 'cash';

/** What became of an order that was to be cancelled, in words for the cashier. */
export interface CancellationAudit {
  orderNumber: number;
  paymentMethod: 'split' | 'stripe' | 'cash' | 'unpaid' | 'unknown_error';
  originalStatus: string;
  finalStatus: string;
  warning?: string;
  actionRequired?: string;
  actionCompleted?: string;
}

/** Food that was handed out for cash, or for nothing, comes back with the money; a card payment says so itself. */
const isReturned = ({ status, closed, charges }: OrderDetails): boolean =>
  (closed || status === ORDER_STATUSES.DONE) && !charges.some(isCard);

function methodOf(charges: readonly EmbeddedCharge[]): CancellationAudit['paymentMethod'] {
  if (!charges.some(isCard)) return charges.some(isCash) ? 'cash' : 'unpaid';
  return charges.some(isCash) ? 'split' : 'stripe';
}

function actionOf({ charges, cashCents }: CancellationOutcome, t: Translate): Partial<CancellationAudit> {
  if (cashCents > 0) {
    return { actionRequired: t('orders.audit.refundCashAction', { amount: formatCents(cashCents, '') }) };
  }
  const cards = charges.filter(isCard);
  if (cards.length === 0) return {};
  const wasTaken = cards.some(({ refunded }) => refunded);
  return { actionCompleted: t(`orders.audit.${wasTaken ? 'stripeRefunded' : 'stripeHoldReleased'}`) };
}

const whatIsBack = ({ status, refunded, amount }: EmbeddedCharge): number =>
  status === PAYMENT_STATUSES.CANCELED ? amount : (refunded ?? 0);

/** The cards that got their money all the same; a refused one stops neither those before it nor those after it. */
async function findReturned(before: OrderDetails, t: Translate): Promise<Partial<CancellationAudit>> {
  const present = await readPresentOrder(before.id).catch(() => null);
  // Then another register has given back everything, and no payment stands.
  if (!present || isCancelled(present)) return {};
  const payments = present.charges.flatMap((charge) => {
    const known = before.charges.find(({ id }) => id === charge.id);
    const cents = whatIsBack(charge) - (known ? whatIsBack(known) : 0);
    return cents > 0 ? [`${formatCents(cents)} (•••• ${firstText(at(charge.data, 'last4'))})`] : [];
  });
  const list = payments.join(', ');
  return list ? { actionCompleted: t('orderList.partGivenBack', { payments: list }) } : {};
}

/** Cancels an order, paid or not, with all that was paid for it. Null as long as nobody knows whether it was done. */
export async function confirmOrderCancellationFlow(
  order: OrderDetails,
  t: Translate,
): Promise<CancellationAudit | null> {
  const { id: orderId, orderNumber, status } = order;
  try {
    const outcome = await cancelWithPayments(order, isReturned(order));
    if (!outcome) return null;
    // The list would learn of it too, but after an outage not at once.
    void readPresentOrder(orderId).catch(() => {});
    return {
      orderNumber,
      paymentMethod: methodOf(outcome.charges),
      originalStatus: outcome.originalStatus,
      finalStatus: outcome.finalStatus ?? ORDER_STATUSES.CANCELLED,
      ...actionOf(outcome, t),
    };
  } catch (error) {
    const reason = reasonOf(error, t, 'orders.audit.unexpectedError');
    const warning = t('orders.audit.actionFailed', { error: reason });
    const returned = await findReturned(order, t);
    return {
      orderNumber,
      paymentMethod: 'unknown_error',
      originalStatus: status,
      finalStatus: 'error',
      warning,
      ...returned,
    };
  }
}
