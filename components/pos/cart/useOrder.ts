import { useCallback } from 'react';
import type { Id } from '../../../app/data/types';
import { useTenantScope } from '../../../app/providers/TenantScope';
import type { FulfillmentData, OrderCustomer, OrderSnapshot } from '../../../app/services/checkout/flow';
import { addressOf, lineOf } from '../../../app/store/cart/deliveryAddress';
import { deliveryFeeCentsOf, toCartOrderType } from '../../../app/store/cart/orderType';
import type { ToppingLookup } from '../../../app/store/cart/types';
import { type CartLine, type CartTotals, useCartStore, useCartTotal } from '../../../app/store/useCartStore';
import { getLineTotal } from '../cartLines/lineTotal';

/** The order being taken, as it stands now. */
export type CurrentOrder = OrderSnapshot & CartTotals;

type Delivery = Pick<FulfillmentData, 'orderTiming' | 'fulfillmentTime'> & {
  orderType: string;
  tableNumber: string;
  customer: OrderCustomer | null;
  notes: string;
  feeCents: number;
};

function toFulfillmentData(delivery: Delivery): FulfillmentData {
  const { orderType, tableNumber, customer, notes, feeCents } = delivery;
  const address = orderType === 'delivery' && customer ? lineOf(addressOf(customer)) : null;
  return {
    source: 'pos',
    fulfillment_type: orderType.toLowerCase(),
    table_number: orderType === 'dine-in' ? tableNumber.trim() : null,
    orderTiming: delivery.orderTiming,
    fulfillmentTime: delivery.fulfillmentTime,
    deliveryInstructions: notes || null,
    instructions: notes || null,
    address,
    delivery_address: address,
    delivery_fee: feeCents / 100,
    delivery_fee_cents: feeCents,
    customerData: customer,
  };
}

export function useOrder(getToppingById: ToppingLookup, restoredOrderId: Id | null): CurrentOrder {
  const { activeRestaurant, feeConfig, locationId } = useTenantScope();
  const cart = useCartStore();
  const { cartItems, tableNumber, fulfillmentTime, taxRate } = cart;
  const orderType = toCartOrderType(cart.orderType);
  const selectedCustomer: OrderCustomer | null = cart.selectedCustomer;
  const feeCents = deliveryFeeCentsOf(activeRestaurant, orderType);
  const lineTotal = useCallback((line: CartLine) => getLineTotal(line, getToppingById), [getToppingById]);
  return {
    ...useCartTotal(getToppingById, feeCents),
    cartItems,
    getActiveRestaurantId: () => locationId,
    activeRestaurant,
    selectedCustomer,
    getFulfillmentData: () =>
      toFulfillmentData({
        orderType,
        tableNumber,
        customer: selectedCustomer,
        orderTiming: cart.orderTiming,
        fulfillmentTime,
        notes: cart.deliveryInstructions,
        feeCents,
      }),
    getToppingById,
    getLineTotal: lineTotal,
    taxRate,
    orderType,
    tableNumber,
    fulfillmentTime,
    restoredOrderId,
    feeConfig,
  };
}
