import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { formatUsDate } from '../../../app/utils/money';
import { setActiveStoreTimeZone } from '../../../app/utils/storeTimeZone';
import { buildCalendarDays, parseFlexibleUsDate, shiftMonthDate } from './days';
import { applyDays, confirmEnd, moveEnd, periodOfPreset, stepEnd, typeEnd } from './period';

const ZONE = 'America/New_York';
const shown = (date: Date | null) => date && formatUsDate(date, ZONE);
const read = (text: string, allowTwoDigitYear = false) =>
  shown(parseFlexibleUsDate(text, { allowTwoDigitYear }));

beforeEach(() => setActiveStoreTimeZone(ZONE));
afterEach(() => {
  vi.useRealTimers();
  setActiveStoreTimeZone(null);
});

describe('a typed date', () => {
  it.each([
    ['2026-11-5', '11/05/2026'],
    [' 11-25/2026 ', '11/25/2026'],
    ['2/29/2028', '02/29/2028'],
    ['12/31/2100', '12/31/2100'],
    ['2/29/2026', null],
    ['4/31/2026', null],
    ['0/5/2026', null],
    ['1/0/2026', null],
    ['13/1/2026', null],
    ['01/01/2101', null],
    ['12/31/1999', null],
    ['11.25.2026', null],
    ['11/25/226', null],
    ['11/25/26', null],
    ['', null],
  ])('%s is read as %s', (text, expected) => {
    expect(read(text)).toBe(expected);
  });

  it('may have a short year once the field is left', () => {
    expect(read('3/5/26', true)).toBe('03/05/2026');
  });

  it('is the day of the store, also where the clocks skip midnight', () => {
    expect(parseFlexibleUsDate('1/15/2027')?.toISOString()).toBe('2027-01-15T05:00:00.000Z');
    setActiveStoreTimeZone('America/Santiago');
    expect(parseFlexibleUsDate('9/5/2027')?.toISOString()).toBe('2027-09-05T04:00:00.000Z');
  });
});

describe('the calendar', () => {
  it.each([
    ['2026-02-14', '02/01/2026', '03/14/2026'],
    ['2025-11-30', '10/26/2025', '12/06/2025'],
  ])('shows six weeks around %s', (date, first, last) => {
    const cells = buildCalendarDays(new Date(`${date}T17:00:00Z`));
    expect(cells).toHaveLength(42);
    expect([shown(cells[0].date), shown(cells[41].date)]).toEqual([first, last]);
    expect(cells.filter((cell) => cell.inCurrentMonth)[0]).toMatchObject({ dayNumber: 1 });
  });

  it('turns the year', () => {
    const december = new Date('2026-12-31T17:00:00Z');
    expect(shown(shiftMonthDate(december, 1))).toBe('01/01/2027');
    expect(shown(shiftMonthDate(december, -12))).toBe('12/01/2025');
  });
});

describe('the period', () => {
  const start = () => {
    vi.useFakeTimers({ now: new Date('2027-01-15T04:30:00Z'), toFake: ['Date'] });
    return periodOfPreset('today');
  };
  const daysOf = ({ activeDateRange: { startDate, endDate } }: ReturnType<typeof start>) => [
    shown(startDate),
    shown(endDate),
  ];

  it('follows the store’s calendar, not the device’s', () => {
    expect(daysOf(start())).toEqual(['01/14/2027', '01/14/2027']);
    expect(daysOf(periodOfPreset('last7'))).toEqual(['01/08/2027', '01/14/2027']);
  });

  it('moves the other end along, and reports on it once it is applied', () => {
    const stepped = stepEnd(start(), 'end', -2);
    expect(stepped).toMatchObject({ datePreset: 'custom', startDateText: '01/12/2027' });
    expect(daysOf(stepped)).toEqual(['01/14/2027', '01/14/2027']);
    expect(daysOf(applyDays(stepped))).toEqual(['01/12/2027', '01/12/2027']);
    expect(moveEnd(stepped, 'start', new Date('2027-01-20T05:00:00Z')).endDateText).toBe('01/20/2027');
  });

  it('leaves the typed text alone until the field is left', () => {
    const typed = typeEnd(start(), 'start', '2027-1-5');
    expect(typed).toMatchObject({ startDateText: '2027-1-5', endDateText: '01/14/2027' });
    const confirmed = confirmEnd(typed, 'start');
    expect(confirmed?.startDateText).toBe('01/05/2027');
    expect(confirmed && daysOf(confirmed)).toEqual(['01/05/2027', '01/14/2027']);
    expect(confirmEnd(typeEnd(typed, 'end', 'soon'), 'end')).toBeNull();
  });
});
