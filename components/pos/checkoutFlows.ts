export { cancelRestoredOrderInBackground } from './checkout/cancelOrder';
export { executeConfirmPayment } from './checkout/confirmPayment';
export { normalizeCartItemsForOrder, serializeSavedItems } from './checkout/lines';
export { formatPrice, showCartAlert } from './checkout/notices';
export { executePayLaterOrder } from './checkout/payLater';
export { triggerAutoPrintInBackground } from './checkout/receipt';
export { executeSaveOrder } from './checkout/saveOrder';
export type * from './checkout/types';
