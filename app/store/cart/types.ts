import type { Customer, CustomerAddressEntry, Id } from '../../data/types';
import type { Dishes } from '../../shared/dishes';
import type { NumberLike } from '../../shared/numbers';

/** The menu item of a line, as the menu hands it over; a variation comes with its own record. Prices are dollars. */
export interface CartProduct {
  /** Null for a dish of an old order that the menu no longer has. */
  id: Id | null;
  name?: string | null;
  price?: NumberLike;
  /** The variable item of a variation. */
  parent?: Id | null;
  variation_label?: string | null;
  image_url?: string | null;
}

/** A chosen option with its price. */
export interface ToppingOption {
  id?: Id | null;
  name?: string | null;
  price?: NumberLike;
  price_cents?: NumberLike;
  quantity?: NumberLike;
  group_id?: Id | null;
}

/** The id of an option of the menu, "group_name", or the option itself. */
export type ToppingSelection = string | ToppingOption;

/** Finds the menu's option for an id. */
export type ToppingLookup = (id: string) => Pick<ToppingOption, 'name' | 'price'> | null | undefined;

export interface CartLine {
  id: string;
  product: CartProduct;
  toppings: ToppingSelection[];
  specialInstructions: string;
  /** The same text. */
  instructions: string;
  quantity: number;
}

/** What an order comes to, in dollars. */
export interface OrderTotals {
  subTotal: number;
  tax: number;
  deliveryFee: number;
  serviceFee: number;
  /** That an order from elsewhere came with. */
  tip: number;
  total: number;
}

/** The same amounts in cents, too. */
export interface CartTotals extends OrderTotals {
  subTotalCents: number;
  salesTaxCents: number;
  deliveryFeeCents: number;
  tipCents: number;
  totalCents: number;
}

/** Whom an order is for; one that was taken back may bring an address that isn't on the customer's list. */
export type CartCustomer = Partial<Customer> & {
  address?: CustomerAddressEntry | string | null;
  /** As the directory of customers gives it. */
  defaultAddress?: CustomerAddressEntry | string | null;
};
export type OrderTiming = 'asap' | 'later';

export type HandoverFact = 'type' | 'customer' | 'address' | 'table' | 'time' | 'note';
/** How, where and when a guest gets an order: texts that are equal for what means the same. */
export type Handover = Readonly<Record<HandoverFact, string>>;

/** An order of the backend as this register saw it last. */
export interface SeenOrder {
  id: number;
  /** Every change gives an order new lines. */
  lineIds: readonly number[];
  dishes: Dishes;
  /** An older app has not noted it. */
  handover?: Handover;
}

/** What the backend has to know of a cart's request, and what is needed to go on when others changed the order, too. */
export interface CartTry {
  /** Grows with each content that differs. */
  number: number;
  seen: SeenOrder | null;
  /** The dishes of the tries since: without an answer nobody knows which of them the order has taken. */
  unanswered: Readonly<Record<number, Dishes>>;
}

/** Under which the cart's order went or may have gone to the backend. */
export interface OrderKey extends CartTry {
  key: string;
  /** The order that was taken back into the cart; under its key no other one may be changed. */
  restoredOrderId: Id | null;
  /** What it was to be paid with, one text for each try that differed. */
  tried: readonly string[];
  /** The last content, as text. */
  content: string;
}
