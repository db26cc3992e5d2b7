import { isRecord } from './fields';
import { type NumberLike, readCents, readNumber, readQuantity } from './numbers';

export * from './variations';

/** Prices are whole cents in either field; `price_cents` wins. */
interface Priced {
  price_cents?: NumberLike;
  price?: NumberLike;
  quantity?: NumberLike;
}

type Modifiers = readonly (Priced | string | null | undefined)[] | null;

export interface PricedLine extends Priced {
  modifiers?: Modifiers;
  toppings?: Modifiers;
}

export interface OrderTotalsInput {
  items?: readonly PricedLine[] | null;
  /** 6 for 6 %. */
  taxRatePercent?: NumberLike;
  deliveryFeeCents?: NumberLike;
  serviceFeeCents?: NumberLike;
  processingFeeCents?: NumberLike;
  tipCents?: NumberLike;
  discountCents?: NumberLike;
}

export interface OrderTotals {
  subTotalCents: number;
  discountCents: number;
  taxableCents: number;
  salesTaxCents: number;
  deliveryFeeCents: number;
  serviceFeeCents: number;
  processingFeeCents: number;
  tipCents: number;
  totalCents: number;
}

const unitCents = (priced: Priced) => readCents(priced.price_cents ?? priced.price);

/** Modifiers are priced for each unit of the line; a second argument replaces the line's own. */
export function lineTotalCents(line: PricedLine | null | undefined, modifiers: Modifiers = null): number {
  if (!isRecord(line)) return 0;
  const chosen = [modifiers, line.modifiers, line.toppings].find((list) => Array.isArray(list)) ?? [];
  let eachCents = unitCents(line);
  for (const modifier of chosen) {
    if (isRecord(modifier)) eachCents += unitCents(modifier) * readQuantity(modifier.quantity);
  }
  return eachCents * readQuantity(line.quantity);
}

/** Tax is due on the discounted subtotal, never on fees or the tip. */
export function calculateOrderTotals(input: OrderTotalsInput): OrderTotals {
  const subTotalCents = (input.items ?? []).reduce((sum, line) => sum + lineTotalCents(line), 0);
  const discountCents = Math.min(subTotalCents, readCents(input.discountCents));
  const taxableCents = subTotalCents - discountCents;
  const salesTaxCents = Math.round(taxableCents * ((readNumber(input.taxRatePercent) || 0) / 100));
  const deliveryFeeCents = readCents(input.deliveryFeeCents);
  const serviceFeeCents = readCents(input.serviceFeeCents);
  const processingFeeCents = readCents(input.processingFeeCents);
  const tipCents = readCents(input.tipCents);
  return {
    subTotalCents,
    discountCents,
    taxableCents,
    salesTaxCents,
    deliveryFeeCents,
    serviceFeeCents,
    processingFeeCents,
    tipCents,
    totalCents:
      taxableCents + salesTaxCents + deliveryFeeCents + serviceFeeCents + processingFeeCents + tipCents,
  };
}

export function computeOrderTotals(input: OrderTotalsInput = {}): OrderTotals {
  return calculateOrderTotals(input);
}
