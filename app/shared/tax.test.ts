import { describe, expect, it } from 'vitest';
import {
  extractUsZip5,
  formatTaxPercent,
  inferUsStateFromZip,
  normalizeUsStateCode,
  resolveUsTaxRate,
  type TaxedLocation,
  type TaxRow,
  US_PREPARED_FOOD_TAX_RATES,
  US_STATE_NAME_TO_CODE,
} from './tax';

it.each([
  ['D.C.', 'DC'],
  ['Washington  D.C.', 'DC'],
  ['district of columbia', 'DC'],
  [' tx ', 'TX'],
  ['New   Hampshire', 'NH'],
  ['Austin, TX', null],
  ['', null],
  [0, null],
])('reads state %j as %j', (name, code) => {
  expect(normalizeUsStateCode(name)).toBe(code);
});

it('has a rate for every state', () => {
  const codes = new Set(Object.values(US_STATE_NAME_TO_CODE));
  expect([...codes].toSorted()).toEqual(Object.keys(US_PREPARED_FOOD_TAX_RATES).toSorted());
  expect(Object.keys(US_STATE_NAME_TO_CODE)).toHaveLength(107);
});

it.each([
  ['02139-1234', '02139', 'MA'],
  [10001, '10001', 'NY'],
  [2139, null, null],
  ['00501', '00501', null],
  ['73301', '73301', 'TX'],
  ['99950', '99950', 'AK'],
  ['9021', null, null],
  [null, null, null],
])('reads ZIP %j as %j in %j', (value, zip, state) => {
  expect(extractUsZip5(value)).toBe(zip);
  expect(inferUsStateFromZip(value)).toBe(state);
});

it.each([
  [7.25, '7.25%'],
  [6, '6%'],
  [4.2251, '4.225%'],
  [-1, '0%'],
  ['x', '0%'],
])('writes %j percent as %s', (percent, text) => {
  expect(formatTaxPercent(percent)).toBe(text);
});

describe('the tax rate of a location', () => {
  const texas = { state: 'Texas' };
  const boston = { state: 'MA', zip: '02139' };

  it.each<[string, TaxedLocation | null, TaxRow | null, string, string]>([
    [
      'its own, even 0',
      { tax_rate: 0, address: texas },
      { rates: { default: 8 } },
      'location_override',
      '0% TX',
    ],
    ['not its own out of range', { tax_rate: 30, address: texas }, null, 'us_state_table', '6.25% TX'],
    ['not its own unreadable', { tax_rate: 'x', address: texas }, null, 'us_state_table', '6.25% TX'],
    ['its ZIP code', { address: boston }, { rates: '{"default":7}', zipcodes: ['02139'] }, 'db_zip', '7% MA'],
    ['its state row', { address: boston }, { rates: { default: 7 }, state: 'NY' }, 'db_state', '7% NY'],
    ['fast food', { address: boston }, { rates: { default: null, fastfood: 8 } }, 'db_state', '8% MA'],
    ['the table without readable rates', { address: boston }, { rates: '{' }, 'us_state_table', '6.25% MA'],
    ['the state of its ZIP code', { address: { postcode: '10001' } }, null, 'us_state_table', '4% NY'],
    ['no tax where there is none', { address: { state: 'AK' } }, null, 'us_state_table', '0% AK'],
    ['the default elsewhere', { address: { zip: '00501' } }, null, 'default_fallback', '6%'],
    ['the default for nothing', null, null, 'default_fallback', '6%'],
  ])('is %s', (_, location, dbTaxRow, source, text) => {
    expect(resolveUsTaxRate({ location, dbTaxRow })).toMatchObject({ source, label: `Sales Tax (${text})` });
  });

  it('comes as fraction and percent with the place', () => {
    expect(resolveUsTaxRate({ location: { tax_rate: '7.25', address: boston } })).toEqual({
      rate: 0.0725,
      ratePercent: 7.25,
      stateCode: 'MA',
      zip: '02139',
      source: 'location_override',
      label: 'Sales Tax (7.25% MA)',
    });
    expect(resolveUsTaxRate({ location: { address: { zip: '00501' } } })).toMatchObject({
      rate: 0.06,
      zip: null,
    });
  });
});
