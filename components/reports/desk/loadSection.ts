import { fetchDriverShiftsForRange } from '../../../app/data/drivers/shifts';
import { failureOf } from '../../../app/services/failure';
import type { UnifiedSalesReport } from '../../../app/shared/salesReport/types';
import { getCurrentTenantScope } from '../../../app/utils/authStorage';
import { buildCanonicalSalesReport, type ReportDateRange } from '../../../services/reportRules';
import { bringUpToDate } from '../../../services/reports/shiftStatements';
import { salesNotice } from '../../../services/reports/truncation';
import { reportService } from '../../../services/ReportService';
import { chosenPeriod, type Records, type SectionKey, setDeskState, useDeskState } from './state';

type Range = Pick<ReportDateRange, 'startIso' | 'endIso' | 'label'>;

/** The sales of a period, as the tab shows and prints them. */
export async function readSales(
  { startIso, endIso, label: periodLabel }: Range,
  signal?: AbortSignal,
): Promise<UnifiedSalesReport> {
  const { locationId } = getCurrentTenantScope();
  const { orders, charges, truncated, generatedAt } = await reportService.generateShiftReport(locationId, {
    startIso,
    endIso,
    signal,
  });
  const report = buildCanonicalSalesReport(orders, charges, { periodLabel, notice: salesNotice(truncated) });
  return { ...report, generatedAt };
}

const READERS: {
  [Section in SectionKey]: (range: Range, signal?: AbortSignal) => Promise<Records[Section]>;
} = {
  sales: readSales,
  drivers: async ({ startIso, endIso }) => {
    const shifts = await fetchDriverShiftsForRange({ startIso, endIso });
    return Promise.all(
      shifts.map(async (shift) => (shift.driver?.base_hourly_cents ? bringUpToDate(shift) : shift)),
    );
  },
  audit: ({ startIso, endIso }) =>
    reportService.generateDeliveryAuditReport(getCurrentTenantScope().locationId, { startIso, endIso }),
};

const keyOf = ({ startIso, endIso }: Range) => `${startIso} ${endIso}`;

/** What the chosen period has in a section by now. */
export const readSection = <Section extends SectionKey>(section: Section): Promise<Records[Section]> =>
  READERS[section](chosenPeriod());

let newest = new AbortController();

/** Answers that are still on their way no longer count. */
export function stopLoading(): void {
  newest.abort();
  newest = new AbortController();
}

/** Shows what is known of the open section and the chosen period at once, and then what is true by now. */
export async function reload(): Promise<void> {
  stopLoading();
  const { signal } = newest;
  const { activeSection: section, known } = useDeskState.getState();
  const range = chosenPeriod();
  show(range, known[keyOf(range)] ?? {});
  setDeskState({ isUpdating: true, error: null });
  try {
    const records = { [section]: await READERS[section](range, signal) };
    if (signal.aborted) return;
    keep(range, records);
    show(range, records);
  } catch (failure) {
    if (signal.aborted) return;
    distrust(section, range);
    setDeskState({ error: failureOf(failure) });
  } finally {
    if (!signal.aborted) setDeskState({ isUpdating: false });
  }
}

const keep = (range: Range, records: Partial<Records>) =>
  setDeskState(({ known }) => {
    const key = keyOf(range);
    return { known: { ...known, [key]: { ...known[key], ...records } } };
  });

function show({ startIso, endIso, label }: Range, known: Partial<Records>): void {
  const shown = Object.entries(known)
    .filter(([, records]) => records !== undefined)
    .map(([section, records]) => [section, { startIso, endIso, label, records }]);
  setDeskState((state) => ({ shown: { ...state.shown, ...Object.fromEntries(shown) } }));
}

/** What is on screen stays to be read, but neither it nor what was kept of it passes for the present state. */
function distrust(section: SectionKey, range: Range): void {
  keep(range, { [section]: undefined });
  setDeskState(({ shown }) =>
    shown[section] ? { shown: { ...shown, [section]: { ...shown[section], isOutdated: true } } } : {},
  );
}
