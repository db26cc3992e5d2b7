/*
 * Lays out the delivery audit slip: overall counts, one line per completion source, then the
 * deliveries that need a look. Amounts are cents and pass through readWhole before they are
 * formatted. Totals come ready-made from the report, while the exceptions are picked here out of
 * its rows, so the rows do not affect the figures above them.
 */
import { labelled } from '../../../app/i18n/labelled';
import { translate } from '../../../app/i18n/translate';
import { formatOrderCode } from '../../../app/shared/formatters';
import { type NumberLike, readWhole } from '../../../app/shared/numbers';
import { formatUsDateTime } from '../../../app/utils/money';
import {
  DELIVERY_COMPLETION_SOURCE_META,
  DELIVERY_COMPLETION_SOURCES,
  getCompletionSourceLabel,
} from '../../reportRules';
import { auditNotice } from '../../reports/truncation';
import { bold, thickRule, thinRule } from '../markup';
import { formatRestaurantHeader, type RestaurantRecord } from '../restaurantHeader';
import { boldBig, centerText, entry, leftText, moneyOfCents, slipText } from '../slipLines';
import type { PrintMarkup } from '../types';

interface AuditSlipRow {
  /**
   * Stands in for the order number on the slip when that is missing.
   */
  orderId?: NumberLike;
  orderNumber?: NumberLike;
  orderTotalCents?: NumberLike;
  completionSource?: string | null;
  hasCodDiscrepancy?: boolean | null;
}

export interface AuditSlipReport {
  /**
   * Keyed by completion source, like totalsBySourceCents. A source missing from either one counts
   * as nothing.
   */
  countsBySource?: Partial<Record<string, number>> | null;
  totalsBySourceCents?: Partial<Record<string, number>> | null;
  totalAssignments?: number | null;
  /**
   * Null prints as '--', while 0 is printed as a real average.
   */
  avgDeliveryMinutes?: number | null;
  codDiscrepancyCount?: number | null;
  rows?: readonly AuditSlipRow[] | null;
  /** Older deliveries are missing: these are the newest `limit`. */
  truncated?: boolean;
  limit?: number;
}

/**
 * Upper bound on the exception lines, which keeps the slip short.
 */
const LISTED = 12;
/**
 * Typed as unknown so that includes() accepts a row's completionSource even when it is null,
 * undefined or some other string.
 */
const ENDED_AT_THE_COUNTER: readonly unknown[] = [
  DELIVERY_COMPLETION_SOURCES.POS_DRIVER_RETURN,
  DELIVERY_COMPLETION_SOURCES.POS_KDS_DONE,
];

function exceptionLines(rows: readonly AuditSlipRow[], lineWidth: number): PrintMarkup[] {
  // Filtering comes before the cut, so an exception in row 40 is still listed if fewer than twelve
  // precede it. A cash discrepancy qualifies a row whatever its source.
  const exceptions = rows
    .filter((row) => row.hasCodDiscrepancy || ENDED_AT_THE_COUNTER.includes(row.completionSource))
    .slice(0, LISTED);
  // The closing rule belongs to this section, so with no exceptions neither heading nor rule
  // appears and the slip does not show two rules in a row.
  if (exceptions.length === 0) return [];
  return [
    leftText(slipText('posReturnsExceptions', { count: exceptions.length }), bold),
    ...exceptions.map(({ orderNumber, orderId, completionSource, orderTotalCents }) =>
      entry(
        `${formatOrderCode(orderNumber ?? orderId)} ${getCompletionSourceLabel(completionSource)}`,
        moneyOfCents(readWhole(orderTotalCents)),
      ),
    ),
    thinRule(lineWidth),
  ];
}

export function deliveryAuditMarkup(
  report: AuditSlipReport,
  restaurant: RestaurantRecord | null | undefined,
  period: string,
  lineWidth: number,
): PrintMarkup {
  // Compared with == null below, which covers undefined as well but lets 0 through.
  const minutes = report.avgDeliveryMinutes;
  // The source lines follow the keys of DELIVERY_COMPLETION_SOURCE_META, so a source without
  // deliveries still prints with 0, and a count under a key that is not there does not print. The
  // empty string in place of the notice vanishes in the join.
  return [
    centerText(formatRestaurantHeader(restaurant).name, boldBig),
    centerText(slipText('deliveryAuditHeader'), bold),
    thickRule(lineWidth),
    entry(slipText('periodLabel'), period),
    entry(slipText('printedLabel'), formatUsDateTime(new Date())),
    report.truncated ? leftText(auditNotice(report)) : '',
    entry(slipText('totalDeliveriesLabel'), report.totalAssignments ?? 0, bold),
    entry(
      slipText('avgDeliveryTimeLabel'),
      minutes == null ? '--' : translate('reports.audit.avgMinutes', { minutes }),
    ),
    entry(slipText('codDiscrepanciesLabel'), report.codDiscrepancyCount ?? 0),
    thinRule(lineWidth),
    leftText(slipText('completionSourcesSection'), bold),
    ...Object.keys(DELIVERY_COMPLETION_SOURCE_META).map((source) =>
      entry(
        labelled(`${getCompletionSourceLabel(source)} (${report.countsBySource?.[source] ?? 0})`),
        moneyOfCents(readWhole(report.totalsBySourceCents?.[source])),
      ),
    ),
    thinRule(lineWidth),
    ...exceptionLines(report.rows ?? [], lineWidth),
    centerText(slipText('endOfDeliveryAudit')),
  ].join('');
}
