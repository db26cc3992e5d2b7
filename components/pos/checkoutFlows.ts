export { normalizeCartItemsForOrder, serializeSavedItems } from './checkout/lines';
export { formatPrice, showCartAlert } from './checkout/notices';
export type * from './checkout/types';
