import { instantOrNow } from '../../shared/zones';
import { startOfBusinessDay } from '../../utils/businessDay';
import {
  type DateLike,
  getZonedDateYmd,
  resolveStoreTimeZoneValue,
  type ZoneSource,
} from '../../utils/storeTimeZone';

export { resolveStoreTimeZoneValue as resolveStoreTimeZone };

const THIRTY_HOURS_MS = 30 * 3_600_000;

/** A day from six in the morning to six, in the store's zone: the night's last orders belong to the evening before. */
export interface BusinessDayBounds {
  /** "YYYY-MM-DD" */
  winDate: string;
  startDate: Date;
  endDate: Date;
  startMs: number;
  startIso: string;
  endIso: string;
}

export function getBusinessDayBounds(source?: ZoneSource, instant?: DateLike): BusinessDayBounds {
  const timeZone = resolveStoreTimeZoneValue(source);
  const startDate = startOfBusinessDay(instantOrNow(instant), timeZone);
  // About noon of the next day, whatever the clock does at night.
  const endDate = startOfBusinessDay(new Date(startDate.getTime() + THIRTY_HOURS_MS), timeZone);
  const { year, month, day } = getZonedDateYmd(startDate, timeZone);
  return {
    winDate: new Date(Date.UTC(year, month - 1, day)).toISOString().slice(0, 10),
    startDate,
    endDate,
    startMs: startDate.getTime(),
    startIso: startDate.toISOString(),
    endIso: endDate.toISOString(),
  };
}

export const resolveBusinessWindowDate = (instant?: DateLike, source?: ZoneSource): string =>
  getBusinessDayBounds(source, instant).winDate;
