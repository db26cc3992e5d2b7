import { useMemo } from 'react';
import { useCartStore } from './store';
import { calculateCartTotals } from './totals';
import type { CartTotals, ToppingLookup } from './types';

/** @public For screens that show the cart's amounts and nothing else of it. */
export function useCartTotal(lookup: ToppingLookup | null = null, deliveryFeeCents = 0): CartTotals {
  const lines = useCartStore((state) => state.cartItems);
  const taxRate = useCartStore((state) => state.taxRate);
  const tipCents = useCartStore((state) => state.tipCents);
  return useMemo(
    () => calculateCartTotals(lines, lookup, taxRate, deliveryFeeCents, tipCents),
    [lines, lookup, taxRate, deliveryFeeCents, tipCents],
  );
}
