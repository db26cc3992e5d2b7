import { formatFulfillmentTypeStatic } from '../../../app/i18n/formatters';
import { at, firstText } from '../../../app/shared/fields';
import type { ReceiptOrderRecord } from '../../receiptOrder';
import type { ReceiptLine } from '../../receiptRules';
import { slipText } from '../slipLines';

export const orderTypeOf = (order: ReceiptOrderRecord): string =>
  order.fulfillment_type || order.fulfillmentType || order.orderType || order.type || 'pickup';

/** "DINE-IN (TABLE 4)" */
export const orderTypeLabel = (order: ReceiptOrderRecord): string =>
  formatFulfillmentTypeStatic(orderTypeOf(order), order.table_number ?? order.tableNumber).toUpperCase();

export const guestOf = (order: ReceiptOrderRecord): string =>
  firstText(order.customerName, at(order.customer, 'name'), order.customer_name) || slipText('walkInGuest');

/** "2x Pizza" */
export const dishText = ({ quantity, name }: ReceiptLine): string =>
  `${quantity}x ${name || slipText('itemFallback')}`;
