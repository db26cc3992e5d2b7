import type { IsoTime } from '../../data/types';
import type { NumberLike } from '../numbers';

type Text = string | null | undefined;

export interface SalesReportLine {
  name?: Text;
  item?: { name?: Text } | null;
  quantity?: NumberLike;
  total?: NumberLike;
  subTotal?: NumberLike;
}

interface SalesReportFulfillment {
  fee?: NumberLike;
  method?: Text;
}

/** What the report reads of an order, be it a backend row or the order book's display order. Cents. */
export interface SalesReportOrder {
  id?: NumberLike;
  transaction_id?: NumberLike;
  transactionId?: NumberLike;
  status?: Text;
  totalAmount?: NumberLike;
  total?: NumberLike;
  subTotal?: NumberLike;
  subtotal?: NumberLike;
  salesTax?: NumberLike;
  tax?: NumberLike;
  tip?: NumberLike;
  serviceFee?: NumberLike;
  service_fee?: NumberLike;
  delivery_fee?: NumberLike;
  deliveryFee?: NumberLike;
  discount?: NumberLike;
  orderFulfillment?: SalesReportFulfillment[] | SalesReportFulfillment | null;
  fulfillment_type?: Text;
  fulfillmentType?: Text;
  is_returned?: boolean | null;
  items?: SalesReportLine[] | null;
  orderItems?: SalesReportLine[] | null;
}

/** What the report reads of a payment charge. Cents. */
export interface SalesReportCharge {
  order_id?: NumberLike;
  amount?: NumberLike;
  refunded?: NumberLike;
  status?: Text;
  payment_method?: Text;
}

export interface SalesReportOptions {
  periodLabel?: string;
  unknownItemLabel?: string;
  notice?: string;
}

export interface PaymentBuckets {
  cash: number;
  card: number;
  terminal: number;
  manual: number;
  manualKeyedIn: number;
  cardUi: number;
  total: number;
}

export interface FulfillmentBucket {
  count: number;
  revenue: number;
}

export type FulfillmentKind = 'dine-in' | 'pickup' | 'delivery';

export interface OrderStatistics {
  totalOrders: number;
  completed: number;
  open: number;
  cancelled: number;
  refunded: number;
  pending: number;
  inProcess: number;
  ready: number;
}

export interface SoldItem {
  name: string;
  quantity: number;
  revenue: number;
}

/** One period's sales. Amounts are dollars. */
export interface UnifiedSalesReport {
  periodLabel: string;
  /** To be told wherever the figures stand, such as that older sales are missing. */
  notice?: string;
  /** When the figures were read, for papers that are printed later. */
  generatedAt?: IsoTime;
  summary: {
    netRevenue: number;
    grossOrderValue: number;
    subtotal: number;
    salesTax: number;
    tips: number;
    serviceFee: number;
    deliveryFee: number;
    discounts: number;
    totalRefunds: number;
    totalReturns: number;
    totalCancelled: number;
    totalPending: number;
  };
  /** The buckets overlap: card = terminal + manual, manual = manualKeyedIn + cardUi, total = cash + card. */
  payment: PaymentBuckets & {
    counts: PaymentBuckets;
    breakdown: Pick<PaymentBuckets, 'terminal' | 'manual' | 'manualKeyedIn' | 'cardUi' | 'cash'>;
  };
  fulfillment: Record<FulfillmentKind, FulfillmentBucket> & { totalRevenue: number };
  statistics: OrderStatistics;
  items: SoldItem[];
}
