import type { ReceiptOrderRecord } from '../../receiptOrder';
import { slipText } from '../slipLines';

const PRICE_CENTS = 1000;

/** What the settings screen prints to try the printer. */
export const buildTestOrder = (): ReceiptOrderRecord => ({
  orderNumber: 'TEST-001',
  createdAt: new Date(),
  customerName: slipText('testReceiptCustomer'),
  fulfillment_type: 'PICKUP',
  paymentMethod: 'POS TEST',
  _amountsInCents: true,
  items: [
    {
      quantity: 1,
      name: slipText('testReceiptItem'),
      price: PRICE_CENTS,
      modifiers: [slipText('testReceiptModifier')],
    },
  ],
  subtotal: PRICE_CENTS,
  tax: 0,
  tip: 0,
  totalAmount: PRICE_CENTS,
});
