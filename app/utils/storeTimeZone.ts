import {
  type DateLike,
  getRuntimeFallbackTimeZone,
  getTimeZoneOffsetMs,
  getWallClock,
  instantOrNow,
  isValidIanaTimeZone,
  zonedLocalToUtcDate,
} from '../shared/zones';

/** @public Named here for other programs. */
export { getRuntimeFallbackTimeZone, getTimeZoneOffsetMs, isValidIanaTimeZone, zonedLocalToUtcDate };

interface ZonedPlace {
  timezone?: unknown;
  time_zone?: unknown;
  settings?: unknown;
  working_hours?: unknown;
}

/** A zone's name, or a location that names one. */
export type ZoneSource = string | ZonedPlace | null | undefined;

export interface CalendarDate {
  year: number;
  /** 1 to 12. */
  month: number;
  day: number;
}

let activeStore: ZoneSource = null;
/** Undefined until somebody asks: the platform takes long over its first zone, and the start doesn't need any. */
let activeZone: string | null | undefined = null;

function timezoneOf(record: unknown): unknown {
  return typeof record === 'object' && record !== null && 'timezone' in record ? record.timezone : null;
}

/** Only the first zone that the source names counts, even if it is unusable. */
function findZone(source: ZoneSource): string | null {
  const isPlace = typeof source === 'object' && source !== null && !(source instanceof Date);
  const zone = isPlace
    ? source.timezone || source.time_zone || timezoneOf(source.settings) || timezoneOf(source.working_hours)
    : source;
  return typeof zone === 'string' && isValidIanaTimeZone(zone) ? zone.trim() : null;
}

export function resolveStoreTimeZoneValue(source: ZoneSource): string {
  return findZone(source) ?? getRuntimeFallbackTimeZone();
}

export function setActiveStoreTimeZone(source: ZoneSource): void {
  activeStore = source;
  activeZone = undefined;
}

function zoneOfActiveStore(): string | null {
  if (activeZone === undefined) activeZone = findZone(activeStore);
  return activeZone;
}

/** The zone that the source names, else the active store's, else the device's. */
export function getActiveStoreTimeZone(source: ZoneSource = null): string {
  return findZone(source) ?? zoneOfActiveStore() ?? getRuntimeFallbackTimeZone();
}

function calendarDateIn(zone: string, date: DateLike): CalendarDate {
  const clock = getWallClock(instantOrNow(date), zone);
  return { year: clock.getUTCFullYear(), month: clock.getUTCMonth() + 1, day: clock.getUTCDate() };
}

export function getZonedDateYmd(date: DateLike = null, source: ZoneSource = null): CalendarDate {
  return calendarDateIn(getActiveStoreTimeZone(source), date);
}

export function getStoreDayStartDate(date: DateLike = null, source: ZoneSource = null): Date {
  return addStoreDays(date, 0, source);
}

/** The start of the store day that lies `days` after the one holding the date. */
export function addStoreDays(date: DateLike = null, days = 0, source: ZoneSource = null): Date {
  const zone = getActiveStoreTimeZone(source);
  const { year, month, day } = calendarDateIn(zone, date);
  const midnight = zonedLocalToUtcDate(year, month, day + days, 0, 0, 0, zone);
  // Where the clock skips midnight, that may still be the day before: the day begins as the clock jumps.
  const jump = Date.UTC(year, month - 1, day + days) - getTimeZoneOffsetMs(midnight, zone);
  return new Date(Math.max(midnight.getTime(), jump));
}
