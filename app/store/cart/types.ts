import type { Customer, Id } from '../../data/types';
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

/** Dollars, and the same amounts in cents. */
export interface CartTotals {
  subTotal: number;
  tax: number;
  deliveryFee: number;
  serviceFee: number;
  total: number;
  subTotalCents: number;
  salesTaxCents: number;
  deliveryFeeCents: number;
  totalCents: number;
}

export type CartCustomer = Partial<Customer>;
export type OrderTiming = 'asap' | 'later';
