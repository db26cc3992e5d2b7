export { buildOrderReceiptMarkup, type OrderReceipt } from './receipt/customerReceipt';
export { buildKitchenTicketMarkup } from './receipt/kitchenTicket';
export { buildTestOrder } from './receipt/testOrder';
export { formatRestaurantHeader, type RestaurantRecord } from './restaurantHeader';
