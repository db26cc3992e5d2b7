import { translate } from '../../../app/i18n/translate';
import { showToast } from '../../../app/store/toasts';
import { getStoreDayStartDate } from '../../../app/utils/storeTimeZone';
import type { ReportDatePreset } from '../../../services/reportRules';
import { reload } from '../desk/loadSection';
import { setDeskState, useDeskState } from '../desk/state';
import { shiftMonthDate } from './days';
import {
  applyDays,
  confirmEnd,
  moveEnd,
  type Period,
  type PeriodEnd,
  periodOfPreset,
  restoreText,
  stepEnd,
  typeEnd,
} from './period';

const PAUSE_MS = 250;

let timer: ReturnType<typeof setTimeout> | undefined;

/** What was typed last is not to be reported on any more. */
export const forgetDraft = (): void => clearTimeout(timer);

const shownPeriod = () => useDeskState.getState().period;

function apply(period: Period): void {
  forgetDraft();
  setDeskState({ period });
  void reload();
}

/** While somebody types or taps through the days, the reports wait. */
function draft(period: Period): void {
  const before = shownPeriod();
  setDeskState({ period });
  const isMoved =
    period.datePreset !== before.datePreset ||
    period.draftStartDay.getTime() !== before.draftStartDay.getTime() ||
    period.draftEndDay.getTime() !== before.draftEndDay.getTime();
  if (!isMoved) return;
  forgetDraft();
  timer = setTimeout(() => apply(applyDays(shownPeriod())), PAUSE_MS);
}

export const choosePreset = (preset: ReportDatePreset): void => apply(periodOfPreset(preset));

/** "Today" may have become yesterday since it was chosen. */
export function refreshPreset(): void {
  const { datePreset } = shownPeriod();
  if (datePreset !== 'custom') setDeskState({ period: periodOfPreset(datePreset) });
}

export const stepDay = (end: PeriodEnd, days: number): void => draft(stepEnd(shownPeriod(), end, days));

export const typeDate = (end: PeriodEnd, text: string): void => draft(typeEnd(shownPeriod(), end, text));

export function confirmDate(end: PeriodEnd): void {
  const confirmed = confirmEnd(shownPeriod(), end);
  if (confirmed) {
    apply(confirmed);
    return;
  }
  setDeskState({ period: restoreText(shownPeriod(), end) });
  const title =
    end === 'start' ? 'reports.toasts.invalidStartDateTitle' : 'reports.toasts.invalidEndDateTitle';
  showToast('info', translate(title), translate('reports.toasts.invalidDateFormatMsg'));
}

export function openCalendar(end: PeriodEnd): void {
  const { draftStartDay, draftEndDay } = shownPeriod();
  const day = end === 'start' ? draftStartDay : draftEndDay;
  setDeskState({ calendarTarget: end, calendarMonth: shiftMonthDate(day) });
}

export const closeCalendar = (): void => setDeskState({ calendarTarget: null });

export const turnMonth = (months: number): void =>
  setDeskState(({ calendarMonth }) => ({ calendarMonth: shiftMonthDate(calendarMonth, months) }));

export function chooseInCalendar(day: Date): void {
  const { calendarTarget } = useDeskState.getState();
  if (!calendarTarget) return;
  closeCalendar();
  apply(applyDays(moveEnd(shownPeriod(), calendarTarget, day)));
}

export const jumpToToday = (): void => chooseInCalendar(getStoreDayStartDate());
