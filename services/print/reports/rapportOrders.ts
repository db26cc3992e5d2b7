/*
 * Lists a driver's orders with payment method and total, under a heading that depends on whether
 * every order is delivered.
 */
import { formatPaymentMethodStatic } from '../../../app/i18n/formatters';
import { formatOrderCode, toCents } from '../../../app/shared/formatters';
import { readWhole } from '../../../app/shared/numbers';
import { bold, thinRule } from '../markup';
import { entry, leftText, moneyOfCents, slipText } from '../slipLines';
import type { PrintMarkup } from '../types';
import type { RapportOrder } from './rapportRecord';

/**
 * Limits the lines only; the heading still counts all orders, so 20 orders show as 20 above twelve
 * lines.
 */
const LISTED = 12;

/**
 * Either side is enough: delivered by dispatch or assignment, or done by kitchen or order status.
 */
const isDelivered = ({ dispatchStatus, assignment, kitchenStatus, status }: RapportOrder) =>
  [dispatchStatus, assignment?.status].includes('delivered') || [kitchenStatus, status].includes('done');

function orderLine(order: RapportOrder): PrintMarkup {
  // Only an exact true means cents; null or a missing flag sends the total through toCents.
  const { _amountsInCents: isInCents } = order;
  const method = formatPaymentMethodStatic(order.paymentMethod || order.payment_method || 'CARD');
  const total = order.totalAmount ?? order.total ?? 0;
  return entry(
    `${formatOrderCode(order)} (${method.toUpperCase()})`,
    moneyOfCents(isInCents === true ? readWhole(total) : toCents(total)),
  );
}

export function rapportOrderLines(
  orders: readonly RapportOrder[] | null | undefined,
  lineWidth: number,
): PrintMarkup[] {
  // Returns no rule either, so callers need not check for an empty list.
  if (!orders?.length) return [];
  const title = orders.every(isDelivered) ? 'deliveredOrdersTitle' : 'assignedDeliveredTitle';
  return [
    leftText(slipText(title, { count: orders.length }), bold),
    ...orders.slice(0, LISTED).map(orderLine),
    thinRule(lineWidth),
  ];
}
