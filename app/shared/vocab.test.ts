import { describe, expect, it } from 'vitest';
import { formatCents, formatOrderCode, formatUsPhone, toCents } from './formatters';
import { normalizeOrderStatus } from './vocab';
import { normalizeWeekdayName } from './weekdays';

describe('amounts', () => {
  it.each([
    [4.35, 435],
    [1.005, 100],
    [0.285, 28],
    ['12.345', 1235],
    [-0.125, -12],
    [-0.001, 0],
    [' 7 ', 700],
    ['', 0],
    [null, 0],
    [undefined, 0],
    ['7 dollars', 0],
    ['0x10', 0],
    [Infinity, 0],
  ])('turns %j dollars into %d cents', (dollars, cents) => {
    expect(toCents(dollars)).toBe(cents);
  });

  it.each([
    [995, '$9.95'],
    [-100, '-$1.00'],
    [-0.4, '-$0.00'],
    [12.5, '$0.13'],
    [-12.5, '-$0.12'],
    ['99.5', '$1.00'],
    [123456789, '$1234567.89'],
    [undefined, '$0.00'],
    [-Infinity, '$0.00'],
    ['abc', '$0.00'],
  ])('writes %j cents as %s', (cents, text) => {
    expect(formatCents(cents)).toBe(text);
  });

  it('takes another symbol', () => {
    expect(formatCents(5, '€')).toBe('€0.05');
    expect(formatCents(Number.NaN, '€')).toBe('€0.00');
  });
});

it.each([
  [{ number: 42, id: 7 }, '#42'],
  [{ number: null, orderNumber: 'A-7' }, '#A-7'],
  [{ id: 7 }, '#7'],
  [{}, ''],
  ['ord-42', '#42'],
  [' #42 ', '#42'],
  ['##42', '##42'],
  ['#', ''],
  [0, '#0'],
  [null, ''],
])('calls order %j %s', (order, code) => {
  expect(formatOrderCode(order)).toBe(code);
});

it.each([
  [' Done ', 'done'],
  ['canceled', 'cancelled'],
  ['Preparing', 'in-process'],
  ['PAID', 'pending'],
  ['void', 'pending'],
  [5, 'pending'],
])('reads order status %j as %s', (status, normalized) => {
  expect(normalizeOrderStatus(status)).toBe(normalized);
});

it.each([
  [5550100199, '(555) 010-0199'],
  ['+1 (555) 010 0199', '(555) 010-0199'],
  ['555.010.0199 ext', '(555) 010-0199'],
  ['25550100199', '25550100199'],
  [' 12345 ', '12345'],
  [null, ''],
])('writes phone %j as %s', (phone, text) => {
  expect(formatUsPhone(phone)).toBe(text);
});

it.each([
  ['thur', 'Thursday'],
  [' TUESDAY ', 'Tuesday'],
  [' Mardi ', 'Mardi'],
  ['  ', ''],
  [3, ''],
])('reads weekday %j as %s', (name, weekday) => {
  expect(normalizeWeekdayName(name)).toBe(weekday);
});
