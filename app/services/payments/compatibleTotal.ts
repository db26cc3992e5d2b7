import { toCents } from '../../shared/formatters';
import { type NumberLike, readNumber, readWhole } from '../../shared/numbers';
import { type OrderTotals, type PricedLine, computeOrderTotals, lineTotalCents } from '../../shared/totals';

interface PricedModifier {
  price_cents?: NumberLike;
  /** Dollars. */
  price?: NumberLike;
  quantity?: NumberLike;
}

type Modifiers = readonly (PricedModifier | string | number)[] | null;

/** A line of a cart or an order. */
export interface SoldItem {
  /** Whether `price` is in cents; dollars otherwise. */
  _amountsInCents?: boolean;
  price?: NumberLike;
  product?: { price?: NumberLike } | null;
  quantity?: NumberLike;
  toppings?: Modifiers;
  modifiers?: Modifiers;
}

export interface CompatibleTotals extends OrderTotals {
  /** The three below are dollars. */
  subTotal: number;
  salesTax: number;
  total: number;
}

const unitCents = ({ _amountsInCents, product, price }: SoldItem) =>
  _amountsInCents && price != null ? readWhole(price) : toCents(product?.price ?? price ?? 0);

function toLine(item: SoldItem): PricedLine {
  const modifiers = (item.toppings ?? item.modifiers ?? []).map((modifier) =>
    typeof modifier === 'object'
      ? { ...modifier, price_cents: readWhole(modifier.price_cents ?? toCents(modifier.price ?? 0)) }
      : { price_cents: 0 },
  );
  const line = { price_cents: unitCents(item), quantity: item.quantity || 1 };
  return { price_cents: lineTotalCents(line, modifiers), quantity: 1 };
}

/** Rates come as 8.25 or as 0.0825. */
function toPercent(rate: NumberLike): number {
  const number = readNumber(rate ?? 0);
  return number > 1 ? number : number * 100;
}

/** Totals as the backend computes them; the amounts given are dollars. */
export function calculateBackendCompatibleTotal(
  items: readonly SoldItem[] = [],
  taxRate: NumberLike = 0,
  deliveryFee: NumberLike = 0,
  serviceFee: NumberLike = 0,
  discount: NumberLike = 0,
  tip: NumberLike = 0,
  processingFee: NumberLike = 0,
): CompatibleTotals {
  const totals = computeOrderTotals({
    items: items.map(toLine),
    taxRatePercent: toPercent(taxRate),
    deliveryFeeCents: toCents(deliveryFee),
    serviceFeeCents: toCents(serviceFee),
    processingFeeCents: toCents(processingFee),
    tipCents: toCents(tip),
    discountCents: toCents(discount),
  });
  return {
    ...totals,
    subTotal: totals.subTotalCents / 100,
    salesTax: totals.salesTaxCents / 100,
    total: totals.totalCents / 100,
  };
}
