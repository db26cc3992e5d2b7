import { expect, it } from 'vitest';
import {
  addBillCentsToInput,
  applyKeypadInput,
  buildQuickTenderSuggestions,
  computeCashTenderSummary,
  computeUsdChangeBreakdown,
  formatCentsToInputValue,
  isCashAllowedForFulfillment,
  parseDollarInputToCents,
} from './cashRules';

it.each([
  [' Delivery ', false],
  ['pickup', true],
  ['', true],
  [undefined, true],
])('cash for %j: %s', (type, isAllowed) => {
  expect(isCashAllowedForFulfillment(type)).toBe(isAllowed);
});

it.each([
  ['', 0],
  ['.', 0],
  ['abc', 0],
  ['12.5', 1250],
  ['1,5', 150],
  ['$20', 2000],
  ['-5', 500],
  ['1.2.3', 120],
  ['12,50', 1250],
  ['1,000', 100_000],
  ['1.000,50', 100_050],
  ['19.99', 1999],
  [null, 0],
])('reads %j as %i cents', (text, cents) => {
  expect(parseDollarInputToCents(text)).toBe(cents);
});

it.each([
  [0, '0.00'],
  [-100, '0.00'],
  [150, '1.50'],
  [123456, '1234.56'],
  [undefined, '0.00'],
])('writes %j cents as %s', (cents, text) => {
  expect(formatCentsToInputValue(cents)).toBe(text);
});

it.each([
  [1000, 0, { appliedCents: 0, changeCents: 0, remainingCents: 1000, isPartial: false, isExact: false }],
  [1000, 400, { appliedCents: 400, changeCents: 0, remainingCents: 600, isPartial: true, isExact: false }],
  [1000, 1000, { appliedCents: 1000, changeCents: 0, remainingCents: 0, isPartial: false, isExact: true }],
  [
    1000,
    2000,
    { appliedCents: 1000, changeCents: 1000, remainingCents: 0, isPartial: false, isExact: false },
  ],
  [0, 500, { appliedCents: 0, changeCents: 500, remainingCents: 0, isPartial: false, isExact: false }],
])('%i due, %i received', (due, received, summary) => {
  expect(computeCashTenderSummary(due, received)).toEqual({
    dueCents: due,
    receivedCents: received,
    ...summary,
  });
});

it('gives change in as few bills and coins as there are', () => {
  const pieces = (cents: number) =>
    computeUsdChangeBreakdown(cents).map(({ count, label }) => `${count}x ${label}`);
  expect(pieces(8766).join(', ')).toBe('1x $50, 1x $20, 1x $10, 1x $5, 2x $1, 2x 25c, 1x 10c, 1x 5c, 1x 1c');
  expect(pieces(4)).toEqual(['4x 1c']);
  expect(pieces(0)).toEqual([]);
});

it.each([
  [1234, [1234, 1300, 1500, 2000, 5000, 10000]],
  [4500, [4500, 5000, 6000, 10000]],
  [1, [1, 100, 500, 1000, 2000, 5000]],
  [12000, [12000]],
  [12001, [12001, 12100, 12500, 13000, 14000]],
  [0, [500, 1000, 2000, 5000, 10000]],
])('suggests for %i cents due: %j', (due, amounts) => {
  const suggestions = buildQuickTenderSuggestions(due);
  expect(suggestions.map(({ amountCents }) => amountCents)).toEqual(amounts);
  expect(suggestions.filter(({ isExact }) => isExact).map(({ key }) => key)).toEqual(due ? ['exact'] : []);
});

it.each([
  ['', '.', '0.'],
  ['0', '0', '0'],
  ['0', '7', '7'],
  ['0.', '5', '0.5'],
  ['12.3', '4', '12.34'],
  ['12.34', '5', '12.34'],
  ['123456', '7', '123456'],
  ['123456', '.', '123456.'],
  ['5.', '.', '5.'],
  ['12', 'BACKSPACE', '1'],
  ['', 'BACKSPACE', ''],
  ['12.50', 'CLEAR', ''],
  ['12', 'ENTER', '12'],
])('after %j the key %s gives %j', (text, key, next) => {
  expect(applyKeypadInput(text, key)).toBe(next);
});

it.each([
  ['', 2000, '20.00'],
  ['12.5', 500, '17.50'],
  ['999999.99', 5000, '1000049.99'],
  ['', 0, ''],
])('%j and a bill of %i cents make %j', (text, bill, sum) => {
  expect(addBillCentsToInput(text, bill)).toBe(sum);
});
