import { translate } from '../../../app/i18n/translate';
import { openAfter } from '../../../app/store/openAfter';
import { showToast } from '../../../app/store/toasts';
import { getCurrentTenantScope } from '../../../app/utils/authStorage';
import { printService } from '../../../services/print/PrintService';
import { printSalesReportPdf } from '../../../services/reports/salesPage';
import { exportSalesReportXls } from '../../../services/reports/salesSheet';
import { auditNotice } from '../../../services/reports/truncation';
import { readSection } from '../desk/loadSection';
import { previewSlip, printSlip } from '../desk/printing';
import { runAlone } from '../desk/runAlone';
import { chosenPeriod, currentRecords } from '../desk/state';
import { shiftsNotice } from '../drivers/shiftFilter';

export async function previewSales80mm(): Promise<void> {
  const sales = currentRecords('sales');
  const { key, label: period } = chosenPeriod();
  if (!sales) return;
  await previewSlip((restaurant) => ({
    id: `preview_sales_${key}`,
    title: translate('reports.toasts.previewSalesTitle', { period }),
    plainTextPreview: printService.buildReportMarkup(sales, restaurant).plainTextPreview,
  }));
}

export async function printSales80mmFlow(): Promise<void> {
  const sales = currentRecords('sales');
  if (!sales) return;
  await printSlip(
    (restaurant) => printService.printReportMarkup(sales, restaurant),
    'reports.toasts.shiftSummaryPrinted',
    'reports.toasts.printShiftErrorMsg',
    'reports.toasts.printErrorTitle',
  );
}

export async function printSalesPdfFlow(): Promise<void> {
  const sales = currentRecords('sales');
  if (!sales) return;
  const { activeRestaurant } = getCurrentTenantScope();
  await runAlone('isExporting', () => printSalesReportPdf(sales, activeRestaurant, chosenPeriod().label), [
    'reports.toasts.pdfPrintFailedTitle',
    'reports.toasts.pdfPrintFailedMsg',
  ]);
}

export async function exportSalesXlsFlow(): Promise<void> {
  const sales = currentRecords('sales');
  if (!sales) return;
  const { activeRestaurant } = getCurrentTenantScope();
  const { label } = chosenPeriod();
  const exportSheet = async () => {
    const others = Promise.all([readSection('drivers'), readSection('audit')]);
    await openAfter(others, async ([shifts, audit]) => {
      await exportSalesReportXls(sales, activeRestaurant, label, {
        shifts,
        auditRows: audit.rows,
        notices: [shiftsNotice(shifts), auditNotice(audit)],
      });
      const text = translate('reports.toasts.exportReadyMsg');
      showToast('success', translate('reports.toasts.exportReadyTitle'), text);
    });
  };
  await runAlone('isExporting', exportSheet, [
    'reports.toasts.exportFailedTitle',
    'reports.toasts.exportFailedMsg',
  ]);
}
