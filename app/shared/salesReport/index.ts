export { aggregateSalesReport, sumSales } from './aggregate';
/** @public Named here for other programs. */
export { resolveClosedOrdersDateRange, type ClosedOrdersRange } from './closedRange';
export { EXCLUDED_REVENUE_STATUSES } from './orders';
/** @public Named here for other programs. */
export { buildDriverShiftsRangeOrFilter, filterAuditRowsForShift } from './shifts';
export type { SalesReportCharge, SalesReportOptions, SalesReportOrder, UnifiedSalesReport } from './types';
