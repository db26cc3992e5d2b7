/*
 * Builds the printed sales page, the spreadsheet export and the print slips from one small
 * aggregated report, and checks the text that a reader would see. The markup is parsed back into a
 * DOM, so escaping is judged by its result and not by its entities. The export test spies on the
 * platform's file functions and reads the written HTML from the recorded call. It also sets a fake
 * clock and a store time zone, which are shared state that has to be put back.
 */
import { expect, it, vi } from 'vitest';
import type { DriverShift } from '../../app/data/types';
import { aggregateSalesReport } from '../../app/shared/salesReport/aggregate';
import { setActiveStoreTimeZone } from '../../app/utils/storeTimeZone';
import * as documents from '../../platform/documents';
import { printService } from '../print/PrintService';
import { shareDailySheet } from './dailySheet';
import type { DeliveryAuditRow } from './deliveryAudit';
import { buildSalesReportHtml } from './salesPage';
import { exportSalesReportXls } from './salesSheet';

/**
 * Starts like a formula and holds an ampersand, quotes and a tag, so one value tries both HTML
 * escaping and the way a spreadsheet reads a cell.
 */
const NAME = '=1+1 & "Sons" <b>';
const NOTICE = 'Showing the latest 50000 orders for this period. Narrow the date range for complete totals.';

/**
 * The method decides which payment line gets the amount. Tax and the dish stay the same whatever
 * amount is passed.
 */
const report = (amount = 2365, method = 'cash') =>
  aggregateSalesReport(
    [
      {
        id: 1,
        status: 'done',
        total: amount,
        salesTax: 215,
        items: [{ name: NAME, quantity: 2, total: 1300 }],
      },
    ],
    [{ order_id: 1, status: 'succeeded', payment_method: method, amount }],
    { periodLabel: 'Today', notice: NOTICE },
  );

const parse = (html: string) => new DOMParser().parseFromString(html, 'text/html');
const rowsOf = (html: string) =>
  [...parse(html).querySelectorAll('tr')].map((row) => [...row.children].map((cell) => cell.textContent));

it('prints a page that shows every name as typed and says what is missing', () => {
  const html = buildSalesReportHtml(report(), { name: NAME, address: {} }, 'Today (01/15/2027)');
  // White space is folded so that an expected text may run over neighbouring elements. Where two
  // tags touch, no space appears, hence "Revenue$23.65Tax".
  const text = parse(html).body.textContent?.replace(/\s+/g, ' ');
  expect(parse(html).querySelector('h1')?.textContent).toBe(NAME);
  for (const shown of [
    'POS System',
    'Today (01/15/2027)',
    NOTICE,
    'Net Revenue$23.65Tax $2.15 · Tips $0.00',
    'Cash (1)$23.65',
    'Total Settled (1)$23.65',
  ]) {
    expect(text).toContain(shown);
  }
  // Both lines print only above zero, and this report holds nothing but one settled cash payment.
  expect(text).not.toMatch(/In-App Card|Pending Payments/);
  // The table of dishes comes last on the page, so the last row is the only dish, with its 1300
  // cents.
  expect(rowsOf(html).at(-1)).toEqual([NAME, '2', '$13.00']);
});

it('puts the in-app cards on a line of their own', () => {
  const text = parse(buildSalesReportHtml(report(900, 'card-ui'))).body.textContent;
  expect(text).toContain('Manual / Keyed-In (0)$0.00');
  expect(text).toContain('In-App Card (1)$9.00');
});

it('exports names that no spreadsheet program takes for a formula or a date', async () => {
  // In the evening in New York, where UTC is a day ahead.
  vi.useFakeTimers({ now: new Date('2026-03-06T02:30:00Z'), toFake: ['Date'] });
  // New York is five hours behind UTC on that day, so the store's clock reads 21:30 on March 5 and
  // the file name must carry the 5th.
  setActiveStoreTimeZone('America/New_York');
  const write = vi.spyOn(documents, 'writeTextFile');
  const share = vi.spyOn(documents, 'shareFile').mockResolvedValue();
  // Has neither an id nor a delivery count, which is why the row below shows "--" and 0. The -1250
  // cents print as $12.50, with the direction told in words.
  const shift = {
    status: 'closed',
    net_settlement_cents: -1250,
    settlement_direction: 'RESTAURANT_PAYS_DRIVER',
  };
  const delivery = {
    orderNumber: 7,
    driverName: '1-2',
    completionSource: 'driver_app',
    orderTotalCents: 2500,
  };
  await exportSalesReportXls(report(), { name: NAME }, 'Today', {
    shifts: [shift as DriverShift],
    auditRows: [delivery as DeliveryAuditRow],
    notices: ['Older shifts are missing.'],
  });
  // Put back before the expectations, so that a failing one cannot leave the clock or the zone
  // changed for later tests.
  vi.useRealTimers();
  setActiveStoreTimeZone(null);

  const [[name, html]] = write.mock.calls;
  expect(name).toBe('zorvanik-report-2026-03-05.xls');
  expect(share.mock.calls[0][1]).toMatchObject({ mimeType: 'application/vnd.ms-excel' });
  const rows = rowsOf(html);
  expect(rows.slice(1, 5)).toEqual([
    [`Restaurant: ${NAME}`],
    ['Period: Today'],
    [NOTICE],
    ['Older shifts are missing.'],
  ]);
  expect(rows).toContainEqual([
    'Driver #-- (Internal)',
    'Settled - 0 deliveries',
    '$12.50 (House Pays Driver)',
  ]);
  expect(rows).toContainEqual(['#7 (--)', '1-2 - Driver App', '$25.00']);
  // The class matters as much as the text: its number format tells the spreadsheet to keep the
  // cell as text.
  const dish = [...parse(html).querySelectorAll('td')].find((cell) => cell.textContent === NAME);
  expect(dish?.className).toBe('text');
  expect(html).toMatch(/\.text { mso-number-format: "\\@"; }/);
});

it('says so when the device cannot share', async () => {
  vi.spyOn(documents, 'canShareFiles').mockResolvedValue(false);
  expect(await shareDailySheet(report(), null, '01/15/2027')).toBe(false);
  await expect(exportSalesReportXls(report())).rejects.toThrow('Sharing is not available on this device.');
  // Sharing is still refused at this point, so this message shows that a missing report is noticed
  // first.
  await expect(exportSalesReportXls(null)).rejects.toThrow('No report data available to export.');
});

it('says on every slip of a cut-off list what is missing', () => {
  const plain = (text: string) => text.replace(/\s+/g, ' ');
  expect(plain(printService.buildReportMarkup(report()).plainTextPreview)).toContain(NOTICE);
  const rows = [{ name: 'Ana' }, { name: 'Bo' }];
  expect(
    plain(printService.buildDriversReportMarkup(rows, null, { notice: NOTICE }).plainTextPreview),
  ).toContain(NOTICE);
  const audit = printService.buildDeliveryAuditMarkup({ truncated: true, limit: 300 });
  expect(plain(audit.replaceAll('[L]', ''))).toContain('Showing the latest 300 delivery assignments');
});
