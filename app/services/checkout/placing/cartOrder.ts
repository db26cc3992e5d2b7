import { addressOf, lineOf } from '../../../store/cart/deliveryAddress';
import { deliveryFeeCentsOf, toCartOrderType } from '../../../store/cart/orderType';
import { useCartStore } from '../../../store/cart/store';
import { calculateCartTotals } from '../../../store/cart/totals';
import type { ToppingLookup } from '../../../store/cart/types';
import { useOrderStore } from '../../../store/useOrderStore';
import { getCurrentTenantScope, type TenantScopeState } from '../../../utils/authStorage';
import { normalizeCartItemsForOrder } from '../../orders/lines';

type Scope = Pick<TenantScopeState, 'businessId' | 'locationId' | 'activeRestaurant' | 'feeConfig'>;

/**
 * The cart's order as it stands now. Whatever happens to the cart, the menu or the tax rate after that, an action that
 * was begun with it ends with these dishes and amounts. Amounts are dollars.
 */
export function takeOrder(
  findOption: ToppingLookup,
  cart = useCartStore.getState(),
  restoredOrderId = useOrderStore.getState().restoredOrderId,
  scope: Scope = getCurrentTenantScope(),
) {
  const { cartItems, selectedCustomer: customer, taxRate, tipCents } = cart;
  const fulfillmentType = toCartOrderType(cart.orderType);
  const deliveryFeeCents = deliveryFeeCentsOf(scope.activeRestaurant, fulfillmentType);
  return {
    scope,
    /** The order that was taken back into the cart, to be changed and paid. */
    restoredOrderId,
    /** With all that the menu says of their options. */
    items: normalizeCartItemsForOrder(cartItems, findOption),
    ...calculateCartTotals(cartItems, findOption, taxRate, deliveryFeeCents, tipCents),
    taxRate,
    fulfillmentType,
    tableNumber: fulfillmentType === 'dine-in' ? cart.tableNumber : '',
    customer,
    /** Where a delivery goes. */
    address: fulfillmentType === 'delivery' ? lineOf(addressOf(customer)) : null,
    orderTiming: cart.orderTiming,
    fulfillmentTime: cart.fulfillmentTime,
    deliveryInstructions: cart.deliveryInstructions,
  };
}

export type CartOrder = ReturnType<typeof takeOrder>;
