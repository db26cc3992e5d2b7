import type { CustomerAddressEntry, IsoTime } from '../../data/types';
import type { NumberLike } from '../../shared/numbers';
import type { OrderOption } from '../../shared/orderOptions';

/** A line of a new order, in cents. `price` is that of one unit with its modifiers. */
export interface OrderItemLine {
  item_id: number | null;
  name: string;
  quantity: number;
  price: number;
  subTotal: number;
  discount: number;
  salesTax: number;
  total: number;
  modifiers: OrderOption[];
  instructions: string | null;
  done: boolean;
  status: 'pending';
}

export interface OrderContact {
  name: string | null;
  email: string | null;
  phone: string | null;
}

export type OrderAddress = CustomerAddressEntry | string | null;

/** A new order as the backend takes it; amounts in cents. */
export interface PosOrderPayload {
  business_id: number;
  location_id: number;
  status: string;
  source: 'pos';
  fulfillment_type: string;
  payment_method: string;
  subTotal: number;
  salesTax: number;
  serviceFee: number;
  processing_fee_cents: number;
  processing_fee_payer: string;
  service_fee_payer: string;
  restaurant_fee_cents: number;
  customer_service_fee_cents: number;
  platform_fee_cents: number;
  delivery_fee: number;
  discount: number;
  tip: number;
  total: number;
  table_number: number | null;
  instructions: string | null;
  delivery_address: OrderAddress;
  scheduled_time: IsoTime | null;
  customer_id: number | null;
  customer: OrderContact | null;
  coupon: unknown;
  items: OrderItemLine[];
  /** When it was taken, for an order that had to wait for the network. */
  taken_at?: IsoTime;
  fulfillment: {
    method: string;
    address: OrderAddress;
    contact: OrderContact | null;
    instructions: string | null;
    fee: number;
    tip: number;
    status: 'pending';
    settings: object;
    fulfillmentTime: IsoTime | null;
  };
}

/** A card payment that was taken for an order; amounts in cents. */
export interface CardTenderInput {
  intent_id?: string | null;
  intentId?: string | null;
  paymentIntentId?: string | null;
  /** The account that the card has paid. */
  stripe_account_id?: string | null;
  method?: string | null;
  base_amount?: NumberLike;
  baseAmountCents?: NumberLike;
  tip_cents?: NumberLike;
  tipCents?: NumberLike;
  amount?: NumberLike;
  amountCents?: NumberLike;
  idempotency_key?: string | null;
}

/** Cash that was taken for an order; amounts in cents. */
export interface CashTenderInput {
  amount?: NumberLike;
  amountCents?: NumberLike;
  /** What the customer handed over and got back. */
  received?: NumberLike;
  change?: NumberLike;
  idempotency_key?: string | null;
}

export interface TenderInputs {
  payments?: readonly CardTenderInput[] | null;
  cashPayments?: readonly CashTenderInput[] | null;
}
