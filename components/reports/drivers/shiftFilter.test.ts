import { expect, it } from 'vitest';
import type { DriverShift } from '../../../app/data/types';
import { filterShifts, startedBefore, sumFleet } from './shiftFilter';

const shift = (id: number, status: string, more: Partial<DriverShift> = {}) =>
  ({ id, status, started_at: '2027-01-14T23:00:00Z', ...more }) as DriverShift;
const pooled = { driver: { driver_pool_type: 'Pooled' } as DriverShift['driver'] };

it.each([
  ['all', 'all', [1, 2, 3, 4]],
  ['open', 'all', [1, 2]],
  ['settled', 'all', [3, 4]],
  ['all', 'pooled', [3]],
  ['all', 'internal', [1, 2, 4]],
] as const)('keeps the shifts that are %s and %s', (shiftStatusFilter, driverPoolFilter, ids) => {
  const filters = { shiftStatusFilter, driverPoolFilter };
  const shifts = [
    shift(1, 'open'),
    shift(2, 'PENDING_SETTLEMENT'),
    shift(3, 'settled', pooled),
    shift(4, 'closed'),
  ];
  expect(filterShifts(shifts, filters).map(({ id }) => id)).toEqual(ids);
});

it('has no choice of pool without a pooled driver', () => {
  expect(
    filterShifts([shift(1, 'open')], { shiftStatusFilter: 'all', driverPoolFilter: 'pooled' }),
  ).toHaveLength(1);
});

it('weighs what drivers owe against what they are owed', () => {
  const settled = (settlement_direction: string, net_settlement_cents: number) =>
    shift(1, 'settled', { settlement_direction, net_settlement_cents });
  const owing = settled('DRIVER_PAYS_RESTAURANT', 1500);
  const owed = settled('RESTAURANT_PAYS_DRIVER', -2000);
  expect(sumFleet([owing, owed, settled('EVEN_SETTLEMENT', 900)]).netHouseBalanceCents).toBe(-500);
});

it('marks what still runs since the day before', () => {
  const midnight = new Date('2027-01-15T05:00:00Z');
  expect(startedBefore(shift(1, 'open'), midnight)).toBe(true);
  expect(startedBefore(shift(1, 'settled'), midnight)).toBe(false);
  expect(startedBefore(shift(1, 'open', { started_at: '2027-01-15T06:00:00Z' }), midnight)).toBe(false);
});
