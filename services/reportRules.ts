import { translate } from '../app/i18n/translate';
import { aggregateSalesReport, type UnifiedSalesReport } from '../app/shared/salesReport';

export { filterAuditRowsForShift, resolveClosedOrdersDateRange } from '../app/shared/salesReport';
export * from './reporting/completionSources';
export * from './reporting/dateRanges';

type Orders = Parameters<typeof aggregateSalesReport>[0];
type Charges = Parameters<typeof aggregateSalesReport>[1];

/** The one sales report of a period, in the user's language. */
export function generateReportData(
  orders?: Orders,
  charges?: Charges,
  { periodLabel = translate('reports.datePresets.today') }: { periodLabel?: string | null } = {},
): UnifiedSalesReport {
  return aggregateSalesReport(orders, charges, {
    periodLabel: periodLabel ?? '',
    unknownItemLabel: translate('common.unknownItem'),
  });
}

export { generateReportData as buildCanonicalSalesReport };
