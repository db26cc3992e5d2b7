import { formatUsDate } from '../../../app/utils/money';
import { addStoreDays } from '../../../app/utils/storeTimeZone';
import {
  type ReportDatePreset,
  type ReportDateRange,
  resolveReportDateRange,
} from '../../../services/reportRules';
import { parseFlexibleUsDate } from './days';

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
export function periodOfPreset(preset: ReportDatePreset): Period {
  const range = resolveReportDateRange(preset);
  return {
    datePreset: preset,
    draftStartDay: range.startDate,
    draftEndDay: range.endDate,
    startDateText: formatUsDate(range.startDate),
    endDateText: formatUsDate(range.endDate),
    activeDateRange: range,
  };
}

/** Moves one end of the period; the other one follows when they would cross. */
export function moveEnd(period: Period, end: PeriodEnd, day: Date): Period {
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
    startDateText: formatUsDate(first),
    endDateText: formatUsDate(last),
  };
}

export const stepEnd = (period: Period, end: PeriodEnd, days: number): Period =>
  moveEnd(period, end, addStoreDays(period[DAYS[end]], days));

/** Takes over a date as soon as it is complete, and leaves the text as it is typed. */
export function typeEnd(period: Period, end: PeriodEnd, text: string): Period {
  const day = parseFlexibleUsDate(text);
  return { ...(day ? moveEnd(period, end, day) : period), [TEXTS[end]]: text };
}

/** What becomes of a typed date once its field is left. Null: it could not be read, and the former day stands again. */
export function confirmEnd(period: Period, end: PeriodEnd): Period | null {
  const day = parseFlexibleUsDate(period[TEXTS[end]], { allowTwoDigitYear: true });
  return day ? applyDays(moveEnd(period, end, day)) : null;
}

export const restoreText = (period: Period, end: PeriodEnd): Period => ({
  ...period,
  [TEXTS[end]]: formatUsDate(period[DAYS[end]]),
});

export const applyDays = (period: Period): Period => ({
  ...period,
  activeDateRange: resolveReportDateRange('custom', period.draftStartDay, period.draftEndDay),
});
