import { expect, it } from 'vitest';
import { getBusinessDayBounds, resolveBusinessWindowDate } from './businessDay';
import { resolveStoreTimeZoneValue } from './storeTimeZone';

const NEW_YORK = 'America/New_York';

it.each([
  ['2027-03-01T10:59:59Z', '2027-02-28'],
  ['2027-03-01T11:00:00Z', '2027-03-01'],
  // The clock changes at two in the morning, so six comes an hour earlier.
  ['2027-03-14T09:59:59Z', '2027-03-13'],
  ['2027-03-14T10:00:00Z', '2027-03-14'],
])('%s belongs to the business day %s', (instant, date) => {
  expect(resolveBusinessWindowDate(instant, NEW_YORK)).toBe(date);
});

it.each([
  ['2027-03-13T18:00:00Z', '2027-03-13T11:00:00.000Z', 23],
  ['2027-11-06T18:00:00Z', '2027-11-06T10:00:00.000Z', 25],
  ['2027-12-31T18:00:00Z', '2027-12-31T11:00:00.000Z', 24],
])('the business day of %s starts at %s and has %i hours', (instant, startIso, hours) => {
  const day = getBusinessDayBounds({ timezone: NEW_YORK }, instant);
  expect(day).toMatchObject({ startIso, startMs: Date.parse(startIso) });
  expect(day.endDate.getTime() - day.startMs).toBe(hours * 3_600_000);
  expect(day.endIso).toBe(day.endDate.toISOString());
});

it('takes the zone of the device for a location without a usable one', () => {
  const { timeZone } = new Intl.DateTimeFormat().resolvedOptions();
  expect(resolveStoreTimeZoneValue({ timezone: 'Mars/Base', time_zone: NEW_YORK })).toBe(timeZone);
});
