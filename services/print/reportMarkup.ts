import { clockOutSummaryMarkup, type ShiftSlipReport } from './reports/clockOutSummary';
import { salesSummaryMarkup, type SalesSlipReport } from './reports/shiftSummary';
import type { RestaurantRecord } from './restaurantHeader';
import type { PrintMarkup } from './types';

/** @public Named here for other programs. */
export { driverRapport } from './reports/driverRapport';

export type ShiftSummaryReport = SalesSlipReport | ShiftSlipReport;

const isSalesReport = (report: ShiftSummaryReport): report is SalesSlipReport =>
  ['summary', 'payment', 'statistics'].every((part) => Boolean(Reflect.get(report, part)));

/** Clocking out still hands over a shift's plain figures; everything else a sales report. */
export const shiftSummaryMarkup = (
  report: ShiftSummaryReport,
  restaurant: RestaurantRecord | null | undefined,
  lineWidth: number,
): PrintMarkup =>
  isSalesReport(report)
    ? salesSummaryMarkup(report, restaurant, lineWidth)
    : clockOutSummaryMarkup(report, restaurant, lineWidth);
