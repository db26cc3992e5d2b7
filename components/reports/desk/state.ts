import type { CloseShiftPreview } from '../../../app/data/ordersRepo';
import type { DriverShift } from '../../../app/data/types';
import type { Failure } from '../../../app/services/failure';
import type { UnifiedSalesReport } from '../../../app/shared/salesReport';
import type { PrinterSettings, PrintJobRecord } from '../../../services/print/PrintService';
import type { ReceiptOrderRecord } from '../../../services/receiptRules';
import type { DeliveryAuditReport } from '../../../services/ReportService';
import type { PreviewedJob } from '../../printing/printJob/outcome';
import { createTodayDate, shiftMonthDate } from '../period/days';
import { choosePreset, type Period, type PeriodEnd } from '../period/period';

export type SectionKey = 'sales' | 'drivers' | 'audit';

/** What is known of one period. */
export interface ReportsRangeCacheEntry {
  sales?: UnifiedSalesReport;
  drivers?: DriverShift[];
  audit?: DeliveryAuditReport;
}

/** Records, and the period that they belong to. */
export interface Shown<Records> {
  startIso: string;
  endIso: string;
  label: string;
  records: Records;
  /** Newer ones were asked for and did not come. */
  isOutdated?: boolean;
}

export type ShownRecords = { [Section in SectionKey]?: Shown<NonNullable<ReportsRangeCacheEntry[Section]>> };

export interface CloseShiftState {
  closeShiftModalVisible: boolean;
  closeShiftLoading: boolean;
  closeShiftSubmitting: boolean;
  closeShiftPreview: CloseShiftPreview | null;
  closeShiftOpenDrivers: DriverShift[];
}

export interface ReportsState extends CloseShiftState {
  activeSection: SectionKey;
  period: Period;
  /** The end of the period that the calendar is open for. */
  calendarTarget: PeriodEnd | null;
  calendarMonth: Date;

  shiftStatusFilter: 'all' | 'open' | 'settled';
  driverPoolFilter: 'all' | 'internal' | 'pooled';
  auditSourceFilter: string;

  /** While a period is loaded for the first time, these are still the records of the one before. */
  shown: ShownRecords;
  isUpdating: boolean;
  /** Why the active section could not be read. */
  error: Failure | null;

  isPrinting: boolean;
  isExporting: boolean;
  printerSettings: PrinterSettings | null;
  recentPrintJobs: PrintJobRecord[];
  printPreview: { job: PreviewedJob; title: string } | null;
  /** The delivery whose order is being fetched for its receipt. */
  receiptLoadingId: number | null;
  receiptOrder: ReceiptOrderRecord | null;
}

export const initialState = (zone: string): ReportsState => ({
  activeSection: 'sales',
  period: choosePreset('today', zone),
  calendarTarget: null,
  calendarMonth: shiftMonthDate(createTodayDate(zone), 0, zone),
  shiftStatusFilter: 'all',
  driverPoolFilter: 'all',
  auditSourceFilter: 'all',
  shown: {},
  isUpdating: true,
  error: null,
  isPrinting: false,
  isExporting: false,
  printerSettings: null,
  recentPrintJobs: [],
  printPreview: null,
  receiptLoadingId: null,
  receiptOrder: null,
  closeShiftModalVisible: false,
  closeShiftLoading: false,
  closeShiftSubmitting: false,
  closeShiftPreview: null,
  closeShiftOpenDrivers: [],
});

type Holder = Pick<ReportsState, 'shown' | 'period'>;

/** What is shown of a section is of another period than the one chosen. */
export function isFormer({ shown, period: { activeDateRange } }: Holder, section: SectionKey): boolean {
  const held = shown[section];
  return held?.startIso !== activeDateRange.startIso || held.endIso !== activeDateRange.endIso;
}

/** The records of a section that may be printed and exported: of the chosen period, and not known to be old. */
export function currentRecords<Section extends SectionKey>(
  state: Holder,
  section: Section,
): NonNullable<ReportsRangeCacheEntry[Section]> | null {
  const held = state.shown[section];
  return held && !held.isOutdated && !isFormer(state, section) ? held.records : null;
}
