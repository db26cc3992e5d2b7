import { NOT_YET_SOLD } from '../../app/data/orders/selects';
import { readNewestFirst } from '../../app/data/pages';
import { withoutTestCards } from '../../app/data/payments/charges';
import { resolveScope, type ScopeArguments } from '../../app/data/scope';
import type { Charge, Order, OrderFulfillment, OrderItem } from '../../app/data/types';
import { selectInPeriod, type Period } from './period';

/** What a tablet can hold: four busy months. */
export const REPORT_ORDERS_LIMIT = 50_000;
export const REPORT_CHARGES_LIMIT = 50_000;

// Only what the figures need: a month has some thousand orders.
const ORDER_SELECT =
  'id, transaction_id, status, fulfillment_type, subTotal, salesTax, serviceFee, discount, tip, total, is_returned, created_at, orderFulfillment(method, fee), orderItems(id, item_id, name, quantity, subTotal, total, item:items(name))';
const CHARGE_COLUMNS = 'id, order_id, payment_method, amount, status, refunded, created_at';

type ReportOrderLine = Pick<OrderItem, 'id' | 'item_id' | 'name' | 'quantity' | 'subTotal' | 'total'> & {
  item: { name: string | null } | null;
};
export type ReportOrder = Pick<
  Order,
  | 'id'
  | 'transaction_id'
  | 'status'
  | 'fulfillment_type'
  | 'subTotal'
  | 'salesTax'
  | 'serviceFee'
  | 'discount'
  | 'tip'
  | 'total'
  | 'is_returned'
  | 'created_at'
> & {
  orderFulfillment: Pick<OrderFulfillment, 'method' | 'fee'>[];
  orderItems: ReportOrderLine[];
};
export type ReportCharge = Pick<
  Charge,
  'id' | 'order_id' | 'payment_method' | 'amount' | 'status' | 'refunded' | 'created_at'
>;

export interface ShiftSalesRows {
  orders: ReportOrder[];
  charges: ReportCharge[];
  /** Whether the figures miss the oldest rows of the period. */
  truncated: { orders: boolean; charges: boolean; ordersLimit: number; chargesLimit: number };
}

export async function fetchShiftOrdersAndCharges({
  businessId,
  locationId,
  ...period
}: ScopeArguments & Period): Promise<ShiftSalesRows> {
  const scope = resolveScope({ businessId, locationId });
  const [orders, charges] = await Promise.all([
    readNewestFirst(
      () =>
        selectInPeriod<ReportOrder>('orders', ORDER_SELECT, 'created_at', scope, period).not(
          'status',
          'in',
          NOT_YET_SOLD,
        ),
      { most: REPORT_ORDERS_LIMIT, signal: period.signal },
    ),
    readNewestFirst(
      () =>
        withoutTestCards(
          selectInPeriod<ReportCharge>('charges', CHARGE_COLUMNS, 'created_at', scope, period),
          scope.businessId,
        ),
      { most: REPORT_CHARGES_LIMIT, signal: period.signal },
    ),
  ]);
  return {
    orders,
    charges,
    truncated: {
      orders: orders.length >= REPORT_ORDERS_LIMIT,
      charges: charges.length >= REPORT_CHARGES_LIMIT,
      ordersLimit: REPORT_ORDERS_LIMIT,
      chargesLimit: REPORT_CHARGES_LIMIT,
    },
  };
}

export type OrderChannelRow = Pick<Order, 'id' | 'created_at' | 'source' | 'status'>;

/** Where a period's orders came from. */
export async function fetchOrderChannelsSummary({
  businessId,
  locationId,
  ...period
}: ScopeArguments & Period): Promise<OrderChannelRow[]> {
  const scope = resolveScope({ businessId, locationId });
  return readNewestFirst(() =>
    selectInPeriod<OrderChannelRow>(
      'orders',
      'id, created_at, source, status',
      'created_at',
      scope,
      period,
    ).not('status', 'in', NOT_YET_SOLD),
  );
}
