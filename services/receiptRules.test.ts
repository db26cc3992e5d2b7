import { describe, expect, it, test } from 'vitest';
import type { ReceiptOrderRecord } from './receiptOrder';
import {
  resolveReceiptCashTender,
  resolveReceiptPaymentMethod,
  resolveReceiptPaymentStatus,
} from './receiptPayment';
import {
  formatReceiptAddressValue,
  resolveReceiptCustomerPhone,
  resolveReceiptDeliveryAddress,
} from './receiptRules';

const charge = (method: string, status: string | null = 'succeeded', more: object = {}) => ({
  payment_method: method,
  status,
  ...more,
});

describe('payment', () => {
  it.each<[string, ReceiptOrderRecord | null, string, string]>([
    ['no order', null, 'pos', 'pending'],
    ['cash and card', { charges: [charge('cash'), charge('card_present')] }, 'split', 'paid'],
    [
      'cash after a card that failed',
      { charges: [charge('card', 'failed'), charge('Cash ')] },
      'cash',
      'paid',
    ],
    [
      'cash beside a card still pending',
      { charges: [charge('card', 'pending'), charge('cash')] },
      'cash',
      'paid',
    ],
    ['two kinds of card', { charges: [charge('card_present'), charge('keyed-in')] }, 'card-present', 'paid'],
    ['a card on hold', { charges: [charge('keyed-in', 'requires_capture')] }, 'keyed-in', 'paid'],
    ['only a pending charge', { charges: [charge('keyed-in', 'pending')] }, 'keyed-in', 'pending'],
    [
      'a charge that was given back',
      { charges: [charge('cash', 'succeeded', { refunded: 500 })], paymentMethod: 'CARD' },
      'card',
      'refunded',
    ],
    [
      'a card of which a part was given back',
      {
        charges: [charge('keyed-in', 'partially-refunded', { amount: 2500, refunded: 500 })],
        paymentMethod: 'keyed-in',
      },
      'keyed-in',
      'paid',
    ],
    [
      'cash and card of which a part was given back',
      {
        charges: [charge('cash', 'partially-refunded', { amount: 2500, refunded: 500 }), charge('card')],
        paymentMethod: 'card',
      },
      'split',
      'paid',
    ],
    [
      'cash that was given back and a card that was only released',
      {
        charges: [charge('cash', 'refunded', { amount: 500, refunded: 500 }), charge('card', 'canceled')],
        paymentMethod: 'card',
        status: 'cancelled',
      },
      'split',
      'refunded',
    ],
    ['nothing before it was cancelled', { status: 'cancelled', payLater: true }, 'cash', 'cancelled'],
    [
      'a refund that only the order tells of',
      { paymentStatus: 'refunded', transactionId: 5, amountPaid: 900 },
      'pos',
      'refunded',
    ],
    [
      'cash that the driver brought',
      { payLater: true, assignment: { status: 'delivered', cash_collected_cents: 2500 } },
      'cash',
      'paid',
    ],
    [
      'cash that the driver will collect',
      { payLater: true, assignment: { status: 'en_route', cash_collected_cents: null } },
      'cash',
      'pending',
    ],
    [
      "the transaction's charges before the order's own",
      { transaction: { charges: [charge('cash')] }, charges: [charge('card')] },
      'cash',
      'paid',
    ],
    ['pay later', { payLater: true, transactionId: 5, amountPaid: 900 }, 'cash', 'pending'],
    ['an amount paid', { transactionId: 5, amountPaid: 900 }, 'pos', 'paid'],
    [
      'an amount paid, status pending',
      { transactionId: 5, amountPaid: 900, paymentStatus: 'Unpaid' },
      'pos',
      'pending',
    ],
    ['an empty status before a paid one', { paymentStatus: '', payment_status: 'paid' }, 'pos', 'pending'],
    [
      "the delivery's method and the transaction's status",
      { assignment: { payment_method: 'card_present' }, transaction: { status: 'captured' } },
      'card-present',
      'paid',
    ],
  ])('%s', (_name, order, method, status) => {
    expect([resolveReceiptPaymentMethod(order), resolveReceiptPaymentStatus(order)]).toEqual([
      method,
      status,
    ]);
  });

  it.each<[string, ReceiptOrderRecord | null, [number, number] | null]>([
    ['no order', null, null],
    ['the tender just taken', { cashTender: { receivedCents: 2000.4, changeCents: -5 } }, [2000, 0]],
    [
      'the sums of the cash charges',
      {
        cashTender: { receivedCents: 0, changeCents: 0 },
        charges: [
          charge('cash', 'succeeded', { data: { received_cents: 1000, change_cents: 45 } }),
          charge('cash', null, { data: { received: 500, change: 5 } }),
          charge('cash', 'succeeded', { data: { change_cents: 300 } }),
          charge('card', 'succeeded', { data: { received_cents: 900 } }),
        ],
      },
      [1500, 50],
    ],
    ['cash nobody counted', { charges: [charge('cash', 'succeeded', { data: 'x' })] }, null],
  ])('cash: %s', (_name, order, expected) => {
    const [receivedCents, changeCents] = expected ?? [];
    expect(resolveReceiptCashTender(order)).toEqual(expected && { receivedCents, changeCents });
  });
});

describe('delivery', () => {
  it.each([
    [{ formatted: '12 Harbor Rd', apt: '2' }, '12 Harbor Rd, 2'],
    [{ formatted: '12 Harbor Rd', apt: '12' }, '12 Harbor Rd, 12'],
    [{ formatted: '12 Harbor Rd, Apt 2, Portland', unit: '2' }, '12 Harbor Rd, Apt 2, Portland'],
    [{ formatted: '1 Oak St #4b', apartment: '4B' }, '1 Oak St #4b'],
    [
      { street: ' 1 Oak St ', apt: '4B', city: 'Portland', state: 'ME', postcode: '04101' },
      '1 Oak St, 4B, Portland, ME 04101',
    ],
    ['  1 Oak St ', '1 Oak St'],
    [12, ''],
    [null, ''],
  ])('the driver finds the door of %j', (address, text) => {
    expect(formatReceiptAddressValue(address)).toBe(text);
  });

  test("the order's own address comes before the customer's usual one", () => {
    const customer = { addresses: ['1 Oak St', { street: '2 Elm St' }], default_address: '1' };
    const orderFulfillment = [{ address: { street: '3 Ash St' } }];
    expect(resolveReceiptDeliveryAddress({ customer })).toBe('2 Elm St');
    expect(resolveReceiptDeliveryAddress({ customer: { ...customer, default_address: 7 } })).toBe('1 Oak St');
    expect(resolveReceiptDeliveryAddress({ customer, orderFulfillment, deliveryAddress: ' ' })).toBe(
      '3 Ash St',
    );
    expect(resolveReceiptDeliveryAddress(null)).toBe('');
  });

  it.each<[ReceiptOrderRecord | null, string]>([
    [{ customerPhone: ' ', customer: { phone: 5550100 } }, '5550100'],
    [{ orderFulfillment: { contact: { phone: ' 555 ' } }, contact: { phone: '777' } }, '555'],
    [{ customerPhone: {}, assignment: { customer_phone: '888' } }, '888'],
    [null, ''],
  ])('the phone of %j', (order, phone) => {
    expect(resolveReceiptCustomerPhone(order)).toBe(phone);
  });
});
