/** What reports and statements are printed, exported and shared from. */
export { escapeHtml } from '../app/shared/html';
export { formatRestaurantAddress } from './print/restaurantHeader';
export { shareDailySheet } from './reports/dailySheet';
export * from './reports/driverPayloads';
export * from './reports/receiptOrder';
export * from './reports/salesPage';
export { exportSalesReportXls } from './reports/salesSheet';
export * from './reports/shiftLabels';
