export { buildOrderReceiptMarkup } from './receipt/customerReceipt';
export { buildKitchenTicketMarkup } from './receipt/kitchenTicket';
export { buildTestOrder } from './receipt/testOrder';
export type { RestaurantRecord } from './restaurantHeader';
