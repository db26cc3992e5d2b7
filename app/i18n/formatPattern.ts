import { getWallClock, type DateLike } from '../shared/zones';
import { getActiveStoreTimeZone } from '../utils/storeTimeZone';
import { getCurrentLocale } from './activeLanguage';

type NameStyle = { month: 'long' | 'short'; day?: 'numeric' } | { weekday: 'short' };

// Creating a formatter is slow on Android, and a list of orders needs the same one for each row.
const formatters = new Map<string, Intl.DateTimeFormat>();

function nameIn(locale: string, style: NameStyle, clock: Date): string {
  const key = `${locale} ${JSON.stringify(style)}`;
  const formatter = formatters.get(key) ?? new Intl.DateTimeFormat(locale, { ...style, timeZone: 'UTC' });
  formatters.set(key, formatter);
  return formatter.format(clock);
}

const twoDigits = (value: number) => String(value).padStart(2, '0');

/** What stands for each token, given a date whose UTC fields are those of the wall clock. */
const TOKENS = new Map<string, (clock: Date, locale: string) => string | number>([
  ['MMMM', (clock, locale) => nameIn(locale, { month: 'long' }, clock)],
  ['MMM', (clock, locale) => nameIn(locale, { month: 'short' }, clock)],
  ['ddd', (clock, locale) => nameIn(locale, { weekday: 'short' }, clock)],
  ['YYYY', (clock) => clock.getUTCFullYear()],
  ['D', (clock) => clock.getUTCDate()],
  ['HH', (clock) => twoDigits(clock.getUTCHours())],
  ['h', (clock) => clock.getUTCHours() % 12 || 12],
  ['mm', (clock) => twoDigits(clock.getUTCMinutes())],
  ['A', (clock) => (clock.getUTCHours() < 12 ? 'AM' : 'PM')],
]);
const ANY_TOKEN = new RegExp([...TOKENS.keys()].join('|'), 'g');

interface PatternOptions {
  /** The active one unless named. */
  language?: string | null;
  /** The store's unless named. */
  timeZone?: string;
}

/** Writes an instant in one of the dictionaries' date patterns, such as "MMM D, YYYY h:mm A"; nothing without a valid one. */
export function formatPattern(
  instant: DateLike,
  pattern: string,
  { language, timeZone = getActiveStoreTimeZone() }: PatternOptions = {},
): string {
  const time = instant == null || instant === '' ? Number.NaN : new Date(instant).getTime();
  if (Number.isNaN(time)) return '';
  const clock = getWallClock(time, timeZone);
  const locale = getCurrentLocale(language);
  return pattern.replace(ANY_TOKEN, (token) => String(TOKENS.get(token)?.(clock, locale)));
}

/** "Jan 5" in English, "5 ene" in Spanish: the store's day on which an instant lies. */
export const formatShortDay = (instant: Date | number): string =>
  nameIn(
    getCurrentLocale(),
    { month: 'short', day: 'numeric' },
    getWallClock(instant, getActiveStoreTimeZone()),
  );
