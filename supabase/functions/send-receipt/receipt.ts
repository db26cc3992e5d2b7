export interface ReceiptOrder {
  id: number;
  number: number | null;
  created_at: string;
  subTotal: number;
  discount: number;
  salesTax: number;
  delivery_fee: number;
  serviceFee: number;
  processing_fee_cents: number;
  tip: number;
  total: number;
  customer: { email: string | null } | null;
  location: { name: string; timezone: string | null } | null;
  orderItems: { name: string | null; quantity: number; subTotal: number }[];
}

export const RECEIPT_COLUMNS =
  'id, number, created_at, subTotal, discount, salesTax, delivery_fee, serviceFee, processing_fee_cents, tip, total, ' +
  'customer:customers(email), location:locations(name, timezone), orderItems(name, quantity, subTotal)';

const money = (cents: number) => `${cents < 0 ? '-' : ''}$${(Math.abs(cents) / 100).toFixed(2)}`;

export function writeReceipt(order: ReceiptOrder): { subject: string; text: string } {
  const title = `Order #${order.number ?? order.id}`;
  const store = order.location?.name ?? 'Your order';
  const time = new Date(order.created_at).toLocaleString('en-US', {
    dateStyle: 'medium',
    timeStyle: 'short',
    timeZone: order.location?.timezone ?? 'UTC',
  });
  const extras: [string, number][] = [
    ['Discount', -order.discount],
    ['Tax', order.salesTax],
    ['Delivery fee', order.delivery_fee],
    ['Service fee', order.serviceFee],
    ['Processing fee', order.processing_fee_cents],
    ['Tip', order.tip],
  ];
  const lines = [
    store,
    `${title}, ${time}`,
    '',
    ...order.orderItems.map((item) => `${item.quantity} x ${item.name ?? 'Item'}  ${money(item.subTotal)}`),
    '',
    `Subtotal  ${money(order.subTotal)}`,
    ...extras.filter(([, cents]) => cents !== 0).map(([label, cents]) => `${label}  ${money(cents)}`),
    `Total  ${money(order.total)}`,
  ];
  return { subject: `${store}: ${title}`, text: lines.join('\n') };
}
