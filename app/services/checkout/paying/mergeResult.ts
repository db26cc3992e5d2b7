import type { CheckoutAnswer } from '../../../data/payments/functions';
import type { EmbeddedCharge, Transaction } from '../../../data/types';
import type { OrderRecord, OrderView } from '../../orders/types';
import type { PosOrderPayload } from '../types';

/** An order in whatever form its caller holds it: as the backend sends it, or as screens show it. */
export interface HeldOrder extends Omit<Partial<OrderView>, keyof OrderRecord>, OrderRecord {
  specialInstructions?: string | null;
  orderType?: string | null;
}

type SentPayload = Partial<PosOrderPayload>;

interface MergeInput {
  baseOrder?: HeldOrder | null;
  /** What creating the order answered. */
  rpcResult?: OrderRecord | null;
  orderPayload?: SentPayload | null;
  checkoutResult?: CheckoutAnswer | null;
  fallbackTransactionId?: number | null;
}

/** An order with its payment, in the backend's field names. */
export interface SettledOrder extends OrderRecord {
  charges: EmbeddedCharge[];
  transaction: Transaction;
}

/** Fields that an order has on screens only. */
const DISPLAY_ONLY = new Set(
  `_amountsInCents payLater transactionId amountPaid paymentStatus paymentMethod displaySubtotal displayTax
  displayDiscount displayServiceFee displayProcessingFee displayTip displayTotal displayAmountPaid processingFeeCents
  processingFeePayer serviceFeePayer subtotal tax totalAmount orderNumber orderCode businessId locationId customerId
  isWalkInCustomer customerName customerPhone customerEmail customerAddress deliveryAddress deliveryLat deliveryLng
  deliveryFee deliveryInstructions fulfillmentTime fulfillmentScheduleType fulfillmentType orderType tableNumber
  specialInstructions items driverId driverProfileId driverName createdAt`.split(/\s+/),
);

function linesOf(held: HeldOrder, created: OrderRecord, sent: SentPayload): OrderRecord['orderItems'] {
  const rows = created.orderItems ?? held.orderItems;
  if (rows) return rows;
  return (
    held.items?.map(
      ({ id, productId, item, name, price, total, quantity, modifiers, instructions, done }) => ({
        id: id ?? undefined,
        item_id: productId,
        item,
        name,
        price,
        total,
        subTotal: total,
        quantity,
        modifiers,
        instructions,
        done,
      }),
    ) ??
    sent.items ??
    []
  );
}

function customerOf(held: HeldOrder, created: OrderRecord, sent: SentPayload): OrderRecord['customer'] {
  const known = created.customer ?? held.customer;
  if (known) return known;
  if (!held.customerName || held.isWalkInCustomer) return sent.customer ?? null;
  const { customerId, customer_id: id, customerName: name, customerPhone, customerEmail } = held;
  return {
    id: customerId ?? id ?? undefined,
    name,
    phone: customerPhone ?? null,
    email: customerEmail ?? null,
  };
}

/** The held order as a record with the backend's field names. */
function toRecord(held: HeldOrder, created: OrderRecord, sent: SentPayload): OrderRecord {
  const kept: OrderRecord = Object.fromEntries(
    Object.entries(held).filter(([name]) => !DISPLAY_ONLY.has(name)),
  );
  return {
    ...kept,
    number: held.number ?? held.orderNumber ?? held.id ?? null,
    business_id: held.business_id ?? held.businessId ?? sent.business_id,
    location_id: held.location_id ?? held.locationId ?? sent.location_id,
    customer_id: held.customer_id ?? held.customerId ?? sent.customer_id ?? null,
    subTotal: held.subTotal ?? held.subtotal ?? sent.subTotal ?? 0,
    salesTax: held.salesTax ?? held.tax ?? sent.salesTax ?? 0,
    discount: held.discount ?? sent.discount ?? 0,
    serviceFee: held.serviceFee ?? sent.serviceFee ?? 0,
    processing_fee_cents:
      held.processing_fee_cents ?? held.processingFeeCents ?? sent.processing_fee_cents ?? 0,
    processing_fee_payer:
      held.processing_fee_payer ?? held.processingFeePayer ?? sent.processing_fee_payer ?? 'merchant',
    service_fee_payer: held.service_fee_payer ?? held.serviceFeePayer ?? sent.service_fee_payer ?? 'customer',
    tip: held.tip ?? sent.tip ?? 0,
    total: held.total ?? held.totalAmount ?? sent.total ?? 0,
    delivery_fee: held.delivery_fee ?? held.deliveryFee ?? sent.delivery_fee ?? 0,
    delivery_address: held.delivery_address ?? held.deliveryAddress ?? sent.delivery_address ?? null,
    table_number:
      held.table_number ?? (held.tableNumber === '' ? null : held.tableNumber) ?? sent.table_number ?? null,
    fulfillment_type:
      held.fulfillment_type ?? held.fulfillmentType ?? held.orderType ?? sent.fulfillment_type ?? 'pickup',
    fulfillment_time: held.fulfillment_time ?? held.fulfillmentTime ?? sent.scheduled_time ?? null,
    instructions:
      held.instructions ?? held.specialInstructions ?? held.deliveryInstructions ?? sent.instructions ?? null,
    notes: held.notes ?? held.instructions ?? held.specialInstructions ?? sent.instructions ?? null,
    created_at: held.created_at ?? held.createdAt ?? undefined,
    driver_id: held.driver_id ?? held.driverId ?? null,
    driver_profile_id: held.driver_profile_id ?? held.driverProfileId ?? null,
    driver_name: held.driver_name ?? held.driverName ?? null,
    payment_method: held.payment_method ?? held.paymentMethod ?? sent.payment_method ?? null,
    payment_status: held.payment_status ?? held.paymentStatus ?? null,
    transaction_id: held.transaction_id ?? held.transactionId ?? null,
    orderItems: linesOf(held, created, sent),
    orderFulfillment: created.orderFulfillment ?? held.orderFulfillment ?? null,
    customer: customerOf(held, created, sent),
  };
}

const statusAfter = (base: OrderRecord, answered: string | null | undefined): string => {
  if (answered && answered !== 'succeeded') return answered;
  const status = base.status ?? 'draft';
  return ['draft', 'abandoned'].includes(status.toLowerCase()) ? 'pending' : status;
};

/** The order as a checkout left it, whatever its caller held before. */
export function mergeCheckoutOrderResult(input: MergeInput): SettledOrder {
  const { baseOrder, rpcResult, orderPayload, checkoutResult: answer, fallbackTransactionId } = input;
  const base = baseOrder || rpcResult ? toRecord(baseOrder ?? {}, rpcResult ?? {}, orderPayload ?? {}) : {};
  const before: Partial<Transaction> = base.transaction ?? {};
  const transactionId = answer?.transaction_id ?? base.transaction_id ?? fallbackTransactionId ?? null;
  const charges = answer?.charges ?? before.charges ?? base.charges ?? [];
  const total = answer?.total ?? base.total ?? 0;
  const paymentStatus =
    answer?.payment_status ??
    (answer?.status === 'succeeded' ? 'paid' : (base.payment_status ?? 'authorized'));
  return {
    ...base,
    status: statusAfter(base, answer?.status),
    payment_status: paymentStatus,
    payment_method: answer?.payment_method ?? base.payment_method,
    tip: answer?.tip ?? base.tip ?? 0,
    total,
    serviceFee: answer?.service_fee_cents ?? base.serviceFee ?? 0,
    processing_fee_cents: answer?.processing_fee_cents ?? base.processing_fee_cents ?? 0,
    processing_fee_payer: answer?.processing_fee_payer ?? base.processing_fee_payer ?? 'merchant',
    service_fee_payer: answer?.service_fee_payer ?? base.service_fee_payer ?? 'customer',
    restaurant_fee_cents: answer?.restaurant_fee_cents ?? base.restaurant_fee_cents ?? 0,
    customer_service_fee_cents:
      answer?.customer_service_fee_cents ??
      answer?.service_fee_cents ??
      base.customer_service_fee_cents ??
      base.serviceFee ??
      0,
    platform_fee_cents: answer?.platform_fee_cents ?? base.platform_fee_cents ?? 0,
    transaction_id: transactionId,
    charges,
    transaction: {
      ...before,
      id: transactionId ?? 0,
      total,
      charged: answer?.charged ?? before.charged ?? (paymentStatus === 'paid' ? total : 0),
      status:
        answer?.payment_status === 'paid' ? 'succeeded' : (answer?.status ?? before.status ?? 'succeeded'),
      charges,
    },
  };
}

/** The payment is booked by now: nothing that goes wrong here may look like a failed sale. */
export function mergeOrKeep(input: MergeInput, order: OrderRecord): OrderRecord {
  try {
    return mergeCheckoutOrderResult(input);
  } catch (error) {
    console.warn('[PaymentOrchestrator] The paid order could not be merged:', error);
    return order;
  }
}
