import type { IsoTime } from '../../app/data/types';
import { translate } from '../../app/i18n/translate';
import { comparable } from '../../app/shared/fields';
import { readNumber, readWhole } from '../../app/shared/numbers';
import { sumSales } from '../../app/shared/salesReport/aggregate';
import { EXCLUDED_REVENUE_STATUSES } from '../../app/shared/salesReport/orders';
import type { ReportOrder, ShiftSalesRows } from '../../data/reports/sales';

export interface ShiftReportItem {
  itemId: number;
  name: string;
  quantity: number;
  revenueCents: number;
  revenue: number;
}

export interface ShiftReportHead {
  businessId: number;
  locationId: number | null;
  period: string;
  startIso: IsoTime;
  endIso: IsoTime | null;
  date: string;
}

const LISTED_ITEMS = 15;

const dollars = (cents: number) => cents / 100;

function sellsBest(orders: readonly ReportOrder[]): ShiftReportItem[] {
  const items = new Map<string, ShiftReportItem>();
  const isSale = (order: ReportOrder) => !EXCLUDED_REVENUE_STATUSES.has(comparable(order.status));
  for (const line of orders.filter(isSale).flatMap((order) => order.orderItems ?? [])) {
    const itemId = line.item_id ?? line.id;
    const name = line.name || line.item?.name || translate('reports.exportDoc.menuItemFallback');
    const key = `${itemId}:${name}`;
    const item = items.get(key) ?? { itemId, name, quantity: 0, revenueCents: 0, revenue: 0 };
    item.quantity += readNumber(line.quantity) || 1;
    item.revenueCents += readWhole(line.total || line.subTotal);
    items.set(key, item);
  }
  return [...items.values()]
    .sort((a, b) => b.quantity - a.quantity)
    .slice(0, LISTED_ITEMS)
    .map((item) => ({ ...item, revenue: dollars(item.revenueCents) }));
}

/** What the register took in a period, as one flat record. */
export function makeShiftReport(head: ShiftReportHead, rows: ShiftSalesRows) {
  const { orders, charges, truncated } = rows;
  const sums = sumSales(orders, charges);
  const { amounts, fulfillment, statistics, settled, counts } = sums;
  const bucket = (kind: keyof typeof fulfillment) => ({
    count: fulfillment[kind].count,
    totalCents: fulfillment[kind].revenue,
  });
  const paidBy = (method: 'cash' | 'terminal' | 'manual' | 'card') => ({
    count: counts[method],
    amount: dollars(settled[method]),
  });
  return {
    ...head,
    generatedAt: new Date().toISOString(),
    totalOrders: statistics.totalOrders,
    completedOrders: statistics.completed,
    cancelledOrders: statistics.cancelled,
    refundedOrders: statistics.refunded,
    totalSalesCents: settled.total,
    grossSalesCents: amounts.grossOrderValue,
    subtotalCents: amounts.subtotal,
    salesTaxCents: amounts.salesTax,
    serviceFeeCents: amounts.serviceFee,
    deliveryFeeCents: amounts.deliveryFee,
    tipsCents: amounts.tips,
    discountCents: amounts.discounts,
    refundedCents: sums.totalRefunds,
    returnedCashCents: sums.totalReturns,
    voidedCents: amounts.totalCancelled,
    cashSalesCents: settled.cash,
    cardSalesCents: settled.card,
    terminalSalesCents: settled.terminal,
    keyedInSalesCents: settled.manual,
    pendingSalesCents: sums.totalPending,
    fulfillmentBreakdown: {
      pickup: bucket('pickup'),
      delivery: bucket('delivery'),
      'dine-in': bucket('dine-in'),
    },
    bestSellingItems: sellsBest(orders),
    totalSales: dollars(settled.total),
    netRevenue: dollars(settled.total),
    grossSales: dollars(amounts.grossOrderValue),
    subtotal: dollars(amounts.subtotal),
    salesTax: dollars(amounts.salesTax),
    serviceFee: dollars(amounts.serviceFee),
    deliveryFee: dollars(amounts.deliveryFee),
    tips: dollars(amounts.tips),
    cashSales: dollars(settled.cash),
    cardSales: dollars(settled.card),
    refunded: dollars(sums.totalRefunds),
    ordersCount: statistics.totalOrders,
    paymentTypes: {
      cash: paidBy('cash'),
      terminal: paidBy('terminal'),
      'keyed-in': paidBy('manual'),
      card: paidBy('card'),
    },
    orders,
    charges,
    truncated,
  };
}

export type ShiftReport = ReturnType<typeof makeShiftReport>;
