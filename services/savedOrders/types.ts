import type { CustomerAddressEntry, Id, IsoTime, Order, OrderItem } from '../../app/data/types';
import type { OrderableLine } from '../../app/services/orders/lines';
import type { NumberLike } from '../../app/shared/numbers';
import type {
  CartCustomer,
  CartProduct,
  OrderTiming,
  OrderTotals,
  ToppingOption,
} from '../../app/store/cart/types';

/** A line of a saved order: `price`, `subTotal` and `total` are cents, prices of the product and its options dollars. */
export interface SavedOrderItem {
  id: number;
  item_id: number | null;
  /** The same id. */
  productId: number | null;
  name: string;
  /** The same text. */
  productName: string;
  quantity: number;
  /** One unit with its options. */
  price: number;
  /** `price` in dollars. */
  unitPrice: number;
  _amountsInCents: true;
  subTotal: number;
  total: number;
  /** As stored. */
  modifiers: NonNullable<OrderItem['modifiers']>;
  toppings: ToppingOption[];
  instructions: string;
  /** The same text. */
  specialInstructions: string;
  item: OrderItem['item'];
  product: CartProduct;
}

/** A cart that was parked for later. */
export interface SavedOrder {
  id: number;
  orderNumber: number;
  businessId: number;
  locationId: number;
  status: string;
  closed: boolean;
  type: string;
  /** The same text, twice. */
  fulfillmentType: string;
  fulfillment_type: string;
  /** Empty text without a table. */
  tableNumber: number | '';
  table_number: number | '';
  customer: NonNullable<Order['customer']> | null;
  customerId: number | null;
  /** Where this order goes, which need not be its customer's usual address. */
  deliveryAddress: CustomerAddressEntry | string | null;
  deliveryInstructions: string;
  fulfillmentTime: IsoTime | null;
  items: SavedOrderItem[];
  totals: OrderTotals;
  createdAt: IsoTime;
  updatedAt: IsoTime;
}

type PayloadAmounts = Partial<Record<keyof OrderTotals | 'discount', NumberLike>>;

/** The cart as the counter hands it over to be parked or paid later; amounts in dollars. */
export interface SavedOrderPayload extends PayloadAmounts {
  totals?: PayloadAmounts | null;
  delivery_fee?: NumberLike;
  type?: string | null;
  fulfillment_type?: string | null;
  fulfillmentType?: string | null;
  table_number?: NumberLike;
  tableNumber?: NumberLike;
  customer?: CartCustomer | null;
  customerData?: CartCustomer | null;
  customerId?: Id | null;
  paymentMethod?: string | null;
  items?: readonly OrderableLine[] | null;
  deliveryInstructions?: string | null;
  instructions?: string | null;
  delivery_address?: CustomerAddressEntry | string | null;
  address?: CustomerAddressEntry | string | null;
  orderTiming?: OrderTiming | null;
  fulfillmentTime?: IsoTime | null;
  /** A fraction. */
  taxRate?: NumberLike;
  idempotencyKey?: string | null;
  /** The saved order that a pay-later order replaces. */
  restoredOrderId?: Id | null;
}
