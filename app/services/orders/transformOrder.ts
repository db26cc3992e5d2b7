import { translate } from '../../i18n/translate';
import { firstText, textField } from '../../shared/fields';
import { formatOrderCode } from '../../shared/formatters';
import { readWhole } from '../../shared/numbers';
import { readStoredModifiers } from '../../shared/orderOptions';
import { ORDER_STATUSES } from '../../shared/vocab';
import { amountsOf, centsToDisplay, paymentOf } from './amounts';
import { deliveryPlaceOf } from './deliveryPlace';
import { DB_TO_UI_STATUS_MAP } from './statusRules';
import type { FulfillmentRecord, OrderLineRecord, OrderRecord, OrderView, OrderViewItem } from './types';

function toItem(line: OrderLineRecord): OrderViewItem {
  const price = readWhole(line.price);
  const total = readWhole(line.total ?? line.subTotal);
  return {
    id: line.id ?? null,
    productId: line.item_id ?? null,
    item: line.item ?? null,
    // What the guest ordered; the menu may call it otherwise by now.
    name:
      line.name ||
      line.product_name ||
      line.productName ||
      line.item?.name ||
      translate('common.unknownItem'),
    price,
    total,
    displayPrice: centsToDisplay(price),
    displayTotal: centsToDisplay(total),
    quantity: line.quantity || 1,
    modifiers: readStoredModifiers(line.modifiers),
    instructions: line.instructions || null,
    done: Boolean(line.done),
  };
}

/** The backend sends lines in any order, which would make them jump on the screen. */
const inOrderOfEntry = (lines: readonly OrderLineRecord[]) =>
  lines.toSorted((a, b) => (a.id ?? 0) - (b.id ?? 0));

type Fulfillment = FulfillmentRecord | undefined;

function customerOf({ customer, ...order }: OrderRecord, fulfillment: Fulfillment) {
  // Every program writes its own kind of contact, and a screen can't show a record as a text.
  const contact = fulfillment?.contact;
  const name = firstText(customer?.name, contact?.name);
  return {
    customerId: order.customer_id ?? null,
    isWalkInCustomer: !name,
    customerName: name || translate('common.walkInCustomer'),
    customerPhone: firstText(customer?.phone, contact?.phone, order.customer_phone) || null,
    customerEmail: firstText(customer?.email, contact?.email) || null,
  };
}

/** How and when the guest gets the order. */
const handoverOf = (order: OrderRecord, fulfillment: Fulfillment) => ({
  fulfillmentType: fulfillment?.method || order.fulfillment_type || 'pickup',
  fulfillment_type: order.fulfillment_type ?? null,
  fulfillmentTime: fulfillment?.fulfillmentTime || order.fulfillment_time || null,
  fulfillmentScheduleType: textField(fulfillment?.settings, 'type') || null,
  tableNumber: fulfillment?.tableNumber ?? order.table_number ?? ('' as const),
  table_number: order.table_number ?? null,
  deliveryFee: fulfillment?.fee ?? order.delivery_fee ?? 0,
  deliveryInstructions: fulfillment?.instructions || order.instructions || null,
  notes: order.notes || order.instructions || fulfillment?.instructions || null,
});

const driverOf = ({ driver, ...order }: OrderRecord) => ({
  driverId: order.driver_id ?? null,
  driverProfileId: order.driver_profile_id ?? null,
  driverName: order.driver_name || textField(driver?.data, 'name') || null,
});

function payersOf(order: OrderRecord) {
  const processingFeePayer = order.processing_fee_payer || 'merchant';
  const serviceFeePayer = order.service_fee_payer || 'customer';
  return {
    processingFeePayer,
    processing_fee_payer: processingFeePayer,
    serviceFeePayer,
    service_fee_payer: serviceFeePayer,
  };
}

/** The order as screens and receipts show it, in the language of this moment. */
export function transformOrder(order: OrderRecord): OrderView;
export function transformOrder(order: OrderRecord | null | undefined): OrderView | null;
export function transformOrder(order: OrderRecord | null | undefined): OrderView | null {
  if (!order) return null;
  const { orderFulfillment = null } = order;
  const fulfillment = Array.isArray(orderFulfillment) ? orderFulfillment[0] : (orderFulfillment ?? undefined);
  const id = order.id ?? 0;
  const number = order.number ?? id;
  const status = DB_TO_UI_STATUS_MAP[order.status ?? ''] || order.status || ORDER_STATUSES.PENDING;
  return {
    id,
    orderNumber: number,
    orderCode: formatOrderCode(number),
    businessId: order.business_id ?? null,
    locationId: order.location_id ?? null,
    status,
    closed: Boolean(order.closed),
    is_returned: Boolean(order.is_returned),
    source: order.source ?? null,
    createdAt: order.created_at ?? null,
    items: inOrderOfEntry(order.orderItems ?? []).map(toItem),
    ...customerOf(order, fulfillment),
    ...deliveryPlaceOf(order, fulfillment),
    ...handoverOf(order, fulfillment),
    orderFulfillment,
    ...driverOf(order),
    ...amountsOf(order),
    ...payersOf(order),
    ...paymentOf(order, status),
    transactionId: order.transaction_id ?? null,
    transaction: order.transaction ?? null,
    paymentMethod: order.payment_method ?? null,
    coupon: order.coupon ?? null,
    _amountsInCents: true,
  };
}
