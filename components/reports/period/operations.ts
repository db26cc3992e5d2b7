import type { StoreApi } from 'zustand';
import { translate } from '../../../app/i18n/translate';
import { showToast } from '../../../app/store/toasts';
import type { ReportDatePreset } from '../../../services/reportRules';
import type { ReportsState } from '../desk/state';
import { createTodayDate, shiftMonthDate } from './days';
import {
  applyDays,
  chooseDay,
  choosePreset,
  confirmDate,
  type Period,
  type PeriodEnd,
  restoreDate,
  stepDay,
  typeDate,
} from './period';

const PAUSE_MS = 250;

/** What the controls of the period do. `onApplied` runs whenever the reports have to follow. */
export function periodOperations(store: StoreApi<ReportsState>, zone: string, onApplied: () => void) {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const period = () => store.getState().period;

  function apply(next: Period): void {
    clearTimeout(timer);
    store.setState({ period: next });
    onApplied();
  }

  /** While somebody types or taps through the days, the reports wait. */
  function draft(next: Period): void {
    const before = period();
    store.setState({ period: next });
    const isMoved =
      next.datePreset !== before.datePreset ||
      next.draftStartDay.getTime() !== before.draftStartDay.getTime() ||
      next.draftEndDay.getTime() !== before.draftEndDay.getTime();
    if (!isMoved) return;
    clearTimeout(timer);
    timer = setTimeout(() => apply(applyDays(period(), zone)), PAUSE_MS);
  }

  function chooseInCalendar(day: Date): void {
    const { calendarTarget } = store.getState();
    if (!calendarTarget) return;
    store.setState({ calendarTarget: null });
    apply(applyDays(chooseDay(period(), calendarTarget, day, zone), zone));
  }

  return {
    choosePreset: (preset: ReportDatePreset) => apply(choosePreset(preset, zone)),

    /** "Today" may have become yesterday since it was chosen. */
    refreshPreset: () => {
      const { datePreset } = period();
      if (datePreset !== 'custom') store.setState({ period: choosePreset(datePreset, zone) });
    },

    stepDay: (end: PeriodEnd, days: number) => draft(stepDay(period(), end, days, zone)),
    typeDate: (end: PeriodEnd, text: string) => draft(typeDate(period(), end, text, zone)),

    confirmDate(end: PeriodEnd): void {
      const confirmed = confirmDate(period(), end, zone);
      if (confirmed) {
        apply(confirmed);
        return;
      }
      store.setState({ period: restoreDate(period(), end, zone) });
      const title =
        end === 'start' ? 'reports.toasts.invalidStartDateTitle' : 'reports.toasts.invalidEndDateTitle';
      showToast('info', translate(title), translate('reports.toasts.invalidDateFormatMsg'));
    },

    openCalendar(end: PeriodEnd): void {
      const { draftStartDay, draftEndDay } = period();
      const day = end === 'start' ? draftStartDay : draftEndDay;
      store.setState({ calendarTarget: end, calendarMonth: shiftMonthDate(day, 0, zone) });
    },
    closeCalendar: () => store.setState({ calendarTarget: null }),
    turnMonth: (months: number) =>
      store.setState(({ calendarMonth }) => ({ calendarMonth: shiftMonthDate(calendarMonth, months, zone) })),
    chooseInCalendar,
    jumpToToday: () => chooseInCalendar(createTodayDate(zone)),

    dispose: () => clearTimeout(timer),
  };
}
