import { afterEach, beforeEach, describe, expect, it, test, vi } from 'vitest';
import { setActiveLanguageStatic } from '../app/i18n/activeLanguage';
import {
  buildCanonicalSalesReport,
  getCompletionSourceLabel,
  resolveDeliveryCompletionSource,
  resolveReportDateRange,
} from './reportRules';

const NEW_YORK = 'America/New_York';

describe('periods', () => {
  beforeEach(() => {
    // Monday evening in New York, the day after its clocks went forward; Tuesday in UTC.
    vi.useFakeTimers({ now: new Date('2027-03-16T02:00:00Z'), toFake: ['Date'] });
  });
  afterEach(() => {
    vi.useRealTimers();
    setActiveLanguageStatic('en');
  });

  it.each([
    ['today', [], 'today', 'Today (03/15/2027)', '2027-03-15T04:00:00.000Z', '2027-03-16T04:00:00.000Z'],
    ['whatever', [], 'today', 'Today (03/15/2027)', '2027-03-15T04:00:00.000Z', '2027-03-16T04:00:00.000Z'],
    // A day of 23 hours.
    [
      'yesterday',
      [],
      'yesterday',
      'Yesterday (03/14/2027)',
      '2027-03-14T05:00:00.000Z',
      '2027-03-15T04:00:00.000Z',
    ],
    [
      'last7',
      [],
      'last7',
      'Last 7 Days (03/09 - 03/15)',
      '2027-03-09T05:00:00.000Z',
      '2027-03-16T04:00:00.000Z',
    ],
    ['custom', [], 'custom', '03/15/2027', '2027-03-15T04:00:00.000Z', '2027-03-16T04:00:00.000Z'],
    [
      'custom',
      ['2027-03-02T17:00:00Z'],
      'custom',
      '03/02/2027',
      '2027-03-02T05:00:00.000Z',
      '2027-03-03T05:00:00.000Z',
    ],
    [
      'custom',
      ['2027-03-04T17:00:00Z', '2027-03-02T17:00:00Z'],
      'custom',
      '03/02/2027 - 03/04/2027',
      '2027-03-02T05:00:00.000Z',
      '2027-03-05T05:00:00.000Z',
    ],
  ])('%s %j', (preset, [from, to], key, label, startIso, endIso) => {
    expect(resolveReportDateRange(preset, from, to, NEW_YORK)).toMatchObject({
      key,
      label,
      startIso,
      endIso,
    });
  });

  test('dates in figures are the same in every language', () => {
    setActiveLanguageStatic('fr');
    expect(resolveReportDateRange('custom', null, null, NEW_YORK).label).toBe('03/15/2027');
    expect(resolveReportDateRange('last7', null, null, NEW_YORK).label).toContain('(03/09 - 03/15)');
  });
});

describe('how a delivery ended', () => {
  it.each([
    [{ completion_source: 'partner' }, null, 'partner'],
    [{ status: 'delivered', notes: 'x [POS_DRIVER_RETURN]' }, null, 'pos_driver_return'],
    [{ proof_of_delivery_note: '[POS_KDS_DONE]' }, null, 'pos_kds_done'],
    [{ status: 'delivered', notes: '[POS_RETURN_TO_QUEUE]' }, null, 'returned_to_queue'],
    [{ status: 'Offered' }, null, 'returned_to_queue'],
    [{ status: 'offered', driver_id: 4 }, null, 'in_progress'],
    [{ status: 'Delivered' }, { status: 'done' }, 'driver_app'],
    [{ status: 'en_route' }, { status: 'Done' }, 'pos_kds_done'],
    [null, undefined, 'in_progress'],
  ])('%j of an order %j: %s', (assignment, order, source) => {
    expect(resolveDeliveryCompletionSource(assignment, order)).toBe(source);
  });

  it.each([
    ['pos_driver_return', 'POS Return'],
    [' partner ', 'partner'],
    ['toString', 'toString'],
    [null, ''],
  ])('%s is called %j', (source, label) => {
    expect(getCompletionSourceLabel(source)).toBe(label);
  });
});

test.each([
  [{}, 'Today'],
  [{ periodLabel: 'May' }, 'May'],
  [{ periodLabel: null }, ''],
])('a sales report with %j is about %j', (options, periodLabel) => {
  const report = buildCanonicalSalesReport(
    [{ status: 'done', total: 500, items: [{ quantity: 1 }] }],
    [],
    options,
  );
  expect(report).toMatchObject({ periodLabel, items: [{ name: 'Unknown Item' }] });
});
