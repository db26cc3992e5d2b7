import { translate } from '../../../app/i18n/translate';
import { formatCustomerAddressDisplay } from '../../../app/services/googlePlaces/addressText';
import { toCents } from '../../../app/shared/formatters';
import { readStoredModifiers } from '../../../app/shared/orderOptions';
import type { SavedOrder } from '../../../services/savedOrders/types';
import type { OrderDetails } from '../detail/types';

/** A saved order as the dialog shows it. */
export function getNormalizedOrderForModal(order: SavedOrder): OrderDetails {
  const { customer, totals, deliveryInstructions } = order;
  return {
    ...order,
    isWalkInCustomer: !customer?.name,
    customerName: customer?.name || translate('common.walkInCustomer'),
    customerPhone: customer?.phone ?? null,
    customerEmail: customer?.email ?? null,
    customerAddress: formatCustomerAddressDisplay(order.deliveryAddress) || null,
    deliveryInstructions,
    notes: null,
    fulfillmentScheduleType: null,
    table_number: order.table_number === '' ? null : order.table_number,
    transactionId: null,
    paymentStatus: 'pending',
    paymentMethod: null,
    charges: [],
    subtotal: toCents(totals.subTotal),
    tax: toCents(totals.tax),
    deliveryFee: toCents(totals.deliveryFee),
    serviceFee: toCents(totals.serviceFee),
    processingFeeCents: 0,
    discount: 0,
    tip: toCents(totals.tip),
    totalAmount: toCents(totals.total),
    items: order.items.map((line) => ({ ...line, modifiers: readStoredModifiers(line.modifiers) })),
  };
}
