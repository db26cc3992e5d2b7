import type { OrderView, OrderViewItem } from '../../../app/services/orders/types';

type Facts =
  | 'id'
  | 'orderNumber'
  | 'businessId'
  | 'status'
  | 'closed'
  | 'createdAt'
  | 'transactionId'
  | 'paymentStatus'
  | 'paymentMethod'
  | 'charges'
  | 'fulfillment_type'
  | 'fulfillmentType'
  | 'table_number'
  | 'fulfillmentTime'
  | 'fulfillmentScheduleType'
  | 'isWalkInCustomer'
  | 'customerName'
  | 'customerPhone'
  | 'customerEmail'
  | 'customerAddress'
  | 'deliveryInstructions'
  | 'notes'
  | 'subtotal'
  | 'tax'
  | 'deliveryFee'
  | 'serviceFee'
  | 'processingFeeCents'
  | 'discount'
  | 'tip'
  | 'totalAmount';

type LineFacts = 'id' | 'name' | 'quantity' | 'price' | 'modifiers' | 'instructions';

/** What the dialog shows of an order, live or parked; amounts in cents. */
export interface OrderDetails extends Pick<OrderView, Facts> {
  items: readonly Pick<OrderViewItem, LineFacts>[];
}
