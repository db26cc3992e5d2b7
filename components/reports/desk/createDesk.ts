import { createStore } from 'zustand';
import type { DriverShift, Location } from '../../../app/data/types';
import { translate } from '../../../app/i18n/translate';
import { useFleetStore } from '../../../app/store/drivers/fleet';
import { getActiveStoreTimeZone } from '../../../app/utils/storeTimeZone';
import type { PrintResult } from '../../../services/print/PrintService';
import { resolveFullAuditOrderFlow } from '../audit/auditActions';
import { filterShifts, shiftsNotice } from '../drivers/shiftFilter';
import { periodOperations } from '../period/operations';
import { SectionLoader } from './loadSection';
import {
  loadReportsPrinterMetaFlow,
  reportPrintResult,
  type SlipText,
  syncReportsPrintLogFlow,
} from './printing';
import { currentRecords, initialState, type ReportsState, type SectionKey } from './state';

/** One visit to the reports of a location: what is shown, and what can be done with it. */
export function createReportsDesk(activeRestaurant: Location) {
  const zone = getActiveStoreTimeZone(activeRestaurant);
  const { business_id: businessId, id: locationId, name, address, phone, email } = activeRestaurant;
  const restaurantInfo = { name: name || translate('common.restaurant'), address, phone, email };
  const store = createStore<ReportsState>(() => initialState(zone));
  const loader = new SectionLoader(store, { businessId, locationId, zone });

  const setter =
    <Name extends keyof ReportsState>(key: Name) =>
    (value: ReportsState[Name]) =>
      store.setState({ [key]: value });
  const setRecentPrintJobs = setter('recentPrintJobs');

  const reload = () => {
    const { activeSection, period } = store.getState();
    return loader.load(activeSection, period.activeDateRange);
  };
  const period = periodOperations(store, zone, () => void reload());
  const readPrinter = () =>
    loadReportsPrinterMetaFlow({ setPrinterSettings: setter('printerSettings'), setRecentPrintJobs });

  /** The figures of these shifts are newer than those that were loaded. */
  function updateShifts(shifts: readonly DriverShift[]): void {
    const newer = new Map(shifts.map((shift) => [shift.id, shift]));
    store.setState(({ shown }) =>
      shown.drivers
        ? {
            shown: {
              ...shown,
              drivers: {
                ...shown.drivers,
                records: shown.drivers.records.map((shift) => newer.get(shift.id) ?? shift),
              },
            },
          }
        : {},
    );
  }

  async function handleThermalPrintResult(result: PrintResult, successTitle?: string): Promise<void> {
    await syncReportsPrintLogFlow(setRecentPrintJobs);
    store.setState({ printPreview: null });
    reportPrintResult(result, successTitle);
  }

  function showPrintPreview({ id, title, plainTextPreview }: SlipText): void {
    const { printerSettings: printer } = store.getState();
    const job = {
      id,
      title,
      isPreviewOnly: true,
      sentPhysical: false,
      paperWidth: printer?.paperWidth ?? '80mm',
      target: printer?.ip
        ? `${printer.ip}:${printer.port}`
        : translate('reports.toasts.printerNotConfigured'),
      byteCount: plainTextPreview.length,
      plainTextPreview,
    };
    store.setState({ printPreview: { job, title } });
  }

  return {
    store,
    zone,
    restaurantInfo,
    period,
    reload,
    readPrinter,

    openSection: (activeSection: SectionKey): void => {
      if (activeSection === store.getState().activeSection) return;
      store.setState({ activeSection });
      void reload();
    },

    refresh: (): void => {
      period.refreshPreset();
      void readPrinter();
      void reload();
    },

    dispose: (): void => {
      period.dispose();
      loader.stop();
    },

    /** What the flows work with, as it stands when one of them is started. */
    record() {
      const state = store.getState();
      const { activeDateRange } = state.period;
      const shifts = currentRecords(state, 'drivers') ?? [];
      return {
        ...state,
        activeRestaurant,
        activeDateRange,
        activeDateRangeLabel: activeDateRange.label,
        restaurantInfo,
        rangeCacheRef: { current: loader.rangeCache },
        unifiedReport: currentRecords(state, 'sales'),
        auditReport: currentRecords(state, 'audit'),
        filteredShifts: filterShifts(shifts, state),
        fleetNotice: shiftsNotice(shifts),
        loadSectionData: loader.load.bind(loader),
        resolveFullAuditOrder: (row: Parameters<typeof resolveFullAuditOrderFlow>[0]) =>
          resolveFullAuditOrderFlow(row, activeRestaurant),
        drivers: useFleetStore.getState().drivers,
        updateShifts,
        handleThermalPrintResult,
        showPrintPreview,
        setIsPrinting: setter('isPrinting'),
        setIsExporting: setter('isExporting'),
        setReceiptLoadingId: setter('receiptLoadingId'),
        setReceiptOrder: setter('receiptOrder'),
        setCloseShiftPreview: setter('closeShiftPreview'),
        setCloseShiftOpenDrivers: setter('closeShiftOpenDrivers'),
        setCloseShiftLoading: setter('closeShiftLoading'),
        setCloseShiftSubmitting: setter('closeShiftSubmitting'),
        setCloseShiftModalVisible: setter('closeShiftModalVisible'),
        t: translate,
      };
    },
  };
}

export type ReportsDesk = ReturnType<typeof createReportsDesk>;
