export { aggregateSalesReport, sumSales } from './aggregate';
export { resolveClosedOrdersDateRange, type ClosedOrdersRange } from './closedRange';
export { EXCLUDED_REVENUE_STATUSES } from './orders';
export { buildDriverShiftsRangeOrFilter, filterAuditRowsForShift } from './shifts';
export type { SalesReportCharge, SalesReportOptions, SalesReportOrder, UnifiedSalesReport } from './types';
