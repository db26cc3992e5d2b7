import type { OrderRecord, OrderView, OrderViewItem } from './types';

/** An order in whatever form its caller holds it: as the backend sends it, or as screens show it. */
export interface HeldOrder extends Omit<Partial<OrderView>, keyof OrderRecord>, OrderRecord {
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

const backendFieldsOf = (held: HeldOrder): OrderRecord =>
  Object.fromEntries(Object.entries(held).filter(([name]) => !SHOWN_ONLY.has(name)));

const toRow = ({ id, productId, displayPrice: _price, displayTotal: _total, ...line }: OrderViewItem) => ({
  ...line,
  id: id ?? undefined,
  item_id: productId,
  subTotal: line.total,
});

function customerOf(held: HeldOrder): OrderRecord['customer'] {
  const { customerId, customer_id: id, customerName: name, customerPhone, customerEmail } = held;
  if (!name || held.isWalkInCustomer) return null;
  return {
    id: customerId ?? id ?? undefined,
    name,
    phone: customerPhone ?? null,
    email: customerEmail ?? null,
  };
}

/** What screens call otherwise, under the backend's names. */
const renamed = (held: HeldOrder): OrderRecord => ({
  number: held.orderNumber ?? held.id,
  business_id: held.businessId ?? undefined,
  location_id: held.locationId ?? undefined,
  customer_id: held.customerId,
  customer: customerOf(held),
  subTotal: held.subtotal,
  salesTax: held.tax,
  processing_fee_cents: held.processingFeeCents,
  processing_fee_payer: held.processingFeePayer,
  service_fee_payer: held.serviceFeePayer,
  total: held.totalAmount,
  delivery_fee: held.deliveryFee,
  delivery_address: held.deliveryAddress,
  table_number: held.tableNumber === '' ? null : held.tableNumber,
  fulfillment_type: held.fulfillmentType ?? held.orderType,
  fulfillment_time: held.fulfillmentTime,
  instructions: held.specialInstructions ?? held.deliveryInstructions,
  notes: held.instructions ?? held.specialInstructions,
  created_at: held.createdAt ?? undefined,
  driver_id: held.driverId,
  driver_profile_id: held.driverProfileId,
  driver_name: held.driverName,
  payment_method: held.paymentMethod,
  payment_status: held.paymentStatus,
  transaction_id: held.transactionId,
  orderItems: held.items?.map(toRow),
});

/** Each field from the first of the records that knows it. */
export function firstKnown<Fields extends object>(...records: readonly Fields[]): Partial<Fields> {
  const known: Partial<Fields> = {};
  for (const record of records) {
    for (const field in record) known[field] ??= record[field];
  }
  return known;
}

/** The way back from `transformOrder`: the held order in the backend's field names. */
export const toOrderRecord = (held: HeldOrder): OrderRecord =>
  firstKnown(backendFieldsOf(held), renamed(held));
