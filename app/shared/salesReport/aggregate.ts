import { sumCharges } from './charges';
import { sumOrders, sumUnchargedReturns } from './orders';
import type {
  FulfillmentBucket,
  SalesReportCharge,
  SalesReportOptions,
  SalesReportOrder,
  UnifiedSalesReport,
} from './types';

const dollars = (cents: number) => cents / 100;

/** The figures of a period in cents, as every report of it takes them. */
export function sumSales(
  orders: readonly SalesReportOrder[],
  charges: readonly SalesReportCharge[],
  unknownItemLabel = '',
) {
  const { returnedCash, ...paid } = sumCharges(charges);
  return {
    ...sumOrders(orders, unknownItemLabel),
    ...paid,
    totalReturns: returnedCash + sumUnchargedReturns(orders, charges),
  };
}

/** One period's orders and charges, all in cents, as the one sales report that every screen and slip shows. */
export function aggregateSalesReport(
  orders?: readonly SalesReportOrder[] | null,
  charges?: readonly SalesReportCharge[] | null,
  options?: SalesReportOptions | null,
): UnifiedSalesReport {
  const { periodLabel = 'Today', unknownItemLabel = 'Unknown Item', notice } = options ?? {};
  const sums = sumSales(
    Array.isArray(orders) ? orders : [],
    Array.isArray(charges) ? charges : [],
    unknownItemLabel,
  );
  const { amounts, fulfillment, statistics, items, settled, counts } = sums;

  const cash = dollars(settled.cash);
  const terminal = dollars(settled.terminal);
  const manual = dollars(settled.manual);
  const manualKeyedIn = dollars(settled.manualKeyedIn);
  const cardUi = dollars(settled.cardUi);
  const bucket = ({ count, revenue }: FulfillmentBucket) => ({ count, revenue: dollars(revenue) });

  return {
    periodLabel,
    ...(notice && { notice }),
    summary: {
      netRevenue: dollars(settled.total),
      grossOrderValue: dollars(amounts.grossOrderValue),
      subtotal: dollars(amounts.subtotal),
      salesTax: dollars(amounts.salesTax),
      tips: dollars(amounts.tips),
      serviceFee: dollars(amounts.serviceFee),
      deliveryFee: dollars(amounts.deliveryFee),
      discounts: dollars(amounts.discounts),
      totalRefunds: dollars(sums.totalRefunds),
      totalReturns: dollars(sums.totalReturns),
      totalCancelled: dollars(amounts.totalCancelled),
      totalPending: dollars(sums.totalPending),
    },
    payment: {
      cash,
      card: dollars(settled.card),
      terminal,
      manual,
      manualKeyedIn,
      cardUi,
      total: dollars(settled.total),
      counts,
      breakdown: { terminal, manual, manualKeyedIn, cardUi, cash },
    },
    fulfillment: {
      'dine-in': bucket(fulfillment['dine-in']),
      pickup: bucket(fulfillment.pickup),
      delivery: bucket(fulfillment.delivery),
      totalRevenue: dollars(
        fulfillment['dine-in'].revenue + fulfillment.pickup.revenue + fulfillment.delivery.revenue,
      ),
    },
    statistics,
    items: [...items.values()]
      .map((item) => ({ ...item, revenue: dollars(item.revenue) }))
      .sort((a, b) => b.quantity - a.quantity),
  };
}
