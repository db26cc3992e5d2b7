/*
 * Checks the records that slips and receipts are printed from, built out of bare shifts,
 * deliveries and orders. The two driver tests share one list of deliveries, spread over two
 * shifts. Amounts go in as cents; the driver totals come out in dollars, while receipts stay in
 * cents.
 */
import { expect, it } from 'vitest';
import type { DriverShift } from '../../app/data/types';
import type { AuditAssignment } from '../../data/reports/deliveryAudit';
import { printService } from '../print/PrintService';
import { makeAuditRow } from './deliveryAudit';
import {
  buildDriverFleetReportRows,
  buildDriverRapportPayload,
  mapAuditRowsForDriver,
} from './driverPayloads';
import {
  flattenReceiptModifiers,
  formatDeliveryAddressValue,
  normalizeOrderForReceipt,
} from './receiptOrder';

/**
 * The total doubles as the id of the delivery and of its order, so each delivery in the list needs
 * an amount of its own. Fields in the last argument win over the defaults.
 */
const delivery = (shiftId: number, total: number, more: Partial<AuditAssignment> = {}) =>
  makeAuditRow({
    id: total,
    order_id: total,
    shift_id: shiftId,
    status: 'delivered',
    payment_method: 'card-present',
    order_total_cents: total,
    ...more,
  } as AuditAssignment);

const DELIVERIES = [
  delivery(1, 2500),
  delivery(1, 2764, { payment_method: 'cash', is_cash_order: true }),
  delivery(1, 900, { status: 'picked_up' }),
  delivery(2, 1100),
];
/**
 * The earnings of 9200 are a decoy: a row that took them for the worth of the deliveries would
 * show 92.
 */
const shift = (id: number, more: Partial<DriverShift> = {}) =>
  ({ id, driver_id: id, total_deliveries: 2, total_gross_earnings_cents: 9200, ...more }) as DriverShift;

it('tells what a shift’s deliveries were worth, not what the driver earned', () => {
  const rows = buildDriverFleetReportRows([shift(1), shift(2, { total_driver_tips_cents: 150 })], DELIVERIES);
  // 2500 + 2764 cents make 52.64. The 900 is left out because that delivery is only picked up.
  expect(rows).toMatchObject([
    { name: 'Driver #1', orderCount: 2, totalAmount: 52.64, tips: 0 },
    { totalAmount: 11, tips: 1.5 },
  ]);
});

it('keeps cash from the door out of a driver’s card money', () => {
  const orders = mapAuditRowsForDriver(DELIVERIES, shift(1));
  // The shift brings no driver record, so name and vehicle are found in the fleet by driver_id.
  const payload = buildDriverRapportPayload({
    shift: shift(1),
    orders,
    drivers: [{ driverProfileId: 1, name: 'Ana', vehicleType: 'scooter' }],
  });
  // 2500 + 900 cents make 34: here the delivery on its way counts as well, and the 2764 in cash
  // does not.
  expect(payload).toMatchObject({ driverName: 'Ana', vehicleType: 'scooter', cardOrdersTotal: 34 });
  const slip = printService.buildDriverRapportMarkup(payload).plainTextPreview;
  expect(slip).toMatch(/#2764 \(CASH\) +\$27\.64/);
  expect(slip).toMatch(/Card \/ Online Orders: +\$34\.00/);
});

it('flattens the options of a line', () => {
  // Groups vanish and their members move up in order. A leading "1*" is cut from a name. A
  // nameless member is kept as "Modifier", but a nameless option outside a group is dropped, as is
  // null.
  expect(
    flattenReceiptModifiers([
      '1*Olives',
      {
        name: 'Extras',
        items: ['1* Basil', { title: 'Cheese', price_cents: 150, quantity: 2 }, { price: 50 }],
      },
      { name: 'Thin', price: 0 },
      { price: 100 },
      null,
    ]),
  ).toEqual([
    { name: 'Olives', price: 0 },
    { name: 'Basil', price: 0 },
    { name: 'Cheese', price: 150, quantity: 2 },
    { name: 'Modifier', price: 50 },
    { name: 'Thin', price: 0 },
  ]);
  // A bare string is not a list of options, so nothing comes of it.
  expect(flattenReceiptModifiers('Olives')).toEqual([]);
});

it('makes a receipt of an order, and of the little that a delivery knows of it', () => {
  expect(normalizeOrderForReceipt(null)).toBeNull();
  const assignment = {
    payment_method: 'cash',
    dropoff_address: { street: '12 Harbor Road', city: 'Burlington', postcode: '05401' },
    customer_name: 'Ada',
    driver: { name: 'Diego' },
  };
  // The order knows only its number and total; the rest comes from the assignment or from
  // defaults. The number 474 is preferred to the id 9.
  expect(normalizeOrderForReceipt({ id: 9, number: 474, total: 2500 }, assignment)).toMatchObject({
    orderCode: '#474',
    fulfillment_type: 'delivery',
    paymentMethod: 'cash',
    deliveryAddress: '12 Harbor Road, Burlington, 05401',
    customerName: 'Ada',
    driverName: 'Diego',
    items: [],
    subtotal: 0,
    totalAmount: 2500,
  });
  // A quantity of 0 is read as 1, so the soup totals 250. The cash charge has a refund, which
  // leaves the card as the method.
  const order = {
    id: 9,
    orderItems: [{ quantity: 0, price: 250, item: { name: 'Soup' } }],
    orderFulfillment: [{ method: 'pickup', fee: 300 }],
    transaction: {
      charges: [
        { payment_method: 'cash', status: 'succeeded', refunded: 100 },
        { payment_method: 'card', status: 'captured' },
      ],
    },
  };
  expect(normalizeOrderForReceipt(order)).toMatchObject({
    orderCode: '#9',
    fulfillment_type: 'pickup',
    paymentMethod: 'card',
    deliveryFee: 300,
    items: [{ name: 'Soup', quantity: 1, total: 250 }],
  });
  // A ready-made address wins over its parts.
  expect(formatDeliveryAddressValue({ formatted: ' 1 Main St ', city: 'X' })).toBe('1 Main St');
});
