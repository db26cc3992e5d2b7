import type {
  Customer,
  CustomerAddressEntry,
  EmbeddedCharge,
  IsoTime,
  JsonRecord,
  Order,
  OrderFulfillment,
  OrderItem,
  Transaction,
} from '../../data/types';
import type { OrderOption } from '../../shared/orderOptions';

export interface OrderLineRecord extends Partial<OrderItem> {
  product_name?: string | null;
  productName?: string | null;
}

export type FulfillmentRecord = OrderFulfillment & { tableNumber?: number | null };

/** An order as the backend sends it, or as a checkout hands it back. */
export interface OrderRecord extends Omit<Partial<Order>, 'customer' | 'orderFulfillment' | 'orderItems'> {
  orderFulfillment?: FulfillmentRecord[] | FulfillmentRecord | null;
  customer?: (Partial<Customer> & { address?: CustomerAddressEntry | string | null }) | null;
  orderItems?: readonly OrderLineRecord[] | null;
  charges?: EmbeddedCharge[] | null;
  customer_phone?: string | null;
  notes?: string | null;
  fulfillment_time?: IsoTime | null;
  driver_name?: string | null;
  driver?: { data?: JsonRecord | null } | null;
}

export interface OrderViewItem {
  id: number | null;
  productId: number | null;
  item: OrderItem['item'];
  name: string;
  /** Cents of one unit with its modifiers. */
  price: number;
  total: number;
  displayPrice: string;
  displayTotal: string;
  quantity: number;
  modifiers: OrderOption[];
  instructions: string | null;
  done: boolean;
}

/** Amounts as texts without a currency sign. */
export interface OrderViewDisplay {
  displaySubtotal: string;
  displayTax: string;
  displayDiscount: string;
  displayServiceFee: string;
  displayProcessingFee: string;
  displayTip: string;
  displayTotal: string;
  displayAmountPaid: string;
}

/** Amounts are cents. */
export interface OrderViewAmounts {
  subtotal: number;
  tax: number;
  discount: number;
  serviceFee: number;
  processingFeeCents: number;
  processing_fee_cents: number;
  processingFeePayer: string;
  processing_fee_payer: string;
  serviceFeePayer: string;
  service_fee_payer: string;
  charges: EmbeddedCharge[];
  tip: number;
  totalAmount: number;
  amountPaid: number;
  closed: boolean;
  source: string | null;
  fulfillment_type: string | null;
  table_number: number | null;
  transactionId: number | null;
  transaction: Transaction | null;
  paymentMethod: string | null;
  paymentStatus: string;
  /** Still to be paid. */
  payLater: boolean;
  coupon: unknown;
  driverId: number | null;
  driverProfileId: number | null;
  driverName: string | null;
  createdAt: IsoTime | null;
  is_returned: boolean;
  /** Tells readers of both menu prices and orders that these are not dollars. */
  _amountsInCents: true;
}

/** An order as screens and receipts show it. */
export interface OrderView extends OrderViewDisplay, OrderViewAmounts {
  id: number;
  orderNumber: number;
  /** "#42" */
  orderCode: string;
  businessId: number | null;
  locationId: number | null;
  customerId: number | null;
  isWalkInCustomer: boolean;
  customerName: string;
  customerPhone: string | null;
  customerEmail: string | null;
  customerAddress: string | null;
  /** The same text. */
  deliveryAddress: string | null;
  deliveryLat: number | null;
  deliveryLng: number | null;
  deliveryFee: number;
  orderFulfillment: OrderFulfillment[] | OrderFulfillment | null;
  deliveryInstructions: string | null;
  notes: string | null;
  fulfillmentTime: IsoTime | null;
  fulfillmentScheduleType: string | null;
  fulfillmentType: string;
  /** Empty text without a table. */
  tableNumber: number | '';
  status: string;
  items: OrderViewItem[];
}
