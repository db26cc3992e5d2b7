import { create } from 'zustand';
import type { CloseShiftPreview } from '../../../app/data/orders/shiftClose';
import type { DriverShift } from '../../../app/data/types';
import type { Failure } from '../../../app/services/failure';
import type { UnifiedSalesReport } from '../../../app/shared/salesReport/types';
import type { PrinterSettings, PrintJobRecord } from '../../../services/print/types';
import type { ReceiptOrderRecord } from '../../../services/receiptOrder';
import type { ReportDateRange } from '../../../services/reportRules';
import type { DeliveryAuditReport } from '../../../services/reports/deliveryAudit';
import type { PreviewedJob } from '../../printing/printJob/outcome';
import { type Period, periodOfPreset, type PeriodEnd } from '../period/period';

/** What each section shows of a period. */
export interface Records {
  sales: UnifiedSalesReport;
  drivers: DriverShift[];
  audit: DeliveryAuditReport;
}

export type SectionKey = keyof Records;

/** Records, and the period that they belong to. */
interface Shown<Section extends SectionKey> {
  startIso: string;
  endIso: string;
  label: string;
  records: Records[Section];
  /** Newer ones were asked for and did not come. */
  isOutdated?: boolean;
}

export interface DeskState {
  activeSection: SectionKey;
  period: Period;
  /** The end of the period that the calendar is open for. */
  calendarTarget: PeriodEnd | null;
  calendarMonth: Date;

  shiftStatusFilter: 'all' | 'open' | 'settled';
  driverPoolFilter: 'all' | 'internal' | 'pooled';
  auditSourceFilter: string;

  /** While a period is loaded for the first time, these are still the records of the one before. */
  shown: { [Section in SectionKey]?: Shown<Section> };
  /** What was read of each period so far. */
  known: Readonly<Record<string, Partial<Records>>>;
  isUpdating: boolean;
  /** Why the active section could not be read. */
  error: Failure | null;

  isPrinting: boolean;
  isExporting: boolean;
  isClosingShift: boolean;

  printerSettings: PrinterSettings | null;
  recentPrintJobs: PrintJobRecord[];
  printPreview: PreviewedJob | null;
  /** The delivery whose order is being fetched for its receipt. */
  receiptLoadingId: number | null;
  receiptOrder: ReceiptOrderRecord | null;

  isCloseShiftOpen: boolean;
  /** What the dialog offers; null until it is read. */
  closeShiftOffer: { preview: CloseShiftPreview; openShifts: DriverShift[] } | null;
}

const startState = (): DeskState => ({
  activeSection: 'sales',
  period: periodOfPreset('today'),
  calendarTarget: null,
  calendarMonth: new Date(),
  shiftStatusFilter: 'all',
  driverPoolFilter: 'all',
  auditSourceFilter: 'all',
  shown: {},
  known: {},
  isUpdating: true,
  error: null,
  isPrinting: false,
  isExporting: false,
  isClosingShift: false,
  printerSettings: null,
  recentPrintJobs: [],
  printPreview: null,
  receiptLoadingId: null,
  receiptOrder: null,
  isCloseShiftOpen: false,
  closeShiftOffer: null,
});

/** What somebody looks at and does at the reports. It begins anew at each visit and at each location. */
export const useDeskState = create<DeskState>(startState);

export const setDeskState = useDeskState.setState;

/** What is shown may still be of another one. */
export const chosenPeriod = (): ReportDateRange => useDeskState.getState().period.activeDateRange;

let visit = 0;

export function startDeskAnew(): void {
  visit += 1;
  setDeskState(startState());
}

/** For what takes a while: sets the state, unless whoever asked for it has left the reports by then. */
export function setterOfVisit(): (change: Partial<DeskState>) => void {
  const asked = visit;
  return (change) => {
    if (visit === asked) setDeskState(change);
  };
}

type Holder = Pick<DeskState, 'shown' | 'period'>;

/** What is shown of a section is of another period than the one chosen. */
export function isFormer({ shown, period: { activeDateRange } }: Holder, section: SectionKey): boolean {
  const held = shown[section];
  return held?.startIso !== activeDateRange.startIso || held.endIso !== activeDateRange.endIso;
}

/** The records of a section that may be printed and exported: of the chosen period, and not known to be old. */
export function currentRecords<Section extends SectionKey>(
  section: Section,
  state: Holder = useDeskState.getState(),
): Records[Section] | null {
  const held = state.shown[section];
  return held && !held.isOutdated && !isFormer(state, section) ? held.records : null;
}
