import { onReconnect } from '../../../app/providers/network/connection';
import { onNextDay } from '../../../app/utils/nextDay';
import { getStoreDayStartDate } from '../../../app/utils/storeTimeZone';
import { forgetDraft, refreshPreset } from '../period/operations';
import { reload, stopLoading } from './loadSection';
import { readPrinter } from './printing';
import { type SectionKey, setDeskState, startDeskAnew, useDeskState } from './state';

/** Opens the reports of the active location; the result closes them. */
export function openDesk(): () => void {
  // Since the last visit, "today" may have become another day.
  startDeskAnew();
  void readPrinter();
  void reload();
  const stopConnection = onReconnect(() => {
    if (useDeskState.getState().error) refreshDesk();
  });
  const stopDays = onNextDay(getStoreDayStartDate, () => {
    if (useDeskState.getState().period.datePreset !== 'custom') refreshDesk();
  });
  return () => {
    stopConnection();
    stopDays();
    forgetDraft();
    stopLoading();
    startDeskAnew();
  };
}

export function openSection(activeSection: SectionKey): void {
  if (activeSection === useDeskState.getState().activeSection) return;
  setDeskState({ activeSection });
  void reload();
}

export function refreshDesk(): void {
  refreshPreset();
  void readPrinter();
  void reload();
}
