import { type DateLike, zonedLocalToUtcDate } from '../../../app/shared/zones';
import {
  getActiveStoreTimeZone,
  getStoreDayStartDate,
  getZonedDateYmd,
} from '../../../app/utils/storeTimeZone';

// A day is held as the instant at which it begins at the store.

/** The day of a calendar date; a day too high or too low counts on into the neighbouring months. */
function dayOf(year: number, month: number, day: number): Date {
  // The clock may skip midnight, but never noon.
  const noon = zonedLocalToUtcDate(year, month, day, 12, 0, 0, getActiveStoreTimeZone());
  return getStoreDayStartDate(noon);
}

const YEAR_FIRST = /^(?<year>\d{4})-(?<month>\d{1,2})-(?<day>\d{1,2})$/;
const MONTH_FIRST = /^(?<month>\d{1,2})[/-](?<day>\d{1,2})[/-](?<year>\d{2}|\d{4})$/;

/** The day that somebody typed, as "11/25/2026" or "2026-11-25", or null. */
export function parseFlexibleUsDate(text: string, { allowTwoDigitYear = false } = {}): Date | null {
  const { groups } = YEAR_FIRST.exec(text.trim()) ?? MONTH_FIRST.exec(text.trim()) ?? {};
  if (!groups || (groups.year.length === 2 && !allowTwoDigitYear)) return null;
  const year = Number(groups.year) + (groups.year.length === 2 ? 2000 : 0);
  const [month, day] = [Number(groups.month), Number(groups.day)];
  const isOnCalendar = new Date(Date.UTC(year, month - 1, day)).getUTCMonth() === month - 1 && day > 0;
  return year >= 2000 && year <= 2100 && isOnCalendar ? dayOf(year, month, day) : null;
}

/** The first day of the month that lies so many months after the date's. */
export function shiftMonthDate(date: DateLike = null, months = 0): Date {
  const { year, month } = getZonedDateYmd(date);
  return dayOf(year, month + months, 1);
}

export interface CalendarCell {
  date: Date;
  dayNumber: number;
  inCurrentMonth: boolean;
}

const CELLS = 42;

/** Six weeks from Sunday to Saturday, with the date's month in them. */
export function buildCalendarDays(date: DateLike = null): CalendarCell[] {
  const { year, month } = getZonedDateYmd(date);
  const daysBefore = new Date(Date.UTC(year, month - 1, 1)).getUTCDay();
  return Array.from({ length: CELLS }, (_cell, index) => {
    const calendarDate = new Date(Date.UTC(year, month - 1, index + 1 - daysBefore));
    return {
      date: dayOf(year, month, index + 1 - daysBefore),
      dayNumber: calendarDate.getUTCDate(),
      inCurrentMonth: calendarDate.getUTCMonth() === month - 1,
    };
  });
}
