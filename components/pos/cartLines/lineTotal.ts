import { calculateCartTotals } from '../../../app/store/cart/totals';
import type { CartLine, ToppingLookup } from '../../../app/store/cart/types';

/** Dollars of a cart line with its options, before tax: what the line adds to the subtotal. */
export const getLineTotal = (
  line: Pick<CartLine, 'product' | 'toppings' | 'quantity'>,
  getToppingById?: ToppingLookup | null,
): number => calculateCartTotals([line], getToppingById, 0).subTotal;
