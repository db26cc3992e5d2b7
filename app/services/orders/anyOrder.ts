import type { OrderRecord, OrderView, OrderViewItem } from './types';

/** An order in whatever form its caller holds it: as the backend sends it, or as screens show it. */
export interface AnyOrder extends Omit<Partial<OrderView>, keyof OrderRecord>, OrderRecord {
  specialInstructions?: string | null;
  orderType?: string | null;
}

/** Fields that an order has on screens only. */
const SHOWN_ONLY = new Set(
  `_amountsInCents payLater transactionId amountPaid paymentStatus paymentMethod displaySubtotal displayTax
  displayDiscount displayServiceFee displayProcessingFee displayTip displayTotal displayAmountPaid processingFeeCents
  processingFeePayer serviceFeePayer subtotal tax totalAmount orderNumber orderCode businessId locationId customerId
  isWalkInCustomer customerName customerPhone customerEmail customerAddress deliveryAddress deliveryLat deliveryLng
  deliveryFee deliveryInstructions fulfillmentTime fulfillmentScheduleType fulfillmentType orderType tableNumber
  specialInstructions items driverId driverProfileId driverName createdAt`.split(/\s+/),
);

const backendFieldsOf = (order: AnyOrder): OrderRecord =>
  Object.fromEntries(Object.entries(order).filter(([name]) => !SHOWN_ONLY.has(name)));

const toRow = ({ id, productId, displayPrice: _price, displayTotal: _total, ...line }: OrderViewItem) => ({
  ...line,
  id: id ?? undefined,
  item_id: productId,
  subTotal: line.total,
});

function customerOf(order: AnyOrder): OrderRecord['customer'] {
  const { customerId, customer_id: id, customerName: name, customerPhone, customerEmail } = order;
  if (!name || order.isWalkInCustomer) return null;
  return {
    id: customerId ?? id ?? undefined,
    name,
    phone: customerPhone ?? null,
    email: customerEmail ?? null,
  };
}

/** What screens call otherwise, under the backend's names. */
const renamed = (order: AnyOrder): OrderRecord => ({
  number: order.orderNumber ?? order.id,
  business_id: order.businessId ?? undefined,
  location_id: order.locationId ?? undefined,
  customer_id: order.customerId,
  customer: customerOf(order),
  subTotal: order.subtotal,
  salesTax: order.tax,
  processing_fee_cents: order.processingFeeCents,
  processing_fee_payer: order.processingFeePayer,
  service_fee_payer: order.serviceFeePayer,
  total: order.totalAmount,
  delivery_fee: order.deliveryFee,
  delivery_address: order.deliveryAddress,
  table_number: order.tableNumber === '' ? null : order.tableNumber,
  fulfillment_type: order.fulfillmentType ?? order.orderType,
  fulfillment_time: order.fulfillmentTime,
  instructions: order.specialInstructions ?? order.deliveryInstructions,
  notes: order.instructions ?? order.specialInstructions,
  created_at: order.createdAt ?? undefined,
  driver_id: order.driverId,
  driver_profile_id: order.driverProfileId,
  driver_name: order.driverName,
  payment_method: order.paymentMethod,
  payment_status: order.paymentStatus,
  transaction_id: order.transactionId,
  orderItems: order.items?.map(toRow),
});

/** Each field from the first of the records that knows it. */
export function firstKnown<Fields extends object>(...records: readonly Fields[]): Partial<Fields> {
  const known: Partial<Fields> = {};
  for (const record of records) {
    for (const field in record) known[field] ??= record[field];
  }
  return known;
}

/** The way back from `transformOrder`: the order in the backend's field names. */
export const toOrderRecord = (order: AnyOrder): OrderRecord =>
  firstKnown(backendFieldsOf(order), renamed(order));
