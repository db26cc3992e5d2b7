import { calculateCartTotals, type CartLine, type ToppingLookup } from '../../../app/store/useCartStore';

/** Dollars of a cart line with its options, before tax: what the line adds to the subtotal. */
export const getLineTotal = (
  line: Pick<CartLine, 'product' | 'toppings' | 'quantity'>,
  getToppingById?: ToppingLookup | null,
): number => calculateCartTotals([line], getToppingById, 0).subTotal;
