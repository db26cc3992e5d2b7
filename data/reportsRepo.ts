export * from './reports/deliveryAudit';
export * from './reports/drivers';
export { fetchOrderDetailForReceipt } from './reports/fullOrder';
export * from './reports/sales';
export * from './reports/taxRow';
