import { toCents } from '../formatters';
import { type NumberLike, readWhole } from '../numbers';
import { PAYMENT_METHODS } from '../vocab';

/** An order that a driver brings, as the dispatch board or a report knows it. */
export interface BroughtOrder {
  paymentStatus?: string | null;
  paymentMethod?: string | null;
  payment_method?: string | null;
  /** Still to be paid. */
  payLater?: boolean | null;
  totalAmount?: NumberLike;
  total?: NumberLike;
  /** False marks dollars. */
  _amountsInCents?: boolean | null;
  /** The delivery that brings it. */
  assignment?: { is_cash_order?: boolean | null } | null;
}

/** Whether the driver has yet to collect the money at the door. */
export function isOrderCodOrUnpaidCash(order: BroughtOrder | null | undefined): boolean {
  if (!order || order.paymentStatus?.toLowerCase() === 'paid') return false;
  const method = order.paymentMethod || order.payment_method;
  return method?.toLowerCase() === PAYMENT_METHODS.CASH || order.payLater === true;
}

/**
 * What a driver's orders brought by card and online. Cash from the door stays out, also once it is booked and the order
 * counts as paid: the driver's statement has it among the cash collected.
 */
export function sumCardOrdersCents(orders: readonly BroughtOrder[]): number {
  return orders
    .filter((order) => !order.assignment?.is_cash_order && !isOrderCodOrUnpaidCash(order))
    .reduce((sum, { totalAmount, total, _amountsInCents: isInCents }) => {
      const amount = totalAmount ?? total;
      return sum + (isInCents === false ? toCents(amount) : readWhole(amount));
    }, 0);
}
