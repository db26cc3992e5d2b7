import { getCurrentLocale } from '../../app/i18n/activeLanguage';
import { translate } from '../../app/i18n/translate';
import {
  addStoreDays,
  type DateLike,
  getActiveStoreTimeZone,
  getStoreDayStartDate,
  type ZoneSource,
} from '../../app/utils/storeTimeZone';

export const REPORT_DATE_PRESETS = ['today', 'yesterday', 'last7', 'custom'] as const;
export type ReportDatePreset = (typeof REPORT_DATE_PRESETS)[number];

/** Whole store days. */
export interface ReportDateRange {
  key: ReportDatePreset;
  label: string;
  startDate: Date;
  /** The start of the last day, which belongs to the range. */
  endDate: Date;
  startIso: string;
  /** The start of the day after the last one. */
  endIso: string;
}

function dateText(date: Date, timeZone: string, year?: 'numeric'): string {
  const format = new Intl.DateTimeFormat(getCurrentLocale(), {
    timeZone,
    year,
    month: '2-digit',
    day: '2-digit',
  });
  return format.format(date);
}

export function resolveReportDateRange(
  preset: string | null = 'today',
  customStart: DateLike = null,
  customEnd: DateLike = null,
  zoneSource: ZoneSource = null,
): ReportDateRange {
  const zone = getActiveStoreTimeZone(zoneSource);
  const fullDate = (date: Date) => dateText(date, zone, 'numeric');
  const range = (key: ReportDatePreset, label: string, startDate: Date, endDate = startDate) => ({
    key,
    label,
    startDate,
    endDate,
    startIso: startDate.toISOString(),
    endIso: addStoreDays(endDate, 1, zone).toISOString(),
  });

  const today = getStoreDayStartDate(null, zone);
  if (preset === 'yesterday') {
    const yesterday = addStoreDays(today, -1, zone);
    const label = translate('reports.datePresets.yesterdayRange', { date: fullDate(yesterday) });
    return range('yesterday', label, yesterday);
  }
  if (preset === 'last7') {
    const first = addStoreDays(today, -6, zone);
    const label = translate('reports.datePresets.last7Range', {
      start: dateText(first, zone),
      end: dateText(today, zone),
    });
    return range('last7', label, first, today);
  }
  if (preset === 'custom') {
    const from = customStart ? getStoreDayStartDate(customStart, zone) : today;
    const to = customEnd ? getStoreDayStartDate(customEnd, zone) : from;
    const [first, last] = from <= to ? [from, to] : [to, from];
    const label = [...new Set([fullDate(first), fullDate(last)])].join(' - ');
    return range('custom', label, first, last);
  }
  return range('today', translate('reports.datePresets.todayRange', { date: fullDate(today) }), today);
}
