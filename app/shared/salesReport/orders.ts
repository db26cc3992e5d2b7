import { comparable } from '../fields';
import { readNumber, readWhole } from '../numbers';
import type {
  FulfillmentBucket,
  FulfillmentKind,
  OrderStatistics,
  SalesReportCharge,
  SalesReportOrder,
  SoldItem,
} from './types';

/** Orders in these statuses add nothing to the sales sums and item counts. */
export const EXCLUDED_REVENUE_STATUSES: ReadonlySet<string> = new Set([
  'cancelled',
  'refunded',
  'abandoned',
  'draft',
]);

const STATISTICS_OF_STATUS = new Map<string, (keyof OrderStatistics)[]>([
  ['done', ['completed']],
  ['cancelled', ['cancelled']],
  ['abandoned', ['cancelled']],
  ['refunded', ['refunded']],
  ['pending', ['pending', 'open']],
  ['in-process', ['inProcess', 'open']],
  ['ready', ['ready', 'open']],
]);

const KIND_OF_FULFILLMENT = new Map<string, FulfillmentKind>([
  ['dine-in', 'dine-in'],
  ['dine_in', 'dine-in'],
  ['pickup', 'pickup'],
  ['takeout', 'pickup'],
  ['take-out', 'pickup'],
  ['delivery', 'delivery'],
]);

const emptySums = () => ({
  amounts: {
    grossOrderValue: 0,
    subtotal: 0,
    salesTax: 0,
    tips: 0,
    serviceFee: 0,
    deliveryFee: 0,
    discounts: 0,
    totalCancelled: 0,
  },
  fulfillment: {
    'dine-in': { count: 0, revenue: 0 },
    pickup: { count: 0, revenue: 0 },
    delivery: { count: 0, revenue: 0 },
  } satisfies Record<FulfillmentKind, FulfillmentBucket>,
  statistics: {
    totalOrders: 0,
    completed: 0,
    open: 0,
    cancelled: 0,
    refunded: 0,
    pending: 0,
    inProcess: 0,
    ready: 0,
  } satisfies OrderStatistics,
  items: new Map<string, SoldItem>(),
});

type OrderSums = ReturnType<typeof emptySums>;

const totalOf = (order: SalesReportOrder) => readWhole(order.totalAmount ?? order.total);

/**
 * What went back of returned orders whose payment other programs did not record. Where there is a charge, that tells of
 * the money, be it in another period.
 */
export function sumUnchargedReturns(
  orders: readonly SalesReportOrder[],
  charges: readonly SalesReportCharge[],
): number {
  const charged = new Set(charges.map((charge) => readWhole(charge.order_id)).filter(Boolean));
  return orders
    .filter((order) => comparable(order.status) === 'cancelled' && order.is_returned)
    .filter((order) => !(order.transaction_id ?? order.transactionId) && !charged.has(readWhole(order.id)))
    .reduce((sum, order) => sum + totalOf(order), 0);
}

/** Everything else that the report takes from orders, in cents. */
export function sumOrders(orders: readonly SalesReportOrder[], unknownItemLabel: string): OrderSums {
  const sums = emptySums();
  for (const order of orders) {
    const status = comparable(order.status);
    if (status === 'draft') continue;
    const total = totalOf(order);
    sums.statistics.totalOrders += 1;
    for (const statistic of STATISTICS_OF_STATUS.get(status) ?? []) sums.statistics[statistic] += 1;
    if (status === 'cancelled' && !order.is_returned) sums.amounts.totalCancelled += total;
    if (EXCLUDED_REVENUE_STATUSES.has(status)) continue;
    addSale(sums, order, total);
    addLines(sums.items, order, unknownItemLabel);
  }
  return sums;
}

function addSale({ amounts, fulfillment }: OrderSums, order: SalesReportOrder, total: number) {
  const record = Array.isArray(order.orderFulfillment) ? order.orderFulfillment[0] : order.orderFulfillment;
  amounts.grossOrderValue += total;
  amounts.subtotal += readWhole(order.subTotal ?? order.subtotal);
  amounts.salesTax += readWhole(order.salesTax ?? order.tax);
  amounts.tips += readWhole(order.tip);
  amounts.serviceFee += readWhole(order.serviceFee ?? order.service_fee);
  amounts.deliveryFee += readWhole(record?.fee ?? order.delivery_fee ?? order.deliveryFee);
  amounts.discounts += readWhole(order.discount);

  const type = order.fulfillment_type || order.fulfillmentType || record?.method || 'pickup';
  const kind = KIND_OF_FULFILLMENT.get(comparable(type));
  if (!kind) return;
  fulfillment[kind].count += 1;
  fulfillment[kind].revenue += total;
}

function addLines(items: OrderSums['items'], order: SalesReportOrder, unknownItemLabel: string) {
  const lines = [order.items, order.orderItems].find((list) => Array.isArray(list)) ?? [];
  for (const line of lines) {
    const name = line.name || line.item?.name || unknownItemLabel;
    const sold = items.get(name) ?? { name, quantity: 0, revenue: 0 };
    sold.quantity += readNumber(line.quantity) || 1;
    sold.revenue += readWhole(line.total || line.subTotal);
    items.set(name, sold);
  }
}
