import { translate } from '../app/i18n/translate';
import { aggregateSalesReport } from '../app/shared/salesReport/aggregate';
import type { UnifiedSalesReport } from '../app/shared/salesReport/types';
import { DELIVERY_ASSIGNMENT_STATUSES, ORDER_STATUSES } from '../app/shared/vocab';
import type { DateLike } from '../app/shared/zones';
import { formatUsDate } from '../app/utils/money';
import {
  addStoreDays,
  getActiveStoreTimeZone,
  getStoreDayStartDate,
  type ZoneSource,
} from '../app/utils/storeTimeZone';

/** @public Named here for other programs. */
export { filterAuditRowsForShift, resolveClosedOrdersDateRange } from '../app/shared/salesReport';

export const REPORT_DATE_PRESETS = ['today', 'yesterday', 'last7', 'custom'] as const;
export type ReportDatePreset = (typeof REPORT_DATE_PRESETS)[number];

/** Whole store days. */
export interface ReportDateRange {
  key: ReportDatePreset;
  label: string;
  startDate: Date;
  /** The start of the last day, which belongs to the range. */
  endDate: Date;
  startIso: string;
  /** The start of the day after the last one. */
  endIso: string;
}

export function resolveReportDateRange(
  preset: string | null = 'today',
  customStart: DateLike = null,
  customEnd: DateLike = null,
  zoneSource: ZoneSource = null,
): ReportDateRange {
  const zone = getActiveStoreTimeZone(zoneSource);
  // In figures the month comes first in every language, as on the fields and the store's papers.
  const fullDate = (date: Date) => formatUsDate(date, zone);
  const shortDate = (date: Date) => fullDate(date).slice(0, 'MM/DD'.length);
  const range = (key: ReportDatePreset, label: string, startDate: Date, endDate = startDate) => ({
    key,
    label,
    startDate,
    endDate,
    startIso: startDate.toISOString(),
    endIso: addStoreDays(endDate, 1, zone).toISOString(),
  });

  const today = getStoreDayStartDate(null, zone);
  if (preset === 'yesterday') {
    const yesterday = addStoreDays(today, -1, zone);
    const label = translate('reports.datePresets.yesterdayRange', { date: fullDate(yesterday) });
    return range('yesterday', label, yesterday);
  }
  if (preset === 'last7') {
    const first = addStoreDays(today, -6, zone);
    const label = translate('reports.datePresets.last7Range', {
      start: shortDate(first),
      end: shortDate(today),
    });
    return range('last7', label, first, today);
  }
  if (preset === 'custom') {
    const from = customStart ? getStoreDayStartDate(customStart, zone) : today;
    const to = customEnd ? getStoreDayStartDate(customEnd, zone) : from;
    const [first, last] = from <= to ? [from, to] : [to, from];
    const label = [...new Set([fullDate(first), fullDate(last)])].join(' - ');
    return range('custom', label, first, last);
  }
  return range('today', translate('reports.datePresets.todayRange', { date: fullDate(today) }), today);
}

/** How a delivery ended. */
export const DELIVERY_COMPLETION_SOURCES = {
  DRIVER_APP: 'driver_app',
  POS_DRIVER_RETURN: 'pos_driver_return',
  POS_KDS_DONE: 'pos_kds_done',
  RETURNED_TO_QUEUE: 'returned_to_queue',
  IN_PROGRESS: 'in_progress',
} as const;
export type DeliveryCompletionSource =
  (typeof DELIVERY_COMPLETION_SOURCES)[keyof typeof DELIVERY_COMPLETION_SOURCES];

interface CompletionSourceMeta {
  label: string;
  color: string;
  bg: string;
  border: string;
}

/** In the order in which reports list the sources. */
export const DELIVERY_COMPLETION_SOURCE_META: Record<DeliveryCompletionSource, CompletionSourceMeta> = {
  driver_app: { label: 'Driver App', color: '#1D4ED8', bg: '#EFF6FF', border: '#BFDBFE' },
  pos_driver_return: { label: 'POS Return', color: '#B45309', bg: '#FFFBEB', border: '#FDE68A' },
  pos_kds_done: { label: 'POS / KDS', color: '#6D28D9', bg: '#F5F3FF', border: '#DDD6FE' },
  returned_to_queue: { label: 'To Queue', color: '#475569', bg: '#F1F5F9', border: '#CBD5E1' },
  in_progress: { label: 'In Progress', color: '#047857', bg: '#ECFDF5', border: '#A7F3D0' },
};

const isKnownSource = (source: string): source is DeliveryCompletionSource =>
  Object.hasOwn(DELIVERY_COMPLETION_SOURCE_META, source);

interface CompletedAssignment {
  completion_source?: string | null;
  proof_of_delivery_note?: string | null;
  notes?: string | null;
  status?: string | null;
  driver_id?: number | string | null;
}

/** One of the known sources, or whatever the assignment itself names. */
export function resolveDeliveryCompletionSource(
  assignment: CompletedAssignment | null | undefined,
  order?: { status?: string | null } | null,
): string {
  if (assignment?.completion_source) return assignment.completion_source;

  const { DRIVER_APP, POS_DRIVER_RETURN, POS_KDS_DONE, RETURNED_TO_QUEUE, IN_PROGRESS } =
    DELIVERY_COMPLETION_SOURCES;
  const notes = `${assignment?.proof_of_delivery_note ?? ''} ${assignment?.notes ?? ''}`;
  if (notes.includes('[POS_DRIVER_RETURN]')) return POS_DRIVER_RETURN;
  if (notes.includes('[POS_KDS_DONE]')) return POS_KDS_DONE;

  const status = assignment?.status?.toLowerCase();
  const isUnclaimed = status === DELIVERY_ASSIGNMENT_STATUSES.OFFERED && !assignment?.driver_id;
  if (notes.includes('[POS_RETURN_TO_QUEUE]') || isUnclaimed) return RETURNED_TO_QUEUE;
  if (status === DELIVERY_ASSIGNMENT_STATUSES.DELIVERED) return DRIVER_APP;
  return order?.status?.toLowerCase() === ORDER_STATUSES.DONE ? POS_KDS_DONE : IN_PROGRESS;
}

export function getCompletionSourceLabel(source: string | null | undefined): string {
  const name = source?.trim() ?? '';
  if (!name) return '';
  const label = isKnownSource(name) ? DELIVERY_COMPLETION_SOURCE_META[name].label : name;
  return translate(`reports.completionSources.${name}`, { defaultValue: label });
}

type Orders = Parameters<typeof aggregateSalesReport>[0];
type Charges = Parameters<typeof aggregateSalesReport>[1];

/** The one sales report of a period, in the user's language. */
export function generateReportData(
  orders?: Orders,
  charges?: Charges,
  {
    periodLabel = translate('reports.datePresets.today'),
    notice,
  }: { periodLabel?: string | null; notice?: string } = {},
): UnifiedSalesReport {
  return aggregateSalesReport(orders, charges, {
    periodLabel: periodLabel ?? '',
    notice,
    unknownItemLabel: translate('common.unknownItem'),
  });
}

export { generateReportData as buildCanonicalSalesReport };
