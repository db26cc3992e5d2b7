export { buildOrderReceiptMarkup } from './receipt/customerReceipt';
