import { describe, expect, it } from 'vitest';
import { computeBusinessWindowDate, getZonedDateParts } from './zonedDates';
import { getRuntimeFallbackTimeZone } from './zones';

const NEW_YORK = 'America/New_York';

describe('dates in a zone', () => {
  it('tells date, weekday and minute, midnight included', () => {
    expect(getZonedDateParts('2027-05-02T04:00:00Z', NEW_YORK)).toEqual({
      dateStr: '2027-05-02',
      weekday: 'Sunday',
      minutesOfDay: 0,
    });
    expect(getZonedDateParts('2027-05-02T03:59:00Z', NEW_YORK).minutesOfDay).toBe(1439);
  });

  it('reads the device clock when the zone is unknown', () => {
    const at = '2027-05-02T04:00:00Z';
    expect(getZonedDateParts(at, 'Mars/Base')).toEqual(getZonedDateParts(at, getRuntimeFallbackTimeZone()));
  });

  it.each([
    ['2027-05-02T06:00:00Z', NEW_YORK, '2027-05-01'],
    ['2027-05-02T09:59:59Z', NEW_YORK, '2027-05-01'],
    ['2027-05-02T10:00:00Z', NEW_YORK, '2027-05-02'],
    ['2027-05-02T05:00:00Z', 'Mars/Base', '2027-05-01'],
  ])('puts %s in %s on the business day %s', (at, zone, day) => {
    expect(computeBusinessWindowDate(at, zone)).toBe(day);
  });
});
