import type { EmbeddedCharge } from '../../data/types';
import { formatCents } from '../../shared/formatters';
import { type NumberLike, readWhole } from '../../shared/numbers';
import { ACTIVE_KDS_ORDER_STATUSES, STANDING_PAYMENT_STATUSES } from '../../shared/vocab';
import type { OrderRecord } from './types';

/** 250 is "2.50". */
export const centsToDisplay = (cents: NumberLike): string => formatCents(cents, '');

export function amountsOf(order: OrderRecord) {
  const subtotal = readWhole(order.subTotal);
  const tax = readWhole(order.salesTax);
  const discount = readWhole(order.discount);
  const serviceFee = readWhole(order.serviceFee);
  const processingFee = readWhole(order.processing_fee_cents);
  const tip = readWhole(order.tip);
  const totalAmount =
    order.total == null
      ? subtotal + tax + serviceFee + processingFee + tip - discount
      : readWhole(order.total);
  const amountPaid = readWhole(order.transaction?.charged);
  return {
    displaySubtotal: centsToDisplay(subtotal),
    displayTax: centsToDisplay(tax),
    displayDiscount: centsToDisplay(discount),
    displayServiceFee: centsToDisplay(serviceFee),
    displayProcessingFee: centsToDisplay(processingFee),
    displayTip: centsToDisplay(tip),
    displayTotal: centsToDisplay(totalAmount),
    displayAmountPaid: centsToDisplay(amountPaid),
    subtotal,
    tax,
    discount,
    serviceFee,
    processingFeeCents: processingFee,
    processing_fee_cents: processingFee,
    tip,
    totalAmount,
    amountPaid,
  };
}

function chargesOf({ transaction, charges }: OrderRecord): EmbeddedCharge[] {
  if (Array.isArray(transaction?.charges)) return transaction.charges;
  return Array.isArray(charges) ? charges : [];
}

export function paymentOf(order: OrderRecord, status: string) {
  const charges = chargesOf(order);
  const isPaid = charges.some((charge) => STANDING_PAYMENT_STATUSES.includes(charge.status));
  return {
    charges,
    paymentStatus: order.payment_status || order.transaction?.status || (isPaid ? 'paid' : 'pending'),
    payLater:
      (!order.transaction_id || !isPaid) &&
      ACTIVE_KDS_ORDER_STATUSES.includes(status) &&
      order.payment_status !== 'paid',
  };
}
