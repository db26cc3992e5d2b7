import type { CustomerAddressEntry, Id, IsoTime, Location } from '../../data/types';
import type { Translate } from '../../i18n/translate';
import type { BusinessFeeConfig } from '../../shared/fees';
import type {
  CartCustomer,
  CartLine,
  OrderTiming,
  ToppingLookup,
  ToppingOption,
} from '../../store/cart/types';
import type { OutboxState } from '../../store/useOfflineStore';
import type { ChangeDueSummary, PaymentEntry } from './entries';

/** Whom an order is for; one that was taken back may bring an address that isn't on the customer's list. */
export type OrderCustomer = CartCustomer & { address?: CustomerAddressEntry | string | null };

/** How an order reaches its guest. */
export interface FulfillmentData {
  source: 'pos';
  fulfillment_type: string;
  table_number: string | null;
  orderTiming: OrderTiming;
  fulfillmentTime: IsoTime | null;
  deliveryInstructions: string | null;
  /** The same text. */
  instructions: string | null;
  address: string | null;
  /** The same text. */
  delivery_address: string | null;
  /** Dollars. */
  delivery_fee: number;
  delivery_fee_cents: number;
  customerData: OrderCustomer | null;
}

/** An option with all that an order keeps of it, whatever becomes of the menu. */
export interface OptionObject extends ToppingOption {
  id: Id | null;
  name: string;
  /** Dollars. */
  price: number;
  price_cents: number;
  quantity: number;
}

/** A line as saved orders keep it; amounts in dollars. */
export interface SerializedCartItem {
  productId: Id | null;
  item_id: Id | null;
  productName?: string | null;
  name?: string | null;
  /** One unit without its options. */
  price: number;
  basePrice: number;
  quantity: number;
  toppings?: OptionObject[];
  specialInstructions: string | null;
  instructions: string | null;
  itemTotal: number;
}

/**
 * The order as it stood when the action on it began. Whatever happens to the cart, the menu or the tax rate meanwhile,
 * the action ends with these lines and amounts. Amounts are dollars.
 */
export interface OrderSnapshot {
  cartItems: readonly CartLine[];
  getActiveRestaurantId: () => number | null;
  activeRestaurant: Location | null;
  selectedCustomer: OrderCustomer | null;
  getFulfillmentData: () => FulfillmentData;
  getToppingById: ToppingLookup;
  getLineTotal: (line: CartLine) => number;
  subTotal: number;
  tax: number;
  serviceFee: number;
  tip: number;
  total: number;
  taxRate: number;
  orderType: string;
  tableNumber: string;
  fulfillmentTime: IsoTime | null;
  /** The order that was taken back into the cart, to be changed and paid. */
  restoredOrderId: Id | null;
  feeConfig: BusinessFeeConfig | null;
}

/** What a flow does to the counter. */
export interface FlowHost {
  t: Translate;
  enqueueOrder: OutboxState['enqueueOrder'];
  setFinalizingOrder: (isFinalizing: boolean) => void;
  setIsSaving: (isSaving: boolean) => void;
  setShowPaymentModal: (isShown: boolean) => void;
  setChangeDueSummary: (summary: ChangeDueSummary) => void;
  onClearCart?: () => void;
  onCustomerChange?: (customer: null) => void;
  onOrderComplete?: () => void;
  onClearRestoredOrder?: () => void;
  /** The cart holds the dishes of others by now, too, and its guest owes another amount. */
  onOrderChanged?: () => void;
  resetCustomerSearch: () => void;
}

export type FlowContext = OrderSnapshot & FlowHost;
export type PaymentFlowContext = FlowContext & {
  paymentData: { payments: readonly PaymentEntry[] };
};
