import type { WorkingHoursDay } from '../../../app/shared/daySchedule';
import { unwrapWorkingHours, type WorkingHours } from '../../../app/shared/hours';
import { normalizeWeekdayName, WEEKDAY_NAMES } from '../../../app/shared/weekdays';
import { getTimeZoneOffsetMs, zonedLocalToUtcDate } from '../../../app/shared/zones';

/** A location's hours, or a list of which the first counts. */
export type WorkingHoursSource = WorkingHours | WorkingHours[] | null | undefined;

interface StoreDay {
  /** "YYYY-MM-DD" */
  date: string;
  /** In English, whatever the display speaks. */
  weekday: string;
  isHoliday: boolean;
  entry: WorkingHoursDay | undefined;
}

const DAY_MS = 86_400_000;
const MINUTE_MS = 60_000;

const isoDate = (time: number) => new Date(time).toISOString().slice(0, 10);

/** As many calendar days as asked for, from the date that the given wall clock shows. */
export function listStoreDays(
  hours: WorkingHoursSource,
  clock: Date,
  count: number,
  holidays?: readonly string[] | null,
): StoreDay[] {
  const record = unwrapWorkingHours(hours);
  const closedDates = holidays?.length ? holidays : record.holidays;
  return Array.from({ length: count }, (_, offset) => {
    // Counted on the calendar: a day on which the clock changes doesn't last 24 hours.
    const time = clock.getTime() + offset * DAY_MS;
    const date = isoDate(time);
    const weekday = WEEKDAY_NAMES[new Date(time).getUTCDay()];
    const entry = record.days.find(({ day }) => normalizeWeekdayName(day) === weekday);
    return { date, weekday, isHoliday: closedDates.includes(date), entry };
  });
}

/** When the store's wall clock shows a minute of a date; minutes beyond 1440 are on the next day. */
export function instantInStore(date: string, minuteOfDay: number, zone: string) {
  const [year, month, day] = date.split('-').map(Number);
  const instant = zonedLocalToUtcDate(year, month, day, 0, minuteOfDay, 0, zone);
  const wanted = Date.parse(date) + minuteOfDay * MINUTE_MS;
  const missing = wanted - getTimeZoneOffsetMs(instant, zone) - instant.getTime();
  // A time that the clock skips comes as long after midnight as it would have, which is after the jump.
  return { instant: new Date(instant.getTime() + Math.max(0, missing)), isSkipped: missing !== 0 };
}
