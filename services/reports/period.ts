import type { IsoTime } from '../../app/data/types';
import { getStoreDayStartDate, type ZoneSource } from '../../app/utils/storeTimeZone';

export interface ReportPeriod {
  /** Without it the report begins with the store's day. */
  startIso?: IsoTime | null;
  /** Not included. Without it the report has no end. */
  endIso?: IsoTime | null;
  timeZone?: ZoneSource;
  /** Ends a long reading that nobody waits for any more. */
  signal?: AbortSignal;
}

export const startOfStoreDay = (timeZone: ZoneSource = null): IsoTime =>
  getStoreDayStartDate(null, timeZone).toISOString();

export const periodOf = (options: ReportPeriod | null | undefined) => ({
  startIso: options?.startIso || startOfStoreDay(options?.timeZone),
  endIso: options?.endIso ?? null,
});
