import {
  formatDaySlotsSummary,
  getDayChannelRanges,
  type WorkingHoursDay,
} from '../../../app/shared/daySchedule';
import { evaluateWorkingHoursStatus } from '../../../app/shared/hours';
import { formatMinutes12h, type TimeSlotRange } from '../../../app/shared/timeSlots';
import { getZonedDateParts } from '../../../app/shared/zonedDates';
import { type DateLike, getWallClock, instantOrNow } from '../../../app/shared/zones';
import { getActiveStoreTimeZone, type ZoneSource } from '../../../app/utils/storeTimeZone';
import { instantInStore, listStoreDays, type WorkingHoursSource } from './storeDays';

interface ReadyEstimate {
  /** Whether the kitchen can begin now. */
  available: boolean;
  estimatedMinutes: number | null;
  message: string;
}

const DAYS_SEARCHED = 15;
const MINUTE_MS = 60_000;

export const getDaySchedule = (
  day: WorkingHoursDay | null | undefined,
  channel: string | null = 'standard',
): TimeSlotRange[] => getDayChannelRanges(day, channel);

/** "11:00 AM – 2:00 PM, 5:00 PM – 2:00 AM (+1d)" */
export const formatWorkingHours = (
  day: WorkingHoursDay | null | undefined,
  channel: string | null = 'standard',
): string => formatDaySlotsSummary(getDaySchedule(day, channel));

export const isRestaurantOpen = (
  hours: WorkingHoursSource,
  now: DateLike = null,
  channel: string | null = 'standard',
  source: ZoneSource = null,
): boolean =>
  evaluateWorkingHoursStatus(hours, { channel, now, timeZone: getActiveStoreTimeZone(source) }).isOpen;

/** The next time at which the location opens its doors; being open already doesn't count. */
export function getNextOpenTime(
  hours: WorkingHoursSource,
  from: DateLike = null,
  channel: string | null = 'standard',
  source: ZoneSource = null,
): Date | null {
  const zone = getActiveStoreTimeZone(source);
  const now = instantOrNow(from);
  for (const { date, isHoliday, entry } of listStoreDays(hours, getWallClock(now, zone), DAYS_SEARCHED)) {
    const ranges = isHoliday ? [] : getDaySchedule(entry, channel);
    for (const { startMin } of ranges) {
      const { instant } = instantInStore(date, startMin, zone);
      if (instant > now) return instant;
    }
  }
  return null;
}

/** When an order placed now could be ready. */
export function getASAPTime(hours: WorkingHoursSource, preparationMinutes = 25): ReadyEstimate {
  if (isRestaurantOpen(hours)) {
    return {
      available: true,
      estimatedMinutes: preparationMinutes,
      message: `Ready in ~${preparationMinutes} minutes`,
    };
  }
  const opening = getNextOpenTime(hours);
  if (!opening) return { available: false, estimatedMinutes: null, message: 'No available times' };
  const { minutesOfDay } = getZonedDateParts(opening, getActiveStoreTimeZone());
  return {
    available: false,
    estimatedMinutes: Math.ceil((opening.getTime() - Date.now()) / MINUTE_MS) + preparationMinutes,
    message: `Opens at ${formatMinutes12h(minutesOfDay)}`,
  };
}
