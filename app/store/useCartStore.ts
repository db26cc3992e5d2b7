export { computeCartQtyByProductId } from './cart/lines';
export { flushAllCartPersistence } from './cart/persistence';
export { type ResumedOrder, useCartStore } from './cart/store';
export { calculateCartTotals } from './cart/totals';
export type * from './cart/types';
export { useCartTotal } from './cart/useCartTotal';
