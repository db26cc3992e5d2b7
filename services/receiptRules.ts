export {
  formatReceiptAddressValue,
  resolveReceiptCustomerPhone,
  resolveReceiptDeliveryAddress,
  resolveReceiptFulfillmentRecord,
} from './receipt/delivery';
export {
  resolveReceiptCashTender,
  resolveReceiptPaymentMethod,
  resolveReceiptPaymentStatus,
} from './receipt/payment';
export type { ReceiptCashTender, ReceiptOrderRecord } from './receipt/record';
