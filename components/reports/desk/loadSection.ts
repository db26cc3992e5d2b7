import type { StoreApi } from 'zustand';
import { fetchDriverShiftsForRange } from '../../../app/data/driversRepo';
import { failureOf } from '../../../app/services/failure';
import type { UnifiedSalesReport } from '../../../app/shared/salesReport';
import { buildCanonicalSalesReport, type ReportDateRange } from '../../../services/reportRules';
import { salesNotice } from '../../../services/reports/truncation';
import { reportService } from '../../../services/ReportService';
import type { ReportsRangeCacheEntry, ReportsState, SectionKey } from './state';

export interface ReportsPlace {
  businessId: number;
  locationId: number;
  zone: string;
}

export type RangeCache = Map<string, ReportsRangeCacheEntry>;

type Range = Pick<ReportDateRange, 'startIso' | 'endIso'>;

export const rangeKey = (
  { businessId, locationId }: Omit<ReportsPlace, 'zone'>,
  { startIso, endIso }: Range,
) => [businessId, locationId, startIso, endIso].join(':');

/** The sales of a period, as the tab shows and prints them. */
export async function readSales(
  locationId: number,
  options: Range & { periodLabel: string; timeZone: string; signal?: AbortSignal },
): Promise<UnifiedSalesReport> {
  const { orders, charges, truncated } = await reportService.generateShiftReport(locationId, options);
  const { periodLabel } = options;
  return buildCanonicalSalesReport(orders, charges, { periodLabel, notice: salesNotice(truncated) });
}

async function readSection(
  section: SectionKey,
  { businessId, locationId, zone }: ReportsPlace,
  { startIso, endIso, label }: ReportDateRange,
  signal: AbortSignal,
): Promise<ReportsRangeCacheEntry> {
  const options = { startIso, endIso, periodLabel: label, timeZone: zone, signal };
  if (section === 'audit') {
    return { audit: await reportService.generateDeliveryAuditReport(locationId, options) };
  }
  if (section === 'drivers') {
    const place = { businessId, locationId };
    return { drivers: await fetchDriverShiftsForRange({ ...place, startIso, endIso, includeClosed: true }) };
  }
  return { sales: await readSales(locationId, options) };
}

/** Reads sections of the reports, the newest request winning, and keeps what it has read of each period. */
export class SectionLoader {
  readonly rangeCache: RangeCache = new Map();
  private newest = new AbortController();

  constructor(
    private readonly store: StoreApi<ReportsState>,
    private readonly place: ReportsPlace,
  ) {}

  /** Shows what is known of the period at once, and then what is true by now. */
  async load(section: SectionKey, range: ReportDateRange): Promise<void> {
    this.stop();
    const { signal } = this.newest;
    const key = rangeKey(this.place, range);
    this.show(range, this.rangeCache.get(key) ?? {});
    this.store.setState({ isUpdating: true, error: null });
    try {
      const records = await readSection(section, this.place, range, signal);
      if (signal.aborted) return;
      this.rangeCache.set(key, { ...this.rangeCache.get(key), ...records });
      this.show(range, records);
    } catch (failure) {
      if (signal.aborted) return;
      this.distrust(section, key);
      this.store.setState({ error: failureOf(failure) });
    } finally {
      if (!signal.aborted) this.store.setState({ isUpdating: false });
    }
  }

  /** Answers that are still on their way no longer count. */
  stop(): void {
    this.newest.abort();
    this.newest = new AbortController();
  }

  /** What is on screen stays to be read, but neither it nor what was kept of it passes for the present state. */
  private distrust(section: SectionKey, key: string): void {
    this.rangeCache.set(key, { ...this.rangeCache.get(key), [section]: undefined });
    this.store.setState(({ shown }) =>
      shown[section] ? { shown: { ...shown, [section]: { ...shown[section], isOutdated: true } } } : {},
    );
  }

  private show({ startIso, endIso, label }: ReportDateRange, entry: ReportsRangeCacheEntry): void {
    const known = Object.entries(entry).filter(([, records]) => records !== undefined);
    const shown = known.map(([section, records]) => [section, { startIso, endIso, label, records }]);
    if (shown.length === 0) return;
    this.store.setState((state) => ({ shown: { ...state.shown, ...Object.fromEntries(shown) } }));
  }
}
