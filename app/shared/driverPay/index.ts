export { calculateDriverDeliveryEarning, type DriverDelivery } from './delivery';
export { type BroughtOrder, isOrderCodOrUnpaidCash, sumCardOrdersCents } from './doorCash';
export { calculateTransactionFeeBreakdown, type PaymentForFees } from './feeBreakdown';
export {
  calculateDriverShiftSettlement,
  type DriverShiftMoney,
  type SettlementDirection,
} from './settlement';
