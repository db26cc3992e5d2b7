import { describe, expect, it } from 'vitest';
import type { EmbeddedCharge } from '../../data/types';
import { readStoredModifiers } from '../../shared/orderOptions';
import { centsToDisplay } from './amounts';
import { canCancelOrRefund, getAvailableStatuses } from './statusRules';
import { transformOrder } from './transformOrder';
import type { OrderRecord, OrderView } from './types';

const fulfillment = {
  id: 1,
  order_id: 5,
  method: 'delivery',
  address: { street: '1 Pier Rd', city: 'Salem', lat: 44.9, lng: -123 },
  contact: { name: 'Ann', phone: '555', email: null },
  instructions: 'Ring twice',
  fee: 300,
  tip: 0,
  status: 'pending',
  settings: { type: 'later' },
  fulfillmentTime: '2027-03-02T19:00:00Z',
};
const paidBy = (status: string): OrderRecord => {
  const charges: EmbeddedCharge[] = [{ id: 1, payment_method: 'card', amount: 900, status }];
  return {
    status: 'pending',
    transaction_id: 9,
    transaction: { id: 9, status: null, total: 900, charged: 900, charges },
  };
};

describe('a displayed order', () => {
  it.each<[string, OrderRecord, Partial<OrderView>]>([
    [
      'without customer, table and payment',
      { id: 5, number: null },
      {
        orderNumber: 5,
        orderCode: '#5',
        isWalkInCustomer: true,
        customerName: 'Walk-in Customer',
        fulfillmentType: 'pickup',
        tableNumber: '',
        status: 'pending',
        payLater: true,
        paymentStatus: 'pending',
      },
    ],
    [
      'for delivery',
      { orderFulfillment: [fulfillment], delivery_fee: 0, instructions: 'No onions' },
      {
        isWalkInCustomer: false,
        customerName: 'Ann',
        customerPhone: '555',
        customerAddress: '1 Pier Rd, Salem',
        deliveryLat: 44.9,
        deliveryFee: 300,
        deliveryInstructions: 'Ring twice',
        notes: 'No onions',
        fulfillmentScheduleType: 'later',
      },
    ],
    [
      "to the customer's usual address",
      {
        customer: { name: 'Bo', addresses: ['Old Rd', { street: 'New Rd', lat: null }], default_address: 1 },
      },
      { customerAddress: 'New Rd', deliveryLat: null },
    ],
    [
      'to one of the customer’s addresses, kept as a text',
      {
        delivery_address: '2 Pier Rd, Salem',
        customer: {
          addresses: [
            { street: '1 Pier Rd', lat: 1, lng: 1 },
            { street: '2 Pier Rd', city: 'Salem', lat: 44.9, lng: -70 },
          ],
        },
      },
      { customerAddress: '2 Pier Rd, Salem', deliveryLat: 44.9, deliveryLng: -70 },
    ],
    [
      'for a guest whose addresses were typed as one text',
      { customer: { name: 'Bo', addresses: '1 Pier Rd' as never } },
      { customerName: 'Bo', customerAddress: null },
    ],
    [
      'without a total',
      { subTotal: 1000, salesTax: 60, serviceFee: 50, processing_fee_cents: 30, tip: 100, discount: 200 },
      { totalAmount: 1040, displayTotal: '10.40' },
    ],
    [
      "with another program's kind of contact",
      {
        orderFulfillment: [
          { ...fulfillment, contact: { name: { first: 'Ann' }, phone: 5550111 }, settings: { type: [] } },
        ] as never,
      },
      { customerName: 'Walk-in Customer', customerPhone: '5550111', fulfillmentScheduleType: null },
    ],
    ['that is free', { total: 0, subTotal: 1000 }, { totalAmount: 0 }],
    ['with a held card', paidBy('requires_capture'), { paymentStatus: 'paid', payLater: false }],
    ['with a failed card', paidBy('failed'), { paymentStatus: 'pending', payLater: true }],
    ['with a part of the money given back', paidBy('partially-refunded'), { payLater: false }],
    ['with a status of its own', { status: 'paid' }, { status: 'paid', payLater: false }],
  ])('%s', (_what, order, shown) => {
    expect(transformOrder(order)).toMatchObject(shown);
  });

  it('keeps its lines in the order of entry, under the names that they were ordered by', () => {
    const orderItems = [
      { id: 13, name: null, item: { id: 3, name: 'New soup', price: 500 } },
      { id: 12, name: 'Tea', quantity: 2, price: 150, subTotal: 300 },
      { id: 11, name: 'Old soup', item: { id: 3, name: 'New soup', price: 500 } },
    ];
    expect(transformOrder({ orderItems }).items).toMatchObject([
      { name: 'Old soup', quantity: 1, displayTotal: '0.00' },
      { name: 'Tea', quantity: 2, displayPrice: '1.50', total: 300 },
      { name: 'New soup' },
    ]);
  });
});

const plain = { price: 0, price_cents: 0, quantity: 1 };
it.each<[string, unknown, object[]]>([
  [
    'an option with its price',
    { id: 4, name: 'Cheese', price_cents: 75.4, price: 9, qty: 2, modifier_id: 8 },
    [{ id: 4, name: 'Cheese', price: 75, price_cents: 75, quantity: 2, group_id: 8 }],
  ],
  [
    'a group',
    { group_id: 8, name: 'Extras', items: ['1* Cheese', { price: 50, group_id: 9 }, null] },
    [
      { id: null, name: 'Cheese', ...plain, group_id: 8 },
      { id: null, name: 'Modifier', price: 50, price_cents: 50, quantity: 1, group_id: 9 },
    ],
  ],
  [
    "an option's id",
    '8_Extra_large',
    [{ id: '8_Extra_large', name: 'Extra_large', ...plain, group_id: '8' }],
  ],
  ['a text without a group', '_Large', [{ id: '_Large', name: '_Large', ...plain }]],
  ['nothing usable', { price: 50 }, []],
])('reads a stored modifier: %s', (_what, modifier, entries) => {
  expect(readStoredModifiers([modifier, ''])).toEqual(entries);
});

it.each([
  [null, '0.00'],
  ['soup', '0.00'],
  [5, '0.05'],
  [-250, '-2.50'],
  [123456, '1234.56'],
])('writes %s cents as %s', (cents, text) => {
  expect(centsToDisplay(cents)).toBe(text);
});

it.each([
  ['in-process', ['ready', 'cancelled'], true],
  ['done', [], true],
  ['refunded', [], false],
  ['paid', [], true],
])('an order that is %s can become %j', (status, next, canCancel) => {
  expect(getAvailableStatuses(status)).toEqual(next);
  expect(canCancelOrRefund({ status })).toBe(canCancel);
});
