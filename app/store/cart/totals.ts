import { toCents } from '../../shared/formatters';
import { type NumberLike, readCents, readNumber, readWhole } from '../../shared/numbers';
import { type PricedLine, computeOrderTotals } from '../../shared/totals';
import type { CartLine, CartTotals, ToppingLookup, ToppingSelection } from './types';

/** A cart line, or a line whose amounts are cents already. */
export type TotalledLine = Pick<CartLine, 'quantity' | 'toppings'> & {
  product?: { price?: NumberLike };
  price?: NumberLike;
  _amountsInCents?: boolean;
};

function pricedTopping(topping: ToppingSelection, lookup?: ToppingLookup | null) {
  if (typeof topping === 'string') return { price_cents: toCents(lookup?.(topping)?.price ?? 0) };
  const { price, price_cents: cents, quantity } = topping;
  return { price_cents: cents == null ? toCents(price ?? 0) : readWhole(cents), quantity };
}

function pricedLine(line: TotalledLine, lookup?: ToppingLookup | null): PricedLine {
  const { product, price, quantity, toppings, _amountsInCents: isInCents } = line;
  const cents = isInCents && price != null ? readWhole(price) : toCents(product?.price ?? price ?? 0);
  return {
    price_cents: cents,
    quantity,
    modifiers: toppings?.map((topping) => pricedTopping(topping, lookup)),
  };
}

/** The tax rate may be a fraction or, above 1, a percentage. */
export function calculateCartTotals(
  lines: readonly TotalledLine[] = [],
  lookup: ToppingLookup | null = null,
  taxRate: NumberLike = 0.06,
  deliveryFeeCents: NumberLike = 0,
  tipCents: NumberLike = 0,
): CartTotals {
  const rate = readNumber(taxRate) || 0;
  const totals = computeOrderTotals({
    items: lines.map((line) => pricedLine(line, lookup)),
    taxRatePercent: rate > 1 ? rate : rate * 100,
    deliveryFeeCents: readCents(deliveryFeeCents),
    tipCents,
  });
  return {
    subTotal: totals.subTotalCents / 100,
    tax: totals.salesTaxCents / 100,
    deliveryFee: totals.deliveryFeeCents / 100,
    serviceFee: 0,
    tip: totals.tipCents / 100,
    total: totals.totalCents / 100,
    subTotalCents: totals.subTotalCents,
    salesTaxCents: totals.salesTaxCents,
    deliveryFeeCents: totals.deliveryFeeCents,
    tipCents: totals.tipCents,
    totalCents: totals.totalCents,
  };
}
