const CUSTOMER = 'customer:customers(id, name, phone, email, addresses, default_address)';
const LINES = 'orderItems(*, item:items(id, name, price, tax, type, imgs))';
const CHARGES =
  'charges(id, payment_method, amount, status, data, business_id, location_id, livemode, refunded, processor_transaction_id, created_at)';

/** An order with everything that screens and receipts show of it. */
export const ORDER_FULL_SELECT = `*, ${CUSTOMER}, orderFulfillment(*), transaction:transactions(id, status, charged, total, ${CHARGES}), ${LINES}`;

/** Saved orders have no payment yet. */
export const SAVED_ORDER_SELECT = `*, ${CUSTOMER}, orderFulfillment(*), ${LINES}`;

/** Orders that are not sales yet: unfinished checkouts and parked carts. */
export const NOT_YET_SOLD = '(abandoned,draft)';
