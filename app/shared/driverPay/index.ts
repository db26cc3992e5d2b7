export { calculateDriverDeliveryEarning, type DriverDelivery } from './delivery';
export { calculateTransactionFeeBreakdown, type PaymentForFees } from './feeBreakdown';
export {
  calculateDriverShiftSettlement,
  type DriverShiftMoney,
  type SettlementDirection,
} from './settlement';
