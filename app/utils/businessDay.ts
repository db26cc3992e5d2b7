import type { Location } from '../data/types';
import { isRecord } from '../shared/fields';
import {
  instantOrNow,
  type DateLike,
  getRuntimeFallbackTimeZone,
  getTimeZoneOffsetMs,
  zonedLocalToUtcDate,
} from '../shared/zones';
import { getZonedDateYmd, resolveStoreTimeZoneValue, type ZoneSource } from './storeTimeZone';

const START_HOUR = 6;
const SIX_HOURS_MS = START_HOUR * 3_600_000;
const THIRTY_HOURS_MS = 30 * 3_600_000;

/** The zone that a location names, unchecked; the device's own when it names none. */
export function locationTimeZone(location: Location | null | undefined): string {
  const hours: unknown = location?.working_hours;
  const named = [
    location?.timezone,
    location?.time_zone,
    location?.settings?.timezone,
    isRecord(hours) ? hours.timezone : null,
  ].find((zone) => typeof zone === 'string' && zone.trim() !== '');
  return typeof named === 'string' ? named.trim() : getRuntimeFallbackTimeZone();
}

/** 06:00 store time of the business day that holds the instant; 06:00 UTC when the zone is unknown. */
export function startOfBusinessDay(instant: Date, timeZone: string): Date {
  try {
    // Six hours are taken off the wall clock, not the instant: nights with a clock change are shorter or longer.
    const wallClockMs = instant.getTime() + getTimeZoneOffsetMs(instant, timeZone);
    const date = new Date(wallClockMs - SIX_HOURS_MS);
    const [year, month, day] = [date.getUTCFullYear(), date.getUTCMonth() + 1, date.getUTCDate()];
    return zonedLocalToUtcDate(year, month, day, START_HOUR, 0, 0, timeZone);
  } catch {
    const start = new Date(instant.getTime() - SIX_HOURS_MS);
    start.setUTCHours(START_HOUR, 0, 0, 0);
    return start;
  }
}

/** A day from six in the morning to six, in the store's zone: the night's last orders belong to the evening before. */
export interface BusinessDayBounds {
  /** "YYYY-MM-DD" */
  winDate: string;
  startDate: Date;
  endDate: Date;
  startMs: number;
  startIso: string;
  endIso: string;
}

export function getBusinessDayBounds(source?: ZoneSource, instant?: DateLike): BusinessDayBounds {
  const timeZone = resolveStoreTimeZoneValue(source);
  const startDate = startOfBusinessDay(instantOrNow(instant), timeZone);
  // About noon of the next day, whatever the clock does at night.
  const endDate = startOfBusinessDay(new Date(startDate.getTime() + THIRTY_HOURS_MS), timeZone);
  const { year, month, day } = getZonedDateYmd(startDate, timeZone);
  return {
    winDate: new Date(Date.UTC(year, month - 1, day)).toISOString().slice(0, 10),
    startDate,
    endDate,
    startMs: startDate.getTime(),
    startIso: startDate.toISOString(),
    endIso: endDate.toISOString(),
  };
}

export const resolveBusinessWindowDate = (instant?: DateLike, source?: ZoneSource): string =>
  getBusinessDayBounds(source, instant).winDate;
