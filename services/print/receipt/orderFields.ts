import { formatFulfillmentTypeStatic } from '../../../app/i18n/formatters';
import { at, firstText, isRecord } from '../../../app/shared/fields';
import { readNumber } from '../../../app/shared/numbers';
import type { ReceiptOrderRecord } from '../../receiptRules';
import { slipText } from '../slipLines';

export type OrderLineRecord = Record<string, unknown>;

export const orderTypeOf = (order: ReceiptOrderRecord): string =>
  order.fulfillment_type || order.fulfillmentType || order.orderType || order.type || 'pickup';

/** "DINE-IN (TABLE 4)" */
export const orderTypeLabel = (order: ReceiptOrderRecord): string =>
  formatFulfillmentTypeStatic(orderTypeOf(order), order.table_number ?? order.tableNumber).toUpperCase();

export const guestOf = (order: ReceiptOrderRecord): string =>
  firstText(order.customerName, at(order.customer, 'name'), order.customer_name) || slipText('walkInGuest');

export function orderLinesOf({ items, orderItems }: ReceiptOrderRecord): OrderLineRecord[] {
  const lines = items ?? orderItems;
  return Array.isArray(lines) ? lines.filter(isRecord) : [];
}

export const quantityOf = (line: OrderLineRecord): number => readNumber(line.quantity) || 1;

export const nameOf = (line: OrderLineRecord): string =>
  firstText(line.name, line.title, at(line.item, 'name')) || slipText('itemFallback');
