import { afterEach, describe, expect, it } from 'vitest';
import {
  addStoreDays,
  getActiveStoreTimeZone,
  getRuntimeFallbackTimeZone,
  getStoreDayStartDate,
  getTimeZoneOffsetMs,
  getZonedDateYmd,
  isValidIanaTimeZone,
  resolveStoreTimeZoneValue,
  setActiveStoreTimeZone,
  zonedLocalToUtcDate,
} from './storeTimeZone';

const NEW_YORK = 'America/New_York';
const HOUR_MS = 3_600_000;

afterEach(() => setActiveStoreTimeZone(null));

describe('the zone in force', () => {
  it('follows the source, then the active store, then the device', () => {
    expect(getActiveStoreTimeZone()).toBe(getRuntimeFallbackTimeZone());
    setActiveStoreTimeZone({ working_hours: { timezone: ' America/Denver ' } });
    expect(getActiveStoreTimeZone()).toBe('America/Denver');
    expect(getActiveStoreTimeZone({ settings: { timezone: NEW_YORK } })).toBe(NEW_YORK);
    expect(getActiveStoreTimeZone('Nowhere/Town')).toBe('America/Denver');
    expect(resolveStoreTimeZoneValue('Nowhere/Town')).toBe(getRuntimeFallbackTimeZone());
  });

  it('looks no further than the first zone that a location names', () => {
    const location = { timezone: 'Mars/Base', time_zone: NEW_YORK };
    setActiveStoreTimeZone('Asia/Tokyo');
    expect(getActiveStoreTimeZone(location)).toBe('Asia/Tokyo');
    setActiveStoreTimeZone(location);
    expect(getActiveStoreTimeZone()).toBe(getRuntimeFallbackTimeZone());
  });

  it.each([' ', '', null, undefined, 5, 'Mars/Base'])('rejects %j as a zone name', (zone) => {
    expect(isValidIanaTimeZone(zone)).toBe(false);
    expect(isValidIanaTimeZone(zone)).toBe(false);
  });
});

describe('offsets and wall clocks', () => {
  it('agrees with the platform at every quarter of an hour around clock changes', () => {
    for (const zone of [
      NEW_YORK,
      'Australia/Lord_Howe',
      'Africa/Casablanca',
      'Pacific/Chatham',
      'Asia/Kolkata',
    ]) {
      const clock = new Intl.DateTimeFormat('sv-SE', {
        timeZone: zone,
        dateStyle: 'short',
        timeStyle: 'medium',
      });
      for (const from of ['2027-02-06', '2027-03-13', '2027-04-03', '2027-09-25', '2027-11-06']) {
        const start = Date.parse(from);
        for (let at = start; at < start + 48 * HOUR_MS; at += HOUR_MS / 4) {
          const shown = new Date(at + getTimeZoneOffsetMs(at, zone)).toISOString().slice(0, 19);
          expect(shown.replace('T', ' ')).toBe(clock.format(at));
        }
      }
    }
  });

  it.each([
    ['a plain summer noon', 7, 4, 12, 0, '2027-07-04T16:00:00.000Z'],
    ['a skipped time', 3, 14, 2, 30, '2027-03-14T06:30:00.000Z'],
    ['the first of two equal times', 11, 7, 1, 30, '2027-11-07T05:30:00.000Z'],
  ])('turns %s into an instant', (_, month, day, hour, minute, instant) => {
    expect(zonedLocalToUtcDate(2027, month, day, hour, minute, 0, NEW_YORK).toISOString()).toBe(instant);
  });

  it.each([
    [NEW_YORK, '2027-11-07T05:30:00Z', 60],
    ['Atlantic/Azores', '2027-10-31T00:30:00Z', 60],
    ['Europe/London', '2027-10-31T00:30:00Z', 60],
    ['Europe/Berlin', '2027-10-31T00:30:00Z', 60],
    ['Australia/Sydney', '2027-04-03T15:30:00Z', 60],
    ['Australia/Lord_Howe', '2027-04-03T14:45:00Z', 30],
  ])('takes the first of two equal times in %s', (zone, first, minutesBetween) => {
    const clockAt = (instant: number) => new Date(instant + getTimeZoneOffsetMs(instant, zone));
    const shown = clockAt(Date.parse(first));
    expect(clockAt(Date.parse(first) + minutesBetween * 60_000)).toEqual(shown);
    const [year, month, day] = [shown.getUTCFullYear(), shown.getUTCMonth() + 1, shown.getUTCDate()];
    const [hour, minute] = [shown.getUTCHours(), shown.getUTCMinutes()];
    expect(zonedLocalToUtcDate(year, month, day, hour, minute, 0, zone)).toEqual(new Date(first));
  });

  it('passes on what the platform refuses', () => {
    expect(() => getTimeZoneOffsetMs(0, 'Mars/Base')).toThrow(RangeError);
    expect(() => getTimeZoneOffsetMs(new Date(Number.NaN), NEW_YORK)).toThrow(RangeError);
  });
});

describe('store days', () => {
  it.each([
    ['the clocks go forward', '2027-03-14T20:00:00Z', '2027-03-14T05:00:00.000Z', 23],
    ['the clocks go back', '2027-11-07T20:00:00Z', '2027-11-07T04:00:00.000Z', 25],
    ['nothing happens', '2027-06-02T03:59:59Z', '2027-06-01T04:00:00.000Z', 24],
  ])('run from midnight to midnight when %s', (_, at, start, hours) => {
    setActiveStoreTimeZone(NEW_YORK);
    const dayStart = getStoreDayStartDate(at);
    expect(dayStart.toISOString()).toBe(start);
    expect(addStoreDays(at, 1).getTime() - dayStart.getTime()).toBe(hours * HOUR_MS);
  });

  it('counts over the ends of months and years', () => {
    expect(addStoreDays('2027-01-31T20:00:00Z', 1, NEW_YORK)).toEqual(new Date('2027-02-01T05:00:00Z'));
    expect(addStoreDays('2028-03-01T20:00:00Z', -1, NEW_YORK)).toEqual(new Date('2028-02-29T05:00:00Z'));
    expect(addStoreDays('2027-12-31T20:00:00Z', 1, NEW_YORK)).toEqual(new Date('2028-01-01T05:00:00Z'));
  });

  it.each(['America/Havana', 'America/Santiago', 'Africa/Cairo', 'Atlantic/Azores'])(
    'walks through a year in %s, where the clock may skip midnight',
    (zone) => {
      let day = getStoreDayStartDate('2027-01-01T15:00:00Z', zone);
      for (let count = 1; count <= 365; count += 1) {
        const next = addStoreDays(day, 1, zone);
        expect(getStoreDayStartDate(next, zone)).toEqual(next);
        expect(next.getTime()).toBeGreaterThan(day.getTime());
        day = next;
      }
      expect(getZonedDateYmd(day, zone)).toEqual({ year: 2028, month: 1, day: 1 });
    },
  );

  it('takes an invalid date for now', () => {
    expect(getStoreDayStartDate('soon', NEW_YORK)).toEqual(getStoreDayStartDate(new Date(), NEW_YORK));
  });
});
