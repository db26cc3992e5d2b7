export { cancelRestoredOrderInBackground } from '../../app/services/checkout/cancelOrder';
export { executeConfirmPayment } from '../../app/services/checkout/confirmPayment';
export { normalizeCartItemsForOrder, serializeSavedItems } from '../../app/services/checkout/cartLines';
export { formatPrice, showCartAlert } from '../../app/services/checkout/notices';
export { executePayLaterOrder } from '../../app/services/checkout/payLater';
export { triggerAutoPrintInBackground } from '../../app/services/checkout/receipt';
export { executeSaveOrder } from '../../app/services/checkout/saveOrder';
export type * from '../../app/services/checkout/flow';
