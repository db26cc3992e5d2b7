import { getCurrentLocale } from '../../../app/i18n/activeLanguage';
import { formatPattern } from '../../../app/i18n/formatPattern';
import { readNumber } from '../../../app/shared/numbers';
import { getZonedDateParts } from '../../../app/shared/zonedDates';
import { type DateLike, getRuntimeFallbackTimeZone, instantOrNow } from '../../../app/shared/zones';

const MINUTE_MS = 60_000;
const DAY_MINUTES = 1440;
const RELATIVE_UNITS = [
  ['year', 525_600],
  ['month', 43_800],
  ['day', DAY_MINUTES],
  ['hour', 60],
  ['minute', 1],
] as const;

const twoDigits = (value: number) => String(value).padStart(2, '0');

/** Minutes after midnight of "9:30". */
export function timeToMinutes(text: string | null | undefined): number {
  const [hours, minutes] = (text ?? '').split(':').map((part) => readNumber(part) || 0);
  return hours * 60 + (minutes ?? 0);
}

/** "09:30"; minutes beyond a day wrap around. */
export function minutesToTime(minutes: number): string {
  const ofDay = ((Math.floor(minutes) % DAY_MINUTES) + DAY_MINUTES) % DAY_MINUTES;
  return `${twoDigits(Math.floor(ofDay / 60))}:${twoDigits(ofDay % 60)}`;
}

/** A date without a time is the same everywhere. */
const calendarDate = (date: DateLike) =>
  typeof date === 'string' && /^\d{4}-\d\d-\d\d$/.test(date) ? date : getZonedDateParts(date).dateStr;

export const isHoliday = (date: DateLike, holidays: readonly string[] | null = []): boolean =>
  holidays?.includes(calendarDate(date)) ?? false;

export const isToday = (date: DateLike): boolean => calendarDate(date) === calendarDate(null);

export const formatDate = (date: DateLike, pattern = 'MMM D, YYYY h:mm A'): string =>
  formatPattern(date, pattern, { timeZone: getRuntimeFallbackTimeZone() });

export const formatTime = (date: DateLike): string => formatDate(date, 'h:mm A');

export const addMinutes = (date: DateLike, minutes: number): Date =>
  new Date(instantOrNow(date).getTime() + minutes * MINUTE_MS);

/** "in 5 minutes", "2 days ago" */
export function getRelativeTime(date: DateLike): string {
  // The engine of the Android app doesn't know this formatter.
  if (!('RelativeTimeFormat' in Intl)) return formatDate(date);
  const minutes = Math.round((instantOrNow(date).getTime() - Date.now()) / MINUTE_MS);
  const [unit, length] = RELATIVE_UNITS.find(([, each]) => Math.abs(minutes) >= each) ?? ['minute', 1];
  return new Intl.RelativeTimeFormat(getCurrentLocale()).format(Math.round(minutes / length), unit);
}
