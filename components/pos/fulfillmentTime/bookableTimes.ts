import { formatPattern } from '../../../app/i18n/formatPattern';
import { getDayChannelRanges, type WorkingHoursDay } from '../../../app/shared/daySchedule';
import { formatMinutes12h, type TimeSlotRange } from '../../../app/shared/timeSlots';
import { getZonedDateParts } from '../../../app/shared/zonedDates';
import { getWallClock } from '../../../app/shared/zones';
import { getActiveStoreTimeZone, type ZoneSource } from '../../../app/utils/storeTimeZone';
import { instantInStore, listStoreDays, type WorkingHoursSource } from './storeDays';

/** A time at which an order can be scheduled. */
export interface TimeSlot {
  /** The instant in UTC, as an ISO text. */
  value: string;
  /** "5:30 PM" on the store's clock. */
  label: string;
  timestamp: Date;
  datetime: string;
  /** The day that was asked for, also after midnight. */
  date: string;
  time: string;
  /** Too early to be booked at the time when the slots were listed. */
  isPast: boolean;
  disabled: boolean;
}

export interface AvailableDate {
  /** "YYYY-MM-DD" */
  date: string;
  dayName: string;
  /** "Thu, Dec 17" */
  displayDate: string;
  dayHours: WorkingHoursDay;
}

const STEP_MINUTES = 15;
const BOOKING_MARGIN_MS = 30 * 60_000;
const BUSINESS_DAY_START_MS = 6 * 3_600_000;
const CHANNELS = ['standard', 'delivery', 'takeout'];

/** The store's wall clock, set back so that it changes its date at six in the morning. */
const businessClock = (zone: string) =>
  new Date(getWallClock(Date.now(), zone).getTime() - BUSINESS_DAY_START_MS);

/** "YYYY-MM-DD" of the store's business day. */
export const businessDateToday = (zone: string) => businessClock(zone).toISOString().slice(0, 10);

/** The days to choose from among the next ones, today's business day first. */
export function getAvailableDates(
  hours: WorkingHoursSource,
  holidays: readonly string[] | null = [],
  count = 7,
  source: ZoneSource = null,
): AvailableDate[] {
  const clock = businessClock(getActiveStoreTimeZone(source));
  return listStoreDays(hours, clock, count, holidays).flatMap(({ date, weekday, isHoliday, entry }) => {
    const isOpen = CHANNELS.some((channel) => getDayChannelRanges(entry, channel).length > 0);
    if (!entry || !isOpen || isHoliday) return [];
    const displayDate = formatPattern(date, 'ddd, MMM D', { language: 'en', timeZone: 'UTC' });
    return [{ date, dayName: weekday, displayDate, dayHours: entry }];
  });
}

/** Steps on the wall clock, so that no time is offered twice or doesn't exist when the clock changes. */
function minutesIn({ startMin, endMin, spilloverEndMin, is24Hours }: TimeSlotRange): number[] {
  const lastMinute = endMin + spilloverEndMin - (is24Hours ? 1 : 0);
  const count = Math.floor((lastMinute - startMin) / STEP_MINUTES) + 1;
  return Array.from({ length: count }, (_, step) => startMin + step * STEP_MINUTES);
}

/** The times of one day, closing times included. */
export function generateTimeSlots(
  date: string | null | undefined,
  dayHours: WorkingHoursDay | null | undefined,
  channel: string | null = 'standard',
  source: ZoneSource = null,
): TimeSlot[] {
  if (!date) return [];
  const zone = getActiveStoreTimeZone(source);
  // After midnight, the calendar's next day has begun before the business day is over.
  const earliest = Date.now() + BOOKING_MARGIN_MS;
  const minutes = new Set(getDayChannelRanges(dayHours, channel).flatMap(minutesIn));
  return [...minutes]
    .toSorted((a, b) => a - b)
    .flatMap((minute) => {
      const { instant, isSkipped } = instantInStore(date, minute, zone);
      if (isSkipped) return [];
      const value = instant.toISOString();
      const label = formatMinutes12h(minute);
      const isPast = instant.getTime() < earliest;
      return [
        { value, label, timestamp: instant, datetime: value, date, time: label, isPast, disabled: isPast },
      ];
    });
}

/** Of a day's times, the one that lies nearest to the present time of day and can still be chosen. */
export function likelySlot(slots: readonly TimeSlot[], zone: string): TimeSlot | undefined {
  const open = slots.filter(({ disabled }) => !disabled);
  if (open.length === 0) return undefined;
  const { minutesOfDay } = getZonedDateParts(null, zone);
  const sameTime = instantInStore(open[0].date, minutesOfDay, zone).instant;
  return open.find(({ timestamp }) => timestamp >= sameTime) ?? open.at(-1);
}
