import { formatUsDate } from '../../../app/utils/money';
import type { ZoneSource } from '../../../app/utils/storeTimeZone';
import {
  type ReportDatePreset,
  type ReportDateRange,
  resolveReportDateRange,
} from '../../../services/reportRules';
import { parseFlexibleUsDate, shiftDateByDays } from './days';

export type PeriodEnd = 'start' | 'end';

/** What the controls of the period show, and what the reports cover. */
export interface Period {
  datePreset: ReportDatePreset;
  draftStartDay: Date;
  draftEndDay: Date;
  startDateText: string;
  endDateText: string;
  /** Follows the controls, those for typing and stepping after a short pause. */
  activeDateRange: ReportDateRange;
}

const TEXTS = { start: 'startDateText', end: 'endDateText' } as const;
const DAYS = { start: 'draftStartDay', end: 'draftEndDay' } as const;

/** The days of a preset are those of this moment. */
export function choosePreset(preset: ReportDatePreset, zone: ZoneSource): Period {
  const range = resolveReportDateRange(preset, null, null, zone);
  return {
    datePreset: preset,
    draftStartDay: range.startDate,
    draftEndDay: range.endDate,
    startDateText: formatUsDate(range.startDate, zone),
    endDateText: formatUsDate(range.endDate, zone),
    activeDateRange: range,
  };
}

/** Moves one end of the period; the other one follows when they would cross. */
export function chooseDay(period: Period, end: PeriodEnd, day: Date, zone: ZoneSource): Period {
  const { draftStartDay, draftEndDay } = period;
  const [first, last] =
    end === 'start'
      ? [day, day > draftEndDay ? day : draftEndDay]
      : [day < draftStartDay ? day : draftStartDay, day];
  return {
    ...period,
    datePreset: 'custom',
    draftStartDay: first,
    draftEndDay: last,
    startDateText: formatUsDate(first, zone),
    endDateText: formatUsDate(last, zone),
  };
}

export const stepDay = (period: Period, end: PeriodEnd, days: number, zone: ZoneSource): Period =>
  chooseDay(period, end, shiftDateByDays(period[DAYS[end]], days, zone), zone);

/** Takes over a date as soon as it is complete, and leaves the text as it is typed. */
export function typeDate(period: Period, end: PeriodEnd, text: string, zone: ZoneSource): Period {
  const day = parseFlexibleUsDate(text, {}, zone);
  return { ...(day ? chooseDay(period, end, day, zone) : period), [TEXTS[end]]: text };
}

/** What becomes of a typed date once its field is left. Null: it could not be read, and the former day stands again. */
export function confirmDate(period: Period, end: PeriodEnd, zone: ZoneSource): Period | null {
  const day = parseFlexibleUsDate(period[TEXTS[end]], { allowTwoDigitYear: true }, zone);
  return day ? applyDays(chooseDay(period, end, day, zone), zone) : null;
}

export const restoreDate = (period: Period, end: PeriodEnd, zone: ZoneSource): Period => ({
  ...period,
  [TEXTS[end]]: formatUsDate(period[DAYS[end]], zone),
});

export const applyDays = (period: Period, zone: ZoneSource): Period => ({
  ...period,
  activeDateRange: resolveReportDateRange('custom', period.draftStartDay, period.draftEndDay, zone),
});
