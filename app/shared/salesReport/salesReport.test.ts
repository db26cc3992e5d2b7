import { describe, expect, it } from 'vitest';
import { aggregateSalesReport } from './aggregate';
import { resolveClosedOrdersDateRange } from './closedRange';
import { buildDriverShiftsRangeOrFilter, filterAuditRowsForShift } from './shifts';
import type { SalesReportCharge, SalesReportOrder } from './types';

const paid = (payment_method: string, amount: number, rest: SalesReportCharge = {}) => ({
  payment_method,
  amount,
  status: 'succeeded',
  ...rest,
});

const back = (method: string, amount: number, refunded = amount) =>
  paid(method, amount, {
    order_id: 1,
    refunded,
    status: refunded < amount ? 'partially-refunded' : 'refunded',
  });

describe('sales report', () => {
  it('adds up a day of orders', () => {
    const orders: SalesReportOrder[] = [
      {
        status: 'done',
        total: 2650,
        subTotal: 2000,
        salesTax: 150,
        tip: 200,
        serviceFee: 0,
        service_fee: 99,
        orderFulfillment: [{ fee: 300, method: 'delivery' }],
        orderItems: [
          { name: 'Soup', quantity: 1, total: 800 },
          { item: { name: 'Bread' }, quantity: 2, total: 0, subTotal: 400 },
        ],
      },
      {
        status: ' Ready ',
        totalAmount: 1000,
        fulfillment_type: ' Take-Out ',
        items: [{ name: 'Soup', quantity: 2 }],
      },
      {
        status: 'pending',
        total: 500,
        fulfillment_type: 'curbside',
        items: [{ name: 'Soup' }, { quantity: 2 }],
      },
      { status: 'in-process', total: 700, fulfillmentType: 'dine_in', discount: 50 },
      { status: 'cancelled', total: 2500, is_returned: true, items: [{ name: 'Soup', quantity: 9 }] },
      { status: 'cancelled', total: 300 },
      { status: 'abandoned', total: 900 },
      { status: 'refunded', total: 800 },
      { status: 'draft', total: 100_000 },
    ];

    const report = aggregateSalesReport(orders, [], { periodLabel: 'Monday', unknownItemLabel: 'Dish' });

    expect(report.periodLabel).toBe('Monday');
    expect(report.summary).toMatchObject({
      grossOrderValue: 48.5,
      subtotal: 20,
      salesTax: 1.5,
      tips: 2,
      serviceFee: 0,
      deliveryFee: 3,
      discounts: 0.5,
      totalReturns: 25,
      totalCancelled: 3,
      netRevenue: 0,
    });
    expect(report.fulfillment).toEqual({
      'dine-in': { count: 1, revenue: 7 },
      pickup: { count: 1, revenue: 10 },
      delivery: { count: 1, revenue: 26.5 },
      totalRevenue: 43.5,
    });
    expect(report.statistics).toEqual({
      totalOrders: 8,
      completed: 1,
      open: 3,
      cancelled: 3,
      refunded: 1,
      pending: 1,
      inProcess: 1,
      ready: 1,
    });
    expect(report.items).toEqual([
      { name: 'Soup', quantity: 4, revenue: 8 },
      { name: 'Bread', quantity: 2, revenue: 4 },
      { name: 'Dish', quantity: 2, revenue: 0 },
    ]);
  });

  it('takes the money from settled charges, less what went back', () => {
    const { payment, summary } = aggregateSalesReport(
      [],
      [
        paid('cash', 2000),
        paid('card_present', 1000, { status: 'partially_refunded', refunded: 300 }),
        paid('keyed-in', 500),
        paid('card-ui', 400),
        paid('keyed_in', 100),
        paid('terminal', 1000, { refunded: 1500 }),
        paid('card', 600, { status: 'refunded', refunded: 0 }),
        paid('card', 900, { status: 'failed', refunded: 200 }),
        paid('card', 700, { status: 'requires_capture' }),
        paid('card', 800, { status: 'canceled' }),
      ],
    );

    expect(payment).toEqual({
      cash: 20,
      card: 17,
      terminal: 8,
      manual: 9,
      manualKeyedIn: 5,
      cardUi: 4,
      total: 37,
      counts: { cash: 1, card: 5, terminal: 3, manual: 2, manualKeyedIn: 1, cardUi: 1, total: 6 },
      breakdown: { terminal: 8, manual: 9, manualKeyedIn: 5, cardUi: 4, cash: 20 },
    });
    expect(summary).toMatchObject({ netRevenue: 37, totalRefunds: 21, totalPending: 7 });
  });

  it.each<[string, SalesReportOrder, SalesReportCharge[], { cards: number; cash: number }]>([
    ['cash for food handed out', { is_returned: true }, [back('cash', 2365)], { cards: 0, cash: 23.65 }],
    ['cash for food never cooked', {}, [back('cash', 2365)], { cards: 0, cash: 23.65 }],
    ['a part of the cash', { status: 'done' }, [back('cash', 2365, 365)], { cards: 0, cash: 3.65 }],
    [
      'cash and card',
      { status: 'refunded', is_returned: true },
      [back('cash', 365), back('keyed-in', 2000)],
      { cards: 20, cash: 3.65 },
    ],
    ['a card for food handed out', { is_returned: true }, [back('card', 2365)], { cards: 23.65, cash: 0 }],
    ['cash taken at the door', { is_returned: true }, [], { cards: 0, cash: 23.65 }],
    ['cash of another day', { is_returned: true, transaction_id: 7 }, [], { cards: 0, cash: 0 }],
  ])('tells once, and under its kind, what went back: %s', (_case, order, charges, { cards, cash }) => {
    const { summary } = aggregateSalesReport(
      [{ id: 1, status: 'cancelled', total: 2365, ...order }],
      charges,
    );
    expect(summary).toMatchObject({ totalRefunds: cards, totalReturns: cash });
  });

  it('is all zeros without rows', () => {
    const report = aggregateSalesReport(null, undefined, null);
    expect(report.periodLabel).toBe('Today');
    expect(report.items).toEqual([]);
    const amounts = [...Object.values(report.summary), ...Object.values(report.statistics)];
    expect(amounts.every((amount) => amount === 0)).toBe(true);
  });

  it('never lets one unreadable amount spoil the sums', () => {
    const report = aggregateSalesReport(
      [
        { status: 'done', total: 'n/a' },
        { status: 'done', total: '1050' },
      ],
      [],
    );
    expect(report.summary.grossOrderValue).toBe(10.5);
  });
});

describe('audit rows of a driver shift', () => {
  const rows = [
    { shiftId: '7', driverId: 1 },
    { shiftId: null, driverId: 3, assignment: { shift_id: 7 } },
    { shiftId: null, driverId: 3, assignment: { shift_id: null } },
    { shiftId: 8, driverId: 40 },
  ];

  it.each([
    ['by shift id', { id: 7, driver_id: 3 }, [0, 1]],
    ['by driver when the shift has no id', { driver_id: 3, driver: { employee_id: '40' } }, [1, 2, 3]],
    ['none for an unknown driver', {}, []],
    ['none without a shift', null, []],
  ])('%s', (_case, shift, expected) => {
    expect(filterAuditRowsForShift(rows, shift)).toEqual(expected.map((index) => rows[index]));
  });
});

describe('range of closed orders', () => {
  const zone = 'America/New_York';

  it('spans whole store days, also over a clock change', () => {
    // 23:30 on 6 November and 00:30 on 7 November 2027 in New York; the clocks go back on the 7th.
    const orders = [
      { created_at: '2027-11-07T04:30:00Z' },
      { createdAt: '2027-11-07T03:30:00Z' },
      { created_at: 'x' },
    ];
    expect(resolveClosedOrdersDateRange(orders, null, zone)).toEqual({
      startDate: new Date('2027-11-06T04:00:00Z'),
      endDate: new Date('2027-11-07T04:00:00Z'),
      startIso: '2027-11-06T04:00:00.000Z',
      endIso: '2027-11-08T05:00:00.000Z',
      isSingleDay: false,
    });
  });

  it('falls back when no order has a usable time', () => {
    const yesterday = { label: 'Yesterday' };
    expect(resolveClosedOrdersDateRange([{ created_at: null }, {}], yesterday, zone)).toBe(yesterday);
  });
});

describe('driver shifts of a period', () => {
  it('selects shifts that touch it or are still unsettled', () => {
    expect(buildDriverShiftsRangeOrFilter({ startIso: 'A', endIso: 'B' })).toBe(
      'and(started_at.gte.A,started_at.lt.B),and(ended_at.gte.A,ended_at.lt.B),' +
        'and(settled_at.gte.A,settled_at.lt.B),and(updated_at.gte.A,updated_at.lt.B),' +
        'and(status.eq.open,started_at.lt.B),and(status.eq.pending_settlement,started_at.lt.B)',
    );
    expect(buildDriverShiftsRangeOrFilter({ startIso: 'A' })).toBe(
      'started_at.gte.A,ended_at.gte.A,settled_at.gte.A,updated_at.gte.A,status.eq.open,status.eq.pending_settlement',
    );
    expect(buildDriverShiftsRangeOrFilter({ endIso: 'B' })).toBeNull();
  });
});
