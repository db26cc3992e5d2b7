import { WEEKDAY_NAMES } from './weekdays';
import {
  type DateLike,
  getRuntimeFallbackTimeZone,
  getWallClock,
  instantOrNow,
  isValidIanaTimeZone,
} from './zones';

const SIX_HOURS_MS = 21_600_000;

export interface ZonedDateParts {
  /** "YYYY-MM-DD" */
  dateStr: string;
  weekday: string;
  minutesOfDay: number;
}

const isoDate = (date: Date) => date.toISOString().slice(0, 10);

/** What a clock and a calendar in the zone show; without a usable zone, those of the device. */
export function getZonedDateParts(instant: DateLike, zone?: string | null): ZonedDateParts {
  const name = zone && isValidIanaTimeZone(zone) ? zone.trim() : getRuntimeFallbackTimeZone();
  const clock = getWallClock(instantOrNow(instant), name);
  return {
    dateStr: isoDate(clock),
    weekday: WEEKDAY_NAMES[clock.getUTCDay()],
    minutesOfDay: clock.getUTCHours() * 60 + clock.getUTCMinutes(),
  };
}

/**
 * "YYYY-MM-DD" of the business day, which lasts from six in the morning to six.
 *
 * @public For other programs; nothing here uses it.
 */
export function computeBusinessWindowDate(instant: DateLike = null, zone?: string | null): string {
  const shifted = new Date(instantOrNow(instant).getTime() - SIX_HOURS_MS);
  const name = zone?.trim() || getRuntimeFallbackTimeZone();
  return isoDate(isValidIanaTimeZone(name) ? getWallClock(shifted, name) : shifted);
}
