import { describe, expect, it } from 'vitest';
import { formatMoney, formatMoneyPlain, formatUsDate, formatUsDateTime, formatUsTime } from './money';

const NEW_YORK = 'America/New_York';

describe('money texts', () => {
  it.each([
    ['12.5', '$12.50', '12.50'],
    [-1, '-$1.00', '-1.00'],
    [0.005, '$0.01', '0.01'],
    [-0.004, '$0.00', '0.00'],
    ['abc', '$0.00', '0.00'],
    [null, '$0.00', '0.00'],
  ])('writes %j dollars as %s', (dollars, money, plain) => {
    expect(formatMoney(dollars)).toBe(money);
    expect(formatMoneyPlain(dollars)).toBe(plain);
  });
});

describe('US dates', () => {
  it.each([
    ['2027-03-07T14:05:00Z', '03/07/2027', '09:05 AM'],
    ['2027-03-07T17:30:00Z', '03/07/2027', '12:30 PM'],
    ['2027-03-08T05:00:00Z', '03/08/2027', '12:00 AM'],
    ['2027-03-08T04:59:59Z', '03/07/2027', '11:59 PM'],
  ])('shows %s in the store', (at, date, time) => {
    expect(formatUsDate(at, NEW_YORK)).toBe(date);
    expect(formatUsTime(Date.parse(at), { time_zone: NEW_YORK })).toBe(time);
    expect(formatUsDateTime(new Date(at), NEW_YORK)).toBe(`${date} ${time}`);
  });

  it.each([0, '', null, undefined, 'soon', new Date(Number.NaN)])('has no text for %j', (date) => {
    expect(formatUsDate(date)).toBe('--');
    expect(formatUsTime(date)).toBe('--');
    expect(formatUsDateTime(date)).toBe('--');
  });
});
