/*
 * Adds up what a driver's orders were worth, what they were tipped and how much cash is still to
 * be collected. Orders with an excluded status are dropped first, and the counts and sums use
 * those that remain. Sums are made in cents and divided by 100 only at the end, for the dollar
 * fields beside them.
 */
import type { EmbeddedCharge, Id, Order } from '../../app/data/types';
import { comparable } from '../../app/shared/fields';
import { readCents, readWhole } from '../../app/shared/numbers';
import { EXCLUDED_REVENUE_STATUSES } from '../../app/shared/salesReport/orders';
import type { DriverIdentity } from '../../data/reports/drivers';

interface DriverReportHead {
  businessId: number;
  locationId: number | null;
  driverId: Id;
  driverName: string;
  driver: DriverIdentity | null;
  date: string;
}

/**
 * An order whose charges are all dead is treated as one without charges.
 */
const DEAD_CHARGES = new Set(['canceled', 'cancelled', 'failed', 'refunded']);
const SETTLED_CHARGES = new Set(['succeeded', 'captured', 'done']);

function cashToCollect(order: Order): number {
  const charges = (order.transaction?.charges ?? []).filter(
    ({ status }) => !DEAD_CHARGES.has(comparable(status)),
  );
  const isOwed = (charge: EmbeddedCharge) =>
    comparable(charge.payment_method) === 'cash' && !SETTLED_CHARGES.has(comparable(charge.status));
  // Live charges outrank the order's own fields: a succeeded cash charge gives 0 even if the order
  // still says unpaid cash. A pending cash charge of 700 gives 700, whatever the order's total.
  if (charges.length > 0) {
    return charges.filter(isOwed).reduce((sum, { amount }) => sum + readCents(amount), 0);
  }
  const isUnpaidCash =
    comparable(order.payment_method) === 'cash' && comparable(order.payment_status) !== 'paid';
  return isUnpaidCash ? readWhole(order.total) : 0;
}

/** What a driver brought in a period. */
export function makeDriverReport(head: DriverReportHead, orders: Order[]) {
  const counted = orders.filter(({ status }) => !EXCLUDED_REVENUE_STATUSES.has(comparable(status)));
  const sumOf = (centsOf: (order: Order) => number) =>
    counted.reduce((sum, order) => sum + centsOf(order), 0);
  const totalCashToCollectCents = sumOf(cashToCollect);
  const totalTipsCents = sumOf(({ tip }) => readWhole(tip));
  const totalOrderValueCents = sumOf(({ total }) => readWhole(total));
  // The list handed back is the full one, so it can be longer than totalDeliveries.
  return {
    ...head,
    totalDeliveries: counted.length,
    completedDeliveries: counted.filter(({ status }) => comparable(status) === 'done').length,
    totalCashToCollectCents,
    totalTipsCents,
    totalOrderValueCents,
    totalCashToCollect: totalCashToCollectCents / 100,
    totalTips: totalTipsCents / 100,
    totalOrderValue: totalOrderValueCents / 100,
    orders,
  };
}

export type DriverReport = ReturnType<typeof makeDriverReport>;
