import { expect, it } from 'vitest';
import { matchesPhone } from './phoneSearch';

it.each([
  ['(802) 555-0206', true],
  ['+1 802 555 0206', true],
  ['1-802-555-0206', true],
  ['18025550206', true],
  ['+1802 55', true],
  ['555-02', true],
  [' 0206 ', true],
  ['0207', false],
  // Else the number of an order would find everybody in town.
  ['180', false],
  ['+1', false],
  [' ', false],
  ['Table 5', false],
])('the search for "%s" finds 802 555 0206: %s', (query, expected) => {
  for (const phone of ['+18025550206', '8025550206', '(802) 555-0206', '1 802.555.0206']) {
    expect([phone, matchesPhone(phone, query)]).toEqual([phone, expected]);
  }
});

it('finds numbers from abroad, and nothing where there is no phone', () => {
  expect(matchesPhone('+49 30 901820', '+49 (30) 90')).toBe(true);
  expect(matchesPhone(null, '30')).toBe(false);
});
