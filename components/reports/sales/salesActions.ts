import { fetchDriverShiftsForRange } from '../../../app/data/driversRepo';
import type { Location } from '../../../app/data/types';
import type { Translate } from '../../../app/i18n/translate';
import { tellFailure } from '../../../app/services/failure';
import type { UnifiedSalesReport } from '../../../app/shared/salesReport';
import { showToast } from '../../../app/store/toasts';
import { printService } from '../../../services/print/PrintService';
import type { RestaurantRecord } from '../../../services/print/restaurantHeader';
import { exportSalesReportXls, printSalesReportPdf } from '../../../services/reportDocuments';
import type { ReportDateRange } from '../../../services/reportRules';
import { auditNotice } from '../../../services/reports/truncation';
import { reportService } from '../../../services/ReportService';
import { type RangeCache, rangeKey } from '../desk/loadSection';
import { previewSlip, printSlip, type SlipPreviewing, type SlipPrinting } from '../desk/printing';
import { shiftsNotice } from '../drivers/shiftFilter';

interface ShownSales {
  /** Null unless the figures are those of the chosen period. */
  unifiedReport: UnifiedSalesReport | null;
  restaurantInfo: RestaurantRecord;
}

export async function previewSales80mm(
  record: ShownSales & SlipPreviewing & { activeDateRange: ReportDateRange },
): Promise<void> {
  const { unifiedReport, restaurantInfo, activeDateRange, t } = record;
  if (!unifiedReport) return;
  await previewSlip(record, () => ({
    id: `preview_sales_${activeDateRange.key}`,
    title: t('reports.toasts.previewSalesTitle', { period: activeDateRange.label }),
    plainTextPreview: printService.buildReportMarkup(unifiedReport, restaurantInfo).plainTextPreview,
  }));
}

export async function printSales80mmFlow(
  record: ShownSales & SlipPrinting & { isRangeUncachedLoading?: boolean },
): Promise<void> {
  const { unifiedReport, restaurantInfo, isRangeUncachedLoading, t } = record;
  if (!unifiedReport || isRangeUncachedLoading) return;
  await printSlip(record, {
    print: () => printService.printReportMarkup(unifiedReport, restaurantInfo),
    successTitle: t('reports.toasts.shiftSummaryPrinted'),
    errorTitle: t('reports.toasts.printErrorTitle'),
    errorText: 'reports.toasts.printShiftErrorMsg',
  });
}

interface Exporting {
  isExporting: boolean;
  setIsExporting: (isExporting: boolean) => void;
  t: Translate;
}

export async function printSalesPdfFlow({
  unifiedReport,
  restaurantInfo,
  activeDateRangeLabel,
  isExporting,
  setIsExporting,
  t,
}: ShownSales & Exporting & { activeDateRangeLabel: string }): Promise<void> {
  if (!unifiedReport || isExporting) return;
  setIsExporting(true);
  try {
    await printSalesReportPdf(unifiedReport, restaurantInfo, activeDateRangeLabel);
  } catch (failure) {
    tellFailure(t('reports.toasts.pdfPrintFailedTitle'), failure, 'reports.toasts.pdfPrintFailedMsg');
  } finally {
    setIsExporting(false);
  }
}

interface SpreadsheetSources {
  activeRestaurant: Location | null;
  activeDateRange: ReportDateRange;
  rangeCacheRef: { current: RangeCache };
}

/** The driver shifts and deliveries of the period, from the sections that were opened, else from the backend. */
async function readLists({ activeRestaurant, activeDateRange, rangeCacheRef }: SpreadsheetSources) {
  if (!activeRestaurant) return { shifts: [], audit: null };
  const { business_id: businessId, id: locationId } = activeRestaurant;
  const { startIso, endIso } = activeDateRange;
  const known = rangeCacheRef.current.get(rangeKey({ businessId, locationId }, activeDateRange));
  const [shifts, audit] = await Promise.all([
    known?.drivers ?? fetchDriverShiftsForRange({ businessId, locationId, startIso, endIso }),
    known?.audit ?? reportService.generateDeliveryAuditReport(locationId, { startIso, endIso }),
  ]);
  return { shifts, audit };
}

export async function exportSalesXlsFlow({
  unifiedReport,
  restaurantInfo,
  isExporting,
  setIsExporting,
  t,
  ...sources
}: ShownSales & Exporting & SpreadsheetSources): Promise<void> {
  if (!unifiedReport || isExporting) return;
  setIsExporting(true);
  try {
    const { shifts, audit } = await readLists(sources);
    await exportSalesReportXls(unifiedReport, restaurantInfo, sources.activeDateRange.label, {
      shifts,
      auditRows: audit?.rows,
      notices: [shiftsNotice(shifts), auditNotice(audit)],
    });
    showToast('success', t('reports.toasts.exportReadyTitle'), t('reports.toasts.exportReadyMsg'));
  } catch (failure) {
    tellFailure(t('reports.toasts.exportFailedTitle'), failure, 'reports.toasts.exportFailedMsg');
  } finally {
    setIsExporting(false);
  }
}
