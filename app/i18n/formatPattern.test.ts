import { expect, it } from 'vitest';
import { formatPattern } from './formatPattern';

const EVENING = '2027-01-16T02:05:00Z';

it.each([
  ['MMM D, YYYY h:mm A', 'en', 'Jan 15, 2027 9:05 PM'],
  ['D MMM YYYY, h:mm A', 'es', '15 ene 2027, 9:05 PM'],
  ['D MMM YYYY HH:mm', 'fr', '15 janv. 2027 21:05'],
  ['ddd, MMM D', 'en', 'Fri, Jan 15'],
  ['MMMM YYYY', 'fr', 'janvier 2027'],
])('writes %j in %s on the clock of the zone', (pattern, language, text) => {
  expect(formatPattern(EVENING, pattern, { language, timeZone: 'America/New_York' })).toBe(text);
});

it.each([
  ['2027-01-15T00:00:00Z', '12:00 AM 00:00'],
  ['2027-01-15T12:00:00Z', '12:00 PM 12:00'],
  [null, ''],
  ['soon', ''],
])('writes the hour of %j', (instant, text) => {
  expect(formatPattern(instant, 'h:mm A HH:mm', { timeZone: 'UTC' })).toBe(text);
});
