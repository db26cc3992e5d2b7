import { useTenantScope } from '../../../app/providers/TenantScope';
import { type CartOrder, takeOrder } from '../../../app/services/checkout/placing/cartOrder';
import { useCartStore } from '../../../app/store/cart/store';
import type { ToppingLookup } from '../../../app/store/cart/types';
import { useOrderStore } from '../../../app/store/useOrderStore';

/** The order being taken, drawn anew with each of its changes. */
export function useOrder(findOption: ToppingLookup): CartOrder {
  const restoredOrderId = useOrderStore((book) => book.restoredOrderId);
  return takeOrder(findOption, useCartStore(), restoredOrderId, useTenantScope());
}
