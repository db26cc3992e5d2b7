import { beforeEach, describe, expect, it, test, vi } from 'vitest';
import { aggregateSalesReport } from '../../app/shared/salesReport/aggregate';
import { setActiveStoreTimeZone } from '../../app/utils/storeTimeZone';
import { PrintService } from './PrintService';
import type { RapportRecord } from './reports/rapportRecord';

const RESTAURANT = { name: 'Chez René' };

let service: PrintService;
beforeEach(() => {
  setActiveStoreTimeZone('UTC');
  service = new PrintService(async () => null);
});

/** A slip's lines without the padding between their columns. */
const linesOf = (text: string) => text.split('\n').map((line) => line.trim().replace(/ {2,}/g, ' | '));

describe('the shift summary', () => {
  const order = { status: 'done', total: 2000, salesTax: 150, tip: 200, fulfillment_type: 'pickup' };
  const charges = [
    { status: 'succeeded', payment_method: 'cash', amount: 1200 },
    { status: 'succeeded', payment_method: 'keyed-in', amount: 800 },
  ];
  const summaryOf = (report: Parameters<PrintService['buildReportMarkup']>[0]) =>
    linesOf(service.buildReportMarkup(report, RESTAURANT).plainTextPreview);

  test('of a sales report', () => {
    const lines = summaryOf(aggregateSalesReport([order], charges, { periodLabel: 'Today (01/15/2027)' }));
    const thin = '-'.repeat(42);
    expect(lines.filter((line) => !line.startsWith('Generated:'))).toEqual([
      'Chez René',
      'SALES & SHIFT SUMMARY',
      '='.repeat(42),
      'Period: | Today (01/15/2027)',
      thin,
      'ORDERS',
      'Completed / Total: | 1 / 1',
      'Open Orders: | 0',
      'Cancelled / Refunded: | 0 / 0',
      thin,
      'FINANCIALS',
      'Gross Order Value: | $20.00',
      'Sales Tax: | $1.50',
      'Tips: | $2.00',
      thin,
      'NET REVENUE: | $20.00',
      thin,
      'SETTLED PAYMENTS',
      'CASH (1): | $12.00',
      'TERMINAL (0): | $0.00',
      'KEYED-IN (1): | $8.00',
      'TOTAL SETTLED (2): | $20.00',
      thin,
      'FULFILLMENT',
      'Dine-in (0): | $0.00',
      'Pickup (1): | $20.00',
      'Delivery (0): | $0.00',
      '='.repeat(42),
      'End of Shift Report',
    ]);
  });

  test('names what was given back, cancelled, still open and paid in the app', () => {
    const lines = summaryOf({
      summary: { totalRefunds: 5, totalReturns: 2.5, totalCancelled: 3, totalPending: 4 },
      payment: { manual: 9, cardUi: 2, counts: { manual: 3, cardUi: 1 } },
      statistics: { pending: 1, inProcess: 2, ready: 3 },
    });
    expect(lines).toEqual(
      expect.arrayContaining([
        'Open Orders: | 6',
        'Refunds & Returns: | -$7.50',
        'Cancelled Value: | $3.00',
        'Pending Payments: | $4.00',
        'KEYED-IN (2): | $7.00',
        'IN-APP CARD (1): | $2.00',
      ]),
    );
  });

  test("of a shift's plain figures", () => {
    const lines = summaryOf({
      period: 'today',
      totalOrders: 12,
      netRevenue: 250.5,
      salesTax: 18,
      paymentTypes: { cash: { count: 2, amount: 50.5 }, 'keyed-in': { count: 1, amount: 200 } },
    });
    expect(lines).toEqual(
      expect.arrayContaining([
        'SHIFT SUMMARY REPORT',
        'Period: | TODAY',
        'Total Orders: | 12',
        'Gross Orders: | $250.50',
        'Taxes: | $18.00',
        'NET REVENUE: | $250.50',
        'CASH (2): | $50.50',
        'KEYED-IN CARD (1): | $200.00',
      ]),
    );
    expect(summaryOf(null)).toContain('CARD (0): | $0.00');
  });
});

describe("a driver's statement", () => {
  const rapportOf = (record: RapportRecord) => {
    const { driverName, plainTextPreview } = service.buildDriverRapportMarkup(record, RESTAURANT);
    return { driverName, lines: linesOf(plainTextPreview) };
  };
  const orders = Array.from({ length: 15 }, (_, index) => ({
    number: index + 1,
    paymentMethod: 'cash',
    totalAmount: 1250,
    _amountsInCents: true,
    dispatchStatus: 'delivered',
  }));

  test('accounts for the whole shift', () => {
    const { driverName, lines } = rapportOf({
      id: 4,
      driver: { name: 'Léa', driver_pool_type: 'Pooled', vehicle_type: 'bike', phone: '555' },
      started_at: '2027-01-15T17:05:00Z',
      total_deliveries: 15,
      total_miles: 12.34,
      total_mileage_pay_cents: 1200,
      total_fixed_pay_cents: 1000,
      total_driver_tips_cents: 800,
      total_cash_orders_collected_cents: 18750,
      starting_cash_float_cents: 5000,
      cash_dropped_during_shift_cents: 10000,
      cardOrdersTotal: 15.5,
      orders,
    });
    expect(driverName).toBe('Léa');
    expect(lines).toEqual(
      expect.arrayContaining([
        'Driver: | Léa (POOLED)',
        'Vehicle: | BIKE | 555',
        'Shift ID: | #4',
        'Shift Start: | 01/15/2027 05:05 PM',
        'Total Deliveries: | 15',
        'Total Distance: | 12.3 mi',
        'Card / Online Orders: | $15.50',
        'DELIVERED ORDERS (15)',
        '#12 (CASH) | $12.50',
        'TOTAL DRIVER EARNINGS: | $30.00',
        'Mid-Shift Safe Drops: | -$100.00',
        'TOTAL CASH HELD: | $137.50',
        'DRIVER OWES HOUSE: | $107.50',
      ]),
    );
    expect(lines).not.toContain('#13 (CASH) | $12.50');
    expect(lines.join()).not.toContain('Base Hourly Pay');
  });

  it.each<[string, RapportRecord, string]>([
    ['half a cent', { startingFloat: 10.005, mileagePay: 10 }, 'SETTLED EVEN: | $0.00'],
    ['a cent', { startingFloat: 10.01, mileagePay: 10 }, 'DRIVER OWES HOUSE: | $0.01'],
    ['earnings above the cash', { total_cash_held_cents: 500, tips: 10 }, 'HOUSE PAYS DRIVER: | $5.00'],
    [
      'what the shift was settled at',
      { net_settlement_cents: -250, settlement_direction: 'RESTAURANT_PAYS_DRIVER', startingFloat: 99 },
      'HOUSE PAYS DRIVER: | $2.50',
    ],
  ])('settles %s', (_name, record, line) => {
    expect(rapportOf({ hasShift: true, ...record }).lines).toContain(line);
  });

  test('without a shift lists the orders and no money owed', () => {
    const mixed = [...orders.slice(0, 1), { id: 9, total: 12.5, status: 'ready' }];
    const { lines } = rapportOf({ hasShift: false, id: 4, name: 'Sam', orders: mixed });
    expect(lines).toEqual(
      expect.arrayContaining([
        'Shift ID: | No Driver Shift',
        'Shift Start: | No Driver Shift',
        'ASSIGNED & DELIVERED (2)',
        '#9 (CARD) | $12.50',
        'No active driver shift recorded yet.',
      ]),
    );
    expect(lines.join()).not.toMatch(/EARNINGS|OWES|SETTLED/);
  });
});

describe('the fleet', () => {
  const rows = [
    { id: 1, name: 'Léa', orderCount: 3, totalAmount: 50, deliveryFees: 12, tips: 4.5 },
    { id: 2, orderCount: 1, totalAmount: 10 },
  ];

  test('is summed over its drivers', () => {
    const lines = linesOf(service.buildDriversReportMarkup(rows, RESTAURANT).plainTextPreview);
    expect(lines.slice(-7)).toEqual([
      'FLEET SUMMARY',
      'Total Deliveries: | 4',
      'Total Delivery Fees: | $12.00',
      'Total Driver Tips: | $4.50',
      'TOTAL ORDER VALUE: | $60.00',
      '='.repeat(42),
      'End of Driver Rapport',
    ]);
    expect(lines).toContain('Driver');
  });

  it.each([
    ['several drivers', rows, 'Driver Fleet Rapport'],
    ['one driver', rows.slice(0, 1), 'Driver Rapport - Léa'],
    ['a driver alone', { name: 'Sam' }, 'Driver Rapport - Sam'],
  ])('%s print as %3$s', async (_name, printed, title) => {
    const { job } = await service.printDriversReportMarkup(printed, RESTAURANT);
    expect(job?.title).toBe(title);
  });

  test('nobody prints nothing', async () => {
    const send = vi.spyOn(service, 'printMarkup');
    await expect(service.printDriversReportMarkup([])).resolves.toEqual({
      success: false,
      sentPhysical: false,
      error: 'No driver data available.',
    });
    expect(send).not.toHaveBeenCalled();
  });
});

describe('the delivery audit', () => {
  const row = { orderNumber: 7, completionSource: 'pos_driver_return', orderTotalCents: 1250 };
  const auditOf = (report: Parameters<PrintService['buildDeliveryAuditMarkup']>[0]) =>
    service.buildDeliveryAuditMarkup(report, RESTAURANT).split('\n');

  test('lists the five ways a delivery ends, and the first exceptions', () => {
    const rows = [
      { ...row, completionSource: 'driver_app' },
      { ...row, orderNumber: 8, completionSource: 'driver_app', hasCodDiscrepancy: true },
      ...Array.from({ length: 20 }, () => row),
    ];
    const lines = auditOf({
      totalAssignments: 22,
      avgDeliveryMinutes: 0,
      countsBySource: { driver_app: 2, x: 9 },
      rows,
    });
    expect(lines).toEqual(
      expect.arrayContaining([
        '[L]Period:[R]Today',
        '[L]Total Deliveries:[R]<b>22</b>',
        '[L]Avg Delivery Time:[R]0 min',
        '[L]Driver App (2):[R]$0.00',
        '[L]In Progress (0):[R]$0.00',
        '[L]<b>POS RETURNS / EXCEPTIONS (12)</b>',
        '[L]#8 Driver App[R]$12.50',
      ]),
    );
    expect(lines.filter((line) => line === '[L]#7 POS Return[R]$12.50')).toHaveLength(11);
  });

  test('has no exceptions to show on a good day', () => {
    const lines = auditOf({ rows: [{ ...row, completionSource: 'driver_app' }] });
    expect(lines).toContain('[L]Avg Delivery Time:[R]--');
    expect(lines.join()).not.toContain('EXCEPTIONS');
  });
});
