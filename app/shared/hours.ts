/*
 * Decides whether a store is open at a given moment, until when, or when it opens next. The moment
 * becomes a date and a minute of the day in the store's zone, and slots are compared with that
 * minute. The order of the checks matters: yesterday's slots that run past midnight come first,
 * then today's, then a search through the days ahead. A holiday only empties its own day, so the
 * night before it still runs to its end.
 */
import { getDayChannelRanges, type WorkingHoursDay } from './daySchedule';
import { isRecord } from './fields';
import { formatMinutes12h, type TimeSlotRange } from './timeSlots';
import { normalizeWeekdayName, WEEKDAY_NAMES } from './weekdays';
import { getZonedDateParts } from './zonedDates';
import { type DateLike, instantOrNow } from './zones';

export * from './daySchedule';
export * from './timeSlots';

/** A location's opening hours: a row of the working_hours table. */
export interface WorkingHours {
  id?: number;
  hours?: WorkingHoursDay[] | null;
  /** Holidays, "YYYY-MM-DD" in the store's calendar. */
  hdays?: string[] | null;
  timezone?: string | null;
}

export interface NextOpening {
  /** Reckoned in days of 24 hours, also when the clock changes on the way; the other fields are the store's. */
  date: Date;
  dateStr: string;
  weekday: string;
  from: string;
  formattedTime: string;
  isToday: boolean;
  isTomorrow: boolean;
}

/**
 * The slot and closing time are set only while open, `nextOpen` only while closed. It is null
 * there too when there is no schedule or the search finds nothing.
 */
export interface WorkingHoursStatus {
  isOpen: boolean;
  reason: 'no_schedule' | 'open_overnight_spillover' | 'open' | 'closed' | 'holiday';
  activeSlot: TimeSlotRange | null;
  closesAtFormatted: string | null;
  nextOpen: NextOpening | null;
}

export interface WorkingHoursOptions {
  channel?: string | null;
  now?: DateLike;
  timeZone?: string | null;
}

interface CalendarDay {
  dateStr: string;
  weekday: string;
  isHoliday: boolean;
  /** None on a holiday. */
  ranges: TimeSlotRange[];
}

const MINUTE_MS = 60_000;
const DAY_MINUTES = 1440;
/**
 * Counted from today as 0, so day 14 is the same weekday two weeks on: a weekly slot is still
 * found when next week's day is a holiday.
 */
const LAST_DAY_SEARCHED = 14;

/**
 * Takes a row or a list of rows, of which the first counts. Lists that are missing or malformed
 * become empty, and days that aren't records are dropped, so callers can read fields without
 * checks.
 */
export function unwrapWorkingHours(record: WorkingHours | WorkingHours[] | null | undefined) {
  const hours = Array.isArray(record) ? record[0] : record;
  return {
    days: Array.isArray(hours?.hours) ? hours.hours.filter(isRecord) : [],
    holidays: Array.isArray(hours?.hdays) ? hours.hdays : [],
  };
}

const closed = (
  reason: WorkingHoursStatus['reason'],
  nextOpen: NextOpening | null = null,
): WorkingHoursStatus => ({
  isOpen: false,
  reason,
  activeSlot: null,
  closesAtFormatted: null,
  nextOpen,
});

const open = (
  reason: WorkingHoursStatus['reason'],
  activeSlot: TimeSlotRange,
  closingMinute: number,
): WorkingHoursStatus => ({
  isOpen: true,
  reason,
  activeSlot,
  closesAtFormatted: formatMinutes12h(closingMinute),
  nextOpen: null,
});

/** Whether the location is open, until when, and if not, when it opens next. */
export function evaluateWorkingHoursStatus(
  record: WorkingHours | WorkingHours[] | null | undefined,
  options: WorkingHoursOptions = {},
): WorkingHoursStatus {
  const { days, holidays } = unwrapWorkingHours(record);
  if (days.length === 0) return closed('no_schedule');

  const now = instantOrNow(options.now);
  const { dateStr: todayStr, minutesOfDay } = getZonedDateParts(now, options.timeZone);

  // Days are counted on the calendar: 24 hours from now can be the day after tomorrow when the clock changes.
  const dayAt = (offset: number): CalendarDay => {
    // A bare date parses as midnight UTC, and UTC has no clock changes, so whole days added here
    // land on midnight again and the UTC getters give the right date and weekday.
    const date = new Date(Date.parse(todayStr) + offset * DAY_MINUTES * MINUTE_MS);
    const dateStr = date.toISOString().slice(0, 10);
    const weekday = WEEKDAY_NAMES[date.getUTCDay()];
    const isHoliday = holidays.includes(dateStr);
    const day = isHoliday ? null : days.find((each) => normalizeWeekdayName(each.day) === weekday);
    return { dateStr, weekday, isHoliday, ranges: getDayChannelRanges(day, options.channel) };
  };

  // Friday's 22:00 to 02:00 leaves 120 here: at 01:59 the minute is 119 and the store is open, at
  // 02:00 it is closed.
  const spillover = dayAt(-1).ranges.find((range) => minutesOfDay < range.spilloverEndMin);
  if (spillover) return open('open_overnight_spillover', spillover, spillover.spilloverEndMin);

  const today = dayAt(0);
  const current = today.ranges.find((range) => range.startMin <= minutesOfDay && minutesOfDay < range.endMin);
  if (current) {
    const continues = current.closesAtMidnight && !current.is24Hours;
    const continuation = continues ? dayAt(1).ranges.find((range) => range.startMin === 0) : undefined;
    // A slot ending at midnight goes on if the next day starts at 0: Friday 18:00 to 00:00 and
    // Saturday 00:00 to 03:00 close at 180, 3:00 AM. Otherwise the spillover counts, and when that
    // is 0, the slot's own end.
    return open('open', current, continuation?.endMin ?? (current.spilloverEndMin || current.endMin));
  }

  const reason = today.isHoliday ? 'holiday' : 'closed';
  for (let offset = 0; offset <= LAST_DAY_SEARCHED; offset += 1) {
    const day = offset === 0 ? today : dayAt(offset);
    // Today only later starts count; on the days ahead, the first range will do.
    const next = day.ranges.find((range) => offset > 0 || range.startMin > minutesOfDay);
    if (next) {
      // From Friday 15:00 to 11:00 a week later: 7 * 1440 + 660 - 900 = 9840 minutes. They are
      // added to the start of the current minute, so seconds in `now` don't shift the opening.
      const minutesUntil = offset * DAY_MINUTES + next.startMin - minutesOfDay;
      const thisMinute = Math.floor(now.getTime() / MINUTE_MS);
      return closed(reason, {
        date: new Date((thisMinute + minutesUntil) * MINUTE_MS),
        dateStr: day.dateStr,
        weekday: day.weekday,
        from: next.from,
        formattedTime: formatMinutes12h(next.startMin),
        isToday: offset === 0,
        isTomorrow: offset === 1,
      });
    }
  }
  return closed(reason);
}
