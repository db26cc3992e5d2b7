import type { NumberLike } from '../app/shared/numbers';

/**
 * An order as whoever prints it holds it: from the order book, the dispatch board, a report or an older client.
 * A fact may stand under several names, and none of them is certain.
 */
export interface ReceiptOrderRecord {
  id?: NumberLike;
  number?: NumberLike;
  orderNumber?: NumberLike;
  orderCode?: NumberLike;
  createdAt?: string | number | Date | null;
  created_at?: string | number | Date | null;
  deliveredAt?: string | number | Date | null;
  status?: string | null;

  fulfillment_type?: string | null;
  fulfillmentType?: string | null;
  orderType?: string | null;
  type?: string | null;
  table_number?: NumberLike;
  tableNumber?: NumberLike;

  isWalkInCustomer?: boolean | null;
  customerName?: string | null;
  customer_name?: string | null;
  customerPhone?: unknown;
  customer_phone?: unknown;
  customer?: unknown;
  contact?: unknown;
  orderFulfillment?: unknown;
  assignment?: unknown;
  deliveryAddress?: unknown;
  customerAddress?: unknown;
  delivery_address?: unknown;
  deliveryInstructions?: string | null;
  notes?: string | null;
  instructions?: string | null;
  driverName?: string | null;
  driverPhone?: string | null;
  station?: string | null;

  items?: unknown;
  orderItems?: unknown;

  /** The amounts are whole cents; without this they are dollars. */
  _amountsInCents?: boolean | null;
  subtotal?: NumberLike;
  subTotal?: NumberLike;
  tax?: NumberLike;
  salesTax?: NumberLike;
  deliveryFee?: NumberLike;
  delivery_fee?: NumberLike;
  serviceFee?: NumberLike;
  service_fee?: NumberLike;
  discount?: NumberLike;
  tip?: NumberLike;
  totalAmount?: NumberLike;
  total?: NumberLike;
  /** Cents in every record. */
  processingFeeCents?: NumberLike;
  processing_fee_cents?: NumberLike;

  transaction?: unknown;
  charges?: unknown;
  transactionId?: NumberLike;
  transaction_id?: NumberLike;
  paymentMethod?: string | null;
  payment_method?: string | null;
  paymentStatus?: string | null;
  payment_status?: string | null;
  payLater?: boolean | null;
  amountPaid?: NumberLike;
  cashTender?: ReceiptCashTender | null;
}

export interface ReceiptCashTender {
  receivedCents: number;
  changeCents: number;
}
